using System.Numerics;

namespace Maps;

/// <summary>The part of a map that a camera shows: its middle, and half its height.</summary>
public sealed class MapFrame
{
    public Vector2 At { get; init; }
    public float Size { get; init; }
    /// <summary>Number of the room that a security camera films.</summary>
    public int Room { get; init; }
}
