namespace Maps;

/// <summary>One of the areas into which the ground of the lava game is divided.</summary>
public sealed class MapFloor
{
    public int Id { get; init; }
    public MapShape Shape { get; init; } = null!;
}
