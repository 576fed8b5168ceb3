using System.Numerics;

namespace Maps;

/// <summary>The feet of a figure. Their position on a map counts as that of the figure.</summary>
public static class Feet
{
    /// <summary>Offset from the feet to the middle of a figure.</summary>
    public static Vector2 ToMiddle { get; } = new(0, 0.65f);
}
