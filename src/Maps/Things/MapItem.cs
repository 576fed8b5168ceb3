using System.Numerics;

namespace Maps;

/// <summary>Where a thing to be found may lie.</summary>
public sealed class MapItem
{
    public int Id { get; init; }
    public int Room { get; init; }
    public Vector2 At { get; init; }
}
