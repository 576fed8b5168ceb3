namespace Tarsel.Chat;

/// <summary>Who says something to a friend, and what a tap on it does.</summary>
public record struct FriendMessageDetails(
    string senderName, string senderId, string senderMessage, Dictionary<string, object?>? senderAvatar, Dictionary<string, object?>? deeplinkAction);
