namespace Server;

/// <summary>How far a player is in the season pass that runs.</summary>
public sealed class PassProgress
{
    public int Season { get; set; }

    /// <summary>The one for which it was by another date; else 0.</summary>
    public int Begun { get; set; }

    public int Points { get; set; }
    public int Level { get; set; } = 1;
    public bool IsGolden { get; set; }

    /// <summary>Up to which level rewards have been set aside, and up to which they were taken.</summary>
    public PassTier Free { get; init; } = new();

    public PassTier Golden { get; init; } = new();
}
