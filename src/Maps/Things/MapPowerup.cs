using System.Numerics;

namespace Maps;

/// <summary>Where power-ups appear.</summary>
public sealed class MapPowerup
{
    public Vector2 At { get; init; }
    /// <summary>The name that air drops use.</summary>
    public string? Node { get; init; }
}
