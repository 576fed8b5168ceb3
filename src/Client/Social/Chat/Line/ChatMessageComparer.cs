namespace Tarsel.Chat;

/// <summary>One number in a channel is one line, however often it comes.</summary>
public sealed class ChatMessageComparer : IEqualityComparer<IChatMessage>
{
    public bool Equals(IChatMessage? x, IChatMessage? y) => x?.MessageId == y?.MessageId;
    public int GetHashCode(IChatMessage obj) => obj.MessageId.GetHashCode();
}
