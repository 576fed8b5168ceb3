namespace Tarsel.Chat;

/// <summary>A message to a channel or a friend, with its sender and the action for a tap on it.</summary>
public record struct FriendMessageDetails(
    string senderName, string senderId, string senderMessage, Dictionary<string, object?>? senderAvatar, Dictionary<string, object?>? deeplinkAction);
