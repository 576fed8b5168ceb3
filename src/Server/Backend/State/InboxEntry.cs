namespace Server;

/// <summary>One message in a player's inbox.</summary>
public sealed class InboxEntry
{
    public long SentAt { get; init; }
    public bool IsRead { get; set; }
    public bool IsDeleted { get; set; }
}
