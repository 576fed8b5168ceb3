using System.Numerics;

namespace Maps;

/// <summary>A piece of furniture to hide in.</summary>
public sealed class MapHide
{
    public int Id { get; init; }
    public int Room { get; init; }
    public MapBox Box { get; init; }
    public string? Art { get; init; }
    public Vector2 At { get; init; }
    /// <summary>Position of a hidden player's eyes.</summary>
    public Vector2 Eyes { get; init; }
    public Vector2 Exit { get; init; }
}
