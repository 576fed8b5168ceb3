using Client;
using Tarsel.Chat;

namespace QZ.UI.Friends;

/// <summary>The friends to chat with, sorted by their last message or invitation.</summary>
public sealed class FriendChatListView : Component
{
    [Field] FriendListWithFilterView m_friendListView = null!;

    Action<VLFriend>? onFriendChatChannelSelected;
    Action? mSelectedFriendLost;
    VLFriend? selectedFriend;

    /// <param name="onSelectedFriendLost">
    /// Called when the selected friend is removed from the player's friends. It has to call Init again, which updates the list.
    /// </param>
    public void Init(Action<VLFriend> onChatChannelSelected, Action onSelectedFriendLost)
    {
        onFriendChatChannelSelected = onChatChannelSelected;
        mSelectedFriendLost = onSelectedFriendLost;
        selectedFriend = null;
        m_friendListView.Init(new(OnFriendSelected, isFriendSelected: friend => friend.Id == selectedFriend?.Id, FriendChatUtil.SortFriendsBasedOnLastChatTime)
        {
            notifications = CountUnread,
            // The order doesn't depend on who is online, and OnFriendRemoved below updates the list.
            shouldRefreshList = false,
        });
    }

    static int CountUnread(VLFriend friend)
    {
        IChatChannel? channel = ChatManager.Instance?.GetFriendChannel(friend.playerId);
        return FriendChatUtil.GetUnreadMsgOrGameInvitesCountForFriendChannel(channel, friend.playerId);
    }

    public void SelectRowWithFriendId(string friendId)
    {
        if (VLFriendManager.Instance.GetOstraFriendWithId(friendId) is { } friend) OnFriendSelected(friend);
    }

    protected override void OnEnabled()
    {
        GameActionManager.ChatActions.OnChatMessagesReceived += OnChatMessagesReceived;
        VLRequestManager.Instance.OnNewRequestReceived += OnNewRequestReceived;
        GameActionManager.FriendActions.OnFriendRemoved += OnFriendRemoved;
    }

    protected override void OnDisabled()
    {
        GameActionManager.ChatActions.OnChatMessagesReceived -= OnChatMessagesReceived;
        VLRequestManager.Instance.OnNewRequestReceived -= OnNewRequestReceived;
        GameActionManager.FriendActions.OnFriendRemoved -= OnFriendRemoved;
    }

    void OnFriendSelected(VLFriend friend)
    {
        selectedFriend = friend;
        onFriendChatChannelSelected?.Invoke(friend);
        m_friendListView.RefreshRows();
    }

    /// <summary>Updates the unread counts. Messages in public channels don't change them.</summary>
    void OnChatMessagesReceived(string channelId, List<IChatMessage> messages)
    {
        if (ChatManager.Instance?.GetChannelForId(channelId) is { IsFriendChat: true }) m_friendListView.RefreshRowsSoon();
    }

    void OnNewRequestReceived(VLRequest request) => m_friendListView.RefreshRowsSoon();

    void OnFriendRemoved(string removedFriendId, bool didUserInitiate)
    {
        if (removedFriendId == selectedFriend?.Id) mSelectedFriendLost?.Invoke();
        else m_friendListView.RefreshRows();
    }
}
