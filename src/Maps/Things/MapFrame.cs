using System.Numerics;

namespace Maps;

/// <summary>What a camera of a map shows: its middle with half its height.</summary>
public sealed class MapFrame
{
    public Vector2 At { get; init; }
    public float Size { get; init; }
    public int Room { get; init; }
}
