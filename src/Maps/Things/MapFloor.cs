namespace Maps;

/// <summary>One of the floors over which the wheel of the lava game spins.</summary>
public sealed class MapFloor
{
    public int Id { get; init; }
    public MapShape Shape { get; init; } = null!;
}
