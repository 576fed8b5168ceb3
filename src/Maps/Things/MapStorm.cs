using System.Numerics;

namespace Maps;

/// <summary>The first circle of the storm, and the places where the last one may end.</summary>
public sealed class MapStorm
{
    public Vector2 At { get; init; }
    public float Radius { get; init; }
    public Vector2[] Ends { get; init; } = [];
}
