using System.Numerics;

namespace Maps;

/// <summary>A lamp of a dark map. R is the radius of its light.</summary>
public sealed class MapLight
{
    public Vector2 At { get; init; }
    public float R { get; init; }
}
