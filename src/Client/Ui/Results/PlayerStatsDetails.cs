using Protocol.Rooms;

namespace Client;

/// <summary>Data for the result card of a player.</summary>
public sealed class PlayerStatsDetails : Data
{
    public required IPlayer Player { get; init; }
    public required ResultCardData Look { get; init; }
    /// <summary>Null in modes without a score.</summary>
    public int? PlayerScore { get; set; }

    /// <summary>Position in the ranking from 0; -1 if the players aren't ranked.</summary>
    public int PlayerIndex { get; set; } = -1;
    public string? MySquadId { get; set; }
    public int PlayerKillCount { get; set; }
    public bool IsMvp { get; set; }

    /// <summary>Rank of the player or squad from 1; -1 if there is none.</summary>
    public int Rank { get; set; } = -1;

    /// <summary>True once the card has been flipped over.</summary>
    public bool WasShown { get; set; }
}
