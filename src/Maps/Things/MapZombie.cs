using System.Numerics;

namespace Maps;

/// <summary>A spawn point for a toy zombie, and whether the zombie stands still.</summary>
public sealed class MapZombie
{
    public Vector2 At { get; init; }
    public bool Still { get; init; }
}
