using System.Numerics;

namespace Maps;

/// <summary>A passage between two rooms.</summary>
public sealed class MapDoor
{
    public Vector2 At { get; init; }
    /// <summary>Numbers of the two rooms; 0 for outside.</summary>
    public int[] Rooms { get; init; } = [];
    /// <summary>True for a hole that cops don't fit through.</summary>
    public bool Robbers { get; init; }
}
