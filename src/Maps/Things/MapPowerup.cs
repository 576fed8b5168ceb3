using System.Numerics;

namespace Maps;

/// <summary>A spawn point for power-ups.</summary>
public sealed class MapPowerup
{
    public Vector2 At { get; init; }
    /// <summary>Name by which air drops refer to the spawn point; null if none can land there.</summary>
    public string? Node { get; init; }
}
