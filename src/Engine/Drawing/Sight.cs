using System.Numerics;

namespace Engine;

/// <summary>The area that can be seen from one point. Beyond it a map is dark.</summary>
public class Sight : Component
{
    internal static List<Sight> All { get; } = [];

    /// <summary>Outline of the area, in world coordinates.</summary>
    public Vector2[] Points { get; set; } = [];

    /// <summary>The point from which the whole area can be seen.</summary>
    public Vector2 Eyes { get; set; }

    internal override void SwitchedOn() => All.Add(this);
    internal override void SwitchedOff() => All.Remove(this);
}
