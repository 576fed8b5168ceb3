using System.Numerics;

namespace Engine;

/// <summary>What sticks and figures make of the way that somebody wants to go.</summary>
public static class Directions
{
    /// <summary>The same way, no longer than 1, so that nobody is faster aslant.</summary>
    public static Vector2 AtMostOne(this Vector2 way) => way.LengthSquared() > 1 ? Vector2.Normalize(way) : way;
}
