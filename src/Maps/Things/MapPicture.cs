using System.Numerics;

namespace Maps;

/// <summary>A picture that stands or lies in a map.</summary>
public class MapPicture
{
    public string? Art { get; init; }
    public Vector2 At { get; init; }
    /// <summary>Degrees clockwise.</summary>
    public float Turn { get; init; }
    public bool Flip { get; init; }
    public bool Flat { get; init; }
}
