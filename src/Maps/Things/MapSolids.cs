namespace Maps;

/// <summary>The solid shapes of a map.</summary>
public sealed class MapSolids
{
    /// <summary>Shapes that stop characters, shots and sight.</summary>
    public MapShape[] High { get; init; } = [];
    /// <summary>Shapes that stop characters, but not shots or sight.</summary>
    public MapShape[] Low { get; init; } = [];
}
