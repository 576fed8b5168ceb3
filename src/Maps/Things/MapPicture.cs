using System.Numerics;

namespace Maps;

/// <summary>An image that stands or lies on a map.</summary>
public class MapPicture
{
    public string? Art { get; init; }
    public Vector2 At { get; init; }
    /// <summary>Rotation in degrees, clockwise.</summary>
    public float Turn { get; init; }
    public bool Flip { get; init; }
    /// <summary>True if the image lies on the ground.</summary>
    public bool Flat { get; init; }
}
