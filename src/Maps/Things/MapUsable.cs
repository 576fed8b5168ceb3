/*
 * Holds plain data about one usable thing, fixed once initialized, in which optional values stay
 * null unless set.
 */
using System.Numerics;

namespace Maps;

/// <summary>A thing that the use button works on.</summary>
public sealed class MapUsable
{
    public string Kind { get; init; } = "";
    public string Task { get; init; } = "";
    public string? Location { get; init; }
    public int Room { get; init; }
    public string? Only { get; init; }
    public int? Game { get; init; }
    public MapBox Box { get; init; }
    public string? Art { get; init; }
    /// <summary>
    /// Null if no position was given, which is distinct from the point (0, 0).
    /// </summary>
    public Vector2? At { get; init; }
    public bool Flat { get; init; }
}
