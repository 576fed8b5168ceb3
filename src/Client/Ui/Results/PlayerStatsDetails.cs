using Protocol.Rooms;

namespace Client;

/// <summary>What the card of one player tells after a match.</summary>
public sealed class PlayerStatsDetails : Data
{
    public required IPlayer Player { get; init; }
    public int PlayerScore { get; set; }
    public int PlayerIndex { get; set; } = -1;
    public string? MySquadId { get; set; }
    public int PlayerKillCount { get; set; }
    public bool IsMvp { get; set; }
    public int Rank { get; set; } = -1;
}
