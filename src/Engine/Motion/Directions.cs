using System.Numerics;

namespace Engine;

/// <summary>Helpers for directions in which figures move or aim.</summary>
public static class Directions
{
    /// <summary>Limits the length of a direction to 1, so that nobody moves faster diagonally.</summary>
    public static Vector2 AtMostOne(this Vector2 way) => way.LengthSquared() > 1 ? Vector2.Normalize(way) : way;

    /// <summary>Rotates a direction counter-clockwise.</summary>
    public static Vector2 Turned(this Vector2 way, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        return new(way.X * cos - way.Y * sin, way.X * sin + way.Y * cos);
    }
}
