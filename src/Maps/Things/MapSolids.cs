namespace Maps;

/// <summary>The solid shapes of a map.</summary>
public sealed class MapSolids
{
    /// <summary>Shapes that stop steps, shots and sight.</summary>
    public MapShape[] High { get; init; } = [];
    /// <summary>Shapes that stop only steps.</summary>
    public MapShape[] Low { get; init; } = [];
}
