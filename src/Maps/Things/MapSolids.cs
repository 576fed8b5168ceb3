namespace Maps;

/// <summary>What nobody walks through.</summary>
public sealed class MapSolids
{
    /// <summary>Stop steps, shots and sight.</summary>
    public MapShape[] High { get; init; } = [];
    /// <summary>Stop steps only.</summary>
    public MapShape[] Low { get; init; } = [];
}
