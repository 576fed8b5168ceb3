namespace Tarsel.Chat;

/// <summary>Kinds of messages: text for a channel, or data that one client sends to another.</summary>
public enum ChatMessageType
{
    Text = 0,
    FriendRequest = 1,
    MatchRequest = Protocol.ChatCommands.ASKS_TO_PLAY,
    FriendRequestResponse = 3,
    MatchRequestCancel = 4,
    FriendRequestCancel = 5,
    MatchRequestResponse = 6,
    RemoveFriendType = 7,
    OnlineStateRequestType = Protocol.ChatCommands.ASKS_STATUS,
    OnlineStateType = 9,
    PlayerUpdateType = 10,
    InviteType = Protocol.ChatCommands.INVITES,
    FriendChatGroupCreateType = 12,
    ReferralAcceptType = 13,
}
