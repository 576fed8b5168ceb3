using System.Numerics;

namespace Maps;

/// <summary>A hole that leads to other vents.</summary>
public sealed class MapVent
{
    public int Id { get; init; }
    public int Room { get; init; }
    public Vector2 At { get; init; }
    /// <summary>Pairs: the vent it leads to, and where its arrow points (0 right, 90 up).</summary>
    public int[][] To { get; init; } = [];
    public string? Art { get; init; }
    public bool Flat { get; init; }
    public MapBox Trigger => new(At.X - 0.6f, At.Y - 0.4f, 1.2f, 0.8f);
}
