using System.Numerics;

namespace Maps;

/// <summary>Where people stand on a map.</summary>
public static class Feet
{
    /// <summary>A bit above them: that tells in which room somebody is, and what he can reach.</summary>
    public static Vector2 ToMiddle { get; } = new(0, 0.65f);
}
