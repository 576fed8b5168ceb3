using System.Numerics;

namespace Engine;

/// <summary>What sticks and figures make of the way that somebody wants to go.</summary>
public static class Directions
{
    /// <summary>The same way, no longer than 1, so that nobody is faster aslant.</summary>
    public static Vector2 AtMostOne(this Vector2 way) => way.LengthSquared() > 1 ? Vector2.Normalize(way) : way;

    /// <summary>Counter-clockwise.</summary>
    public static Vector2 Turned(this Vector2 way, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        return new(way.X * cos - way.Y * sin, way.X * sin + way.Y * cos);
    }
}
