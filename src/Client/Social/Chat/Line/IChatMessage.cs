namespace Tarsel.Chat;

/// <summary>A message as the screens see it.</summary>
public interface IChatMessage
{
    /// <summary>Number of the message in its channel.</summary>
    long MessageId { get; }
    string ChannelId { get; }
    string SenderId { get; }
    string SenderName { get; }
    string MessageForDisplay { get; }
    ChatMessageType Type { get; }

    /// <summary>Time in UTC seconds.</summary>
    long TimeStamp { get; }
    bool IsSentByMe { get; }
    Dictionary<string, object?>? SenderAvatarDict { get; }
}
