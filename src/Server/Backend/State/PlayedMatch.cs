namespace Server;

/// <summary>A match that the rooms reported for a player, and what it paid.</summary>
public sealed class PlayedMatch
{
    public required string Id { get; init; }

    /// <summary>The room's own id of the match.</summary>
    public required string RoomMatchId { get; init; }

    public required string EventId { get; init; }
    public required string Token { get; init; }
    public long StartedAt { get; set; }

    /// <summary>The room has let the player in and any fee is paid.</summary>
    public bool IsEntered { get; set; }

    /// <summary>The fee, for as long as the match has not come to its end.</summary>
    public Goods? Stake { get; set; }

    /// <summary>He is out: so he is paid if nobody ever tells how the match went on.</summary>
    public MatchOutcome? Due { get; set; }

    /// <summary>The answer to the player's end report, ready to be repeated; null while the match runs.</summary>
    public byte[]? Answer { get; set; }
}
