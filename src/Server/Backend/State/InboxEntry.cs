namespace Server;

/// <summary>One message in a player's inbox.</summary>
public sealed class InboxEntry
{
    public long SentAt { get; init; }

    /// <summary>The friend who has poked; empty for a message of the game's own.</summary>
    public string From { get; init; } = "";
    public bool IsRead { get; set; }
    public bool IsDeleted { get; set; }
}
