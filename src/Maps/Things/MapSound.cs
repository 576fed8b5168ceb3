using System.Numerics;

namespace Maps;

/// <summary>A sound that is heard up to a certain distance from a place.</summary>
public sealed class MapSound
{
    public string Clip { get; init; } = "";
    public Vector2 At { get; init; }
    public float Reach { get; init; }
}
