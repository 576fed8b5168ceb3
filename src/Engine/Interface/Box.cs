using System.Numerics;

namespace Engine;

/// <summary>An upright rectangle, from its lower left corner.</summary>
public record struct Box(float X, float Y, float Width, float Height)
{
    public readonly Vector2 Center => new(X + Width / 2, Y + Height / 2);

    public readonly bool Contains(Vector2 point) => point.X >= X && point.X <= X + Width && point.Y >= Y && point.Y <= Y + Height;

    public readonly bool Overlaps(Box other) =>
        X < other.X + other.Width && other.X < X + Width && Y < other.Y + other.Height && other.Y < Y + Height;

    /// <summary>How large a piece they have in common.</summary>
    public readonly float AreaWith(Box other) =>
        MathF.Max(0, MathF.Min(X + Width, other.X + other.Width) - MathF.Max(X, other.X))
        * MathF.Max(0, MathF.Min(Y + Height, other.Y + other.Height) - MathF.Max(Y, other.Y));
}
