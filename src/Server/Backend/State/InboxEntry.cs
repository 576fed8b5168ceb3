namespace Server;

/// <summary>The state of a message in a player's inbox.</summary>
public sealed class InboxEntry
{
    public long SentAt { get; init; }

    /// <summary>Name of the friend who has poked the player; empty for messages of the game itself.</summary>
    public string From { get; init; } = "";
    public bool IsRead { get; set; }
    public bool IsDeleted { get; set; }
}
