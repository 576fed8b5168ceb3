using System.Numerics;

namespace Maps;

/// <summary>The first circle of the storm, and the possible centres of the last one.</summary>
public sealed class MapStorm
{
    public Vector2 At { get; init; }
    public float Radius { get; init; }
    public Vector2[] Ends { get; init; } = [];
}
