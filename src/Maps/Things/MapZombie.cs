using System.Numerics;

namespace Maps;

/// <summary>Where a toy zombie rises.</summary>
public sealed class MapZombie
{
    public Vector2 At { get; init; }
    public bool Still { get; init; }
}
