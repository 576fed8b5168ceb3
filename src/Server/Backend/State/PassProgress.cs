namespace Server;

/// <summary>How far a player is in the season pass that runs.</summary>
public sealed class PassProgress
{
    public int Season { get; set; }

    /// <summary>Those for which it was by other dates.</summary>
    public List<int> OtherSeasons { get; init; } = [];

    /// <summary>The only one of them that older games kept; else 0.</summary>
    public int Begun { init => OtherSeasons.AddRange(value == 0 ? [] : [value]); }

    public int Points { get; set; }
    public int Level { get; set; } = 1;
    public bool IsGolden { get; set; }

    /// <summary>Up to which level rewards have been set aside, and up to which they were taken.</summary>
    public PassTier Free { get; init; } = new();

    public PassTier Golden { get; init; } = new();
}
