using System.Numerics;

namespace Engine;

/// <summary>What can be seen from one place.</summary>
public class Sight : Component
{
    internal static List<Sight> All { get; } = [];

    /// <summary>The outline, in the world.</summary>
    public Vector2[] Points { get; set; } = [];

    /// <summary>The place from which all of the outline can be seen.</summary>
    public Vector2 Eyes { get; set; }

    internal override void SwitchedOn() => All.Add(this);
    internal override void SwitchedOff() => All.Remove(this);
}
