using System.Numerics;

namespace Engine;

/// <summary>An upright rectangle, given by its lower left corner and its size.</summary>
public record struct Box(float X, float Y, float Width, float Height)
{
    /// <summary>The lower left corner.</summary>
    public readonly Vector2 Low => new(X, Y);

    /// <summary>The upper right corner.</summary>
    public readonly Vector2 High => new(X + Width, Y + Height);

    public readonly Vector2 Center => new(X + Width / 2, Y + Height / 2);

    public static Box Between(Vector2 low, Vector2 high) => new(low.X, low.Y, high.X - low.X, high.Y - low.Y);

    public readonly bool Contains(Vector2 point) => point.X >= X && point.X <= X + Width && point.Y >= Y && point.Y <= Y + Height;

    public readonly bool Overlaps(Box other) =>
        X < other.X + other.Width && other.X < X + Width && Y < other.Y + other.Height && other.Y < Y + Height;

    /// <summary>The intersection with another box; without width or height if there is none.</summary>
    public readonly Box Within(Box other)
    {
        float left = MathF.Max(X, other.X);
        float low = MathF.Max(Y, other.Y);
        float width = MathF.Min(X + Width, other.X + other.Width) - left;
        float height = MathF.Min(Y + Height, other.Y + other.Height) - low;
        return new(left, low, MathF.Max(0, width), MathF.Max(0, height));
    }

    /// <summary>Area of the intersection with another box.</summary>
    public readonly float AreaWith(Box other)
    {
        var common = Within(other);
        return common.Width * common.Height;
    }
}
