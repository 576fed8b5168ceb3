namespace Maps;

/// <summary>A piece of floor that can turn to lava.</summary>
public sealed class MapFloor
{
    public int Id { get; init; }
    public MapShape Shape { get; init; } = null!;
}
