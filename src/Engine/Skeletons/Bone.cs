using System.Numerics;

namespace Engine;

/// <summary>What code adds to one bone of a figure after its clips: a head that looks, a recoil.</summary>
public class Bone
{
    /// <summary>Degrees counter-clockwise, in the figure's own axes.</summary>
    public float Angle { get; set; }

    /// <summary>In the figure's own units, y up.</summary>
    public Vector2 Position { get; set; }
    public Vector2 Scale { get; set; } = Vector2.One;
}
