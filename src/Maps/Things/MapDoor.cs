using System.Numerics;

namespace Maps;

/// <summary>The way between two rooms.</summary>
public sealed class MapDoor
{
    public Vector2 At { get; init; }
    /// <summary>0 is no room.</summary>
    public int[] Rooms { get; init; } = [];
    /// <summary>A hole that cops do not fit through.</summary>
    public bool Robbers { get; init; }
}
