using System.Numerics;

namespace Maps;

/// <summary>A pair of panes of the glass bridge, with the points where players stand on them.</summary>
public sealed class MapCell
{
    public Vector2 At { get; init; }
    public Vector2 Top { get; init; }
    public Vector2 Bottom { get; init; }
}
