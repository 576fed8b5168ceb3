namespace Server;

/// <summary>One mission of a player.</summary>
public sealed class MissionProgress
{
    public required string Id { get; init; }
    public required string Type { get; init; }
    public required string Goal { get; init; }
    public int Target { get; init; }

    /// <summary>The stage of the pass that it belongs to; empty for those that renew.</summary>
    public string Stage { get; init; } = "";

    public int Value { get; set; }
    public bool IsRewarded { get; set; }
    public long Ends { get; init; }

    /// <summary>Its season has ended, in which the player had the golden pass.</summary>
    public bool WasGolden { get; set; }
}
