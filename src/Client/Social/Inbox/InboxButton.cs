using Client;
using QZ.UI;
using Tarsel.Chat;

namespace VelMora.UI;

/// <summary>Counts what is new in the chat, for the chat button of the home screen.</summary>
public sealed class InboxButton : Engine.Component
{
    /// <summary>
    /// Number on the chat button: what friends have sent, or else the unread messages in the country's channel. 0 while the chat is open.
    /// </summary>
    public static int UnreadCount
    {
        get
        {
            if (QZPopUpManager.Instance?.IsChatPopupOpen() == true) return 0;
            int fromFriends = FriendChatUtil.GetUnreadMsgOrGameInvitesCountForAllFriendChannels();
            if (fromFriends > 0) return fromFriends;
            return ChatManager.Instance?.GetUnreadCount(FriendChatUtil.GetChannelId(ChatScreenTab.Country)) ?? 0;
        }
    }

    // Remembers when each friend chat had its last message. Later messages count as new.
    protected override void OnCreated() => GameManager.GetInstance().BackUpPreviousFriendChatsTimeStamp();
}
