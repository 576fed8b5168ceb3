namespace Server;

/// <summary>A mission of a player, with its progress.</summary>
public sealed class MissionProgress
{
    public required string Id { get; init; }
    public required string Type { get; init; }
    public required string Goal { get; init; }
    public int Target { get; init; }

    /// <summary>The stage of the season pass to which the mission belongs; empty for daily missions.</summary>
    public string Stage { get; init; } = "";

    public int Value { get; set; }
    public bool IsRewarded { get; set; }
    public long Ends { get; init; }

    /// <summary>True if the player had the golden pass when a season ended. Missions that need the pass can then still be claimed.</summary>
    public bool WasGolden { get; set; }
}
