using System.Numerics;

namespace Maps;

/// <summary>A room that has a number.</summary>
public sealed class MapRoom
{
    public int Id { get; init; }
    public string Name { get; init; } = "";
    public MapShape[] Area { get; init; } = [];
    public Vector2 Label { get; init; }
    public Vector2 Icons { get; init; }
}
