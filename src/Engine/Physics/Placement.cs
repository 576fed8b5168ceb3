using System.Numerics;

namespace Engine;

/// <summary>How a collider is placed on its body.</summary>
readonly record struct Placement(Vector2 Origin, float Angle, Vector2 Scale, string Layer)
{
    /// <summary>Whether two placements are equal except for rounding errors, which always occur on a moving body.</summary>
    public bool IsLike(Placement other) =>
        Vector2.DistanceSquared(Origin, other.Origin) < 1e-6f
        && MathF.Abs(MathF.IEEERemainder(Angle - other.Angle, 360)) < 0.01f
        && Vector2.DistanceSquared(Scale, other.Scale) < 1e-8f
        && Layer == other.Layer;
}
