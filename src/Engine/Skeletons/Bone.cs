using System.Numerics;

namespace Engine;

/// <summary>Changes that code makes to a bone on top of its clips, for instance to keep the number on a mirrored figure readable.</summary>
public class Bone
{
    /// <summary>Rotation in degrees counter-clockwise, in the figure's own coordinates.</summary>
    public float Angle { get; set; }

    /// <summary>Offset in the figure's own units, y up.</summary>
    public Vector2 Position { get; set; }
    public Vector2 Scale { get; set; } = Vector2.One;
}
