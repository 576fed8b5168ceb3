using Client;
using QZ.UI;
using Tarsel.Chat;

namespace VelMora.UI;

/// <summary>The door to the chat. What friends write from now on is news until the player looks.</summary>
public sealed class InboxButton : Engine.Component
{
    /// <summary>Lines of friends and their invitations, else lines of the player's country.</summary>
    public static int Waiting => QZPopUpManager.Instance?.IsChatPopupOpen() == true ? 0
        : FriendChatUtil.GetUnreadMsgOrGameInvitesCountForAllFriendChannels() is var friends and > 0 ? friends
        : ChatManager.Instance?.GetUnreadCount(FriendChatUtil.GetChannelId(ChatScreenTab.Country)) ?? 0;

    protected override void OnCreated() => GameManager.GetInstance().BackUpPreviousFriendChatsTimeStamp();
}
