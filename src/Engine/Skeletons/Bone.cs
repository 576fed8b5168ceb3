using System.Numerics;

namespace Engine;

/// <summary>Offsets that code adds to a bone after its clips, for instance for a head that looks around or for a recoil.</summary>
public class Bone
{
    /// <summary>Rotation in degrees counter-clockwise, in the figure's own coordinates.</summary>
    public float Angle { get; set; }

    /// <summary>Offset in the figure's own units, y up.</summary>
    public Vector2 Position { get; set; }
    public Vector2 Scale { get; set; } = Vector2.One;
}
