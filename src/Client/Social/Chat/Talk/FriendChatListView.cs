using Client;
using Tarsel.Chat;

namespace QZ.UI.Friends;

/// <summary>The friends to talk to, the last talk first.</summary>
public sealed class FriendChatListView : Component, IListSource
{
    const float kRowHeight = 95;

    [Field] ScrollList m_friendListView = null!;
    [Field] Template mRow = null!;
    [Field] InputField mSearch = null!;
    [Field] Label mTitle = null!;

    Action<VLFriend>? onFriendChatChannelSelected;
    VLFriend? selectedFriend;
    List<VLFriend> mFriends = [];

    public void Init(Action<VLFriend> onChatChannelSelected)
    {
        onFriendChatChannelSelected = onChatChannelSelected;
        selectedFriend = null;
        mSearch.SetSilently("");
        Refresh();
    }

    public void SelectRowWithFriendId(string friendId)
    {
        if (VLFriendManager.Instance.GetOstraFriendWithId(friendId) is { } friend) OnFriendSelected(friend);
    }

    protected override void OnCreated() => mSearch.Changed += _ => Refresh();

    protected override void OnEnabled()
    {
        m_friendListView.Source = this;
        GameActionManager.ChatActions.OnChatMessagesReceived += OnChatMessagesReceived;
        GameActionManager.FriendActions.OnFriendsUpdated += OnFriendsUpdated;
        GameActionManager.FriendActions.OnOnlineStateChanged += OnOnlineStateChanged;
    }

    protected override void OnDisabled()
    {
        GameActionManager.ChatActions.OnChatMessagesReceived -= OnChatMessagesReceived;
        GameActionManager.FriendActions.OnFriendsUpdated -= OnFriendsUpdated;
        GameActionManager.FriendActions.OnOnlineStateChanged -= OnOnlineStateChanged;
    }

    public int GetNumberOfCells(ScrollList list) => mFriends.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kRowHeight;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        VLFriend friend = mFriends[dataIndex];
        var cell = (SelectableFriendCellView)list.GetCell(mRow);
        cell.Node.Name = "Pick" + friend.displayName;
        cell.SetData(friend, friend.Id == selectedFriend?.Id, ChatManager.Instance?.GetFriendChannel(friend.playerId)?.UnreadMessageCount
            ?? 0, OnFriendSelected);
        return cell;
    }

    void OnFriendSelected(VLFriend friend)
    {
        selectedFriend = friend;
        onFriendChatChannelSelected?.Invoke(friend);
        m_friendListView.RefreshCells();
        m_friendListView.Reload();
    }

    void OnChatMessagesReceived(string channelId, List<IChatMessage> messages) => Refresh();
    void OnFriendsUpdated(List<VLFriend>? friends) => Refresh();
    void OnOnlineStateChanged(string friendId, OnlineStatus status, long timeStamp, string statusMsg) => Refresh();

    void Refresh()
    {
        var friends = VLFriendManager.Instance.OstraFriends ?? [];
        mTitle.Text = $"{ScriptLocalization.Get("FRIENDS")} ({friends.Count})";
        var times = ChatManager.GetCachedFriendChatTimeStamps();
        mFriends = [.. friends.Where(friend => friend.displayName.Contains(mSearch.Text.Trim(), StringComparison.CurrentCultureIgnoreCase))
            .OrderByDescending(friend => times.GetValueOrDefault(ChatManager.Instance?.Get1v1ChannelId(friend.playerId) ?? "", -1))
            .ThenBy(friend => friend.displayName, StringComparer.InvariantCulture)];
        m_friendListView.Reload();
    }
}
