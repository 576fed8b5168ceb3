using System.Numerics;

namespace Engine;

public static class Directions
{
    /// <summary>The same way, no longer than 1, so that nobody is faster aslant.</summary>
    public static Vector2 AtMostOne(this Vector2 way) => way.LengthSquared() > 1 ? Vector2.Normalize(way) : way;
}
