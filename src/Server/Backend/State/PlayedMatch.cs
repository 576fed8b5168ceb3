namespace Server;

/// <summary>A match of a player, and what it has paid.</summary>
public sealed class PlayedMatch
{
    public required string Id { get; init; }

    /// <summary>Id that the room has given to the match.</summary>
    public required string RoomMatchId { get; init; }

    public required string EventId { get; init; }
    public required string Token { get; init; }
    public long StartedAt { get; set; }

    /// <summary>True once the room has reported the start of the match and any entry fee is paid.</summary>
    public bool IsEntered { get; set; }

    /// <summary>
    /// The entry fee, which is refunded if the match breaks off or was too short. Null if there is none, or once the match has ended for the player.
    /// </summary>
    public Goods? Stake { get; set; }

    /// <summary>The result of a player who was eliminated. It counts if the match breaks off.</summary>
    public MatchOutcome? Due { get; set; }

    /// <summary>The answer to the client's report of the end, kept to be repeated; null while the match runs.</summary>
    public byte[]? Answer { get; set; }
}
