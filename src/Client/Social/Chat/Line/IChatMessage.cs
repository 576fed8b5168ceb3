namespace Tarsel.Chat;

/// <summary>A line of a channel as screens show it.</summary>
public interface IChatMessage
{
    /// <summary>Its number in the channel.</summary>
    long MessageId { get; }
    string ChannelId { get; }
    string SenderId { get; }
    string SenderName { get; }
    string MessageForDisplay { get; }
    ChatMessageType Type { get; }

    /// <summary>UTC seconds.</summary>
    long TimeStamp { get; }
    bool IsSentByMe { get; }
    Dictionary<string, object?>? SenderAvatarDict { get; }
}
