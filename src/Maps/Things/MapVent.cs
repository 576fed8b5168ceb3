using System.Numerics;

namespace Maps;

/// <summary>A vent through which devils can get to other vents.</summary>
public sealed class MapVent
{
    public int Id { get; init; }
    public int Room { get; init; }
    public Vector2 At { get; init; }
    /// <summary>Vents that can be reached from here, as pairs: id, and direction of the arrow in degrees (0 is right, 90 is up).</summary>
    public int[][] To { get; init; } = [];
    public string? Art { get; init; }
    /// <summary>True if the image lies on the ground.</summary>
    public bool Flat { get; init; }
    public MapBox Trigger => new(At.X - 0.6f, At.Y - 0.4f, 1.2f, 0.8f);
}
