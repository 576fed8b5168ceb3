using Protocol.Rooms;

namespace Client;

/// <summary>What the card of one player tells after a match.</summary>
public sealed class PlayerStatsDetails : Data
{
    public required IPlayer Player { get; init; }
    public required TicketLook Look { get; init; }
    /// <summary>Null where nobody has points.</summary>
    public int? PlayerScore { get; set; }

    /// <summary>From 0; -1 where nobody is better than another.</summary>
    public int PlayerIndex { get; set; } = -1;
    public string? MySquadId { get; set; }
    public int PlayerKillCount { get; set; }
    public bool IsMvp { get; set; }
    public int Rank { get; set; } = -1;
    /// <summary>His ticket has turned over to the player.</summary>
    public bool WasShown { get; set; }
}
