namespace Tarsel.Chat;

/// <summary>Treats messages with the same number as equal, so that a channel drops one that arrives again.</summary>
public sealed class ChatMessageComparer : IEqualityComparer<IChatMessage>
{
    public bool Equals(IChatMessage? x, IChatMessage? y) => x?.MessageId == y?.MessageId;
    public int GetHashCode(IChatMessage obj) => obj.MessageId.GetHashCode();
}
