namespace Client;

/// <summary>Keeps a name above whatever its figure wears: hats are of all heights.</summary>
static class NameAbove
{
    const float kSinks = 8;

    /// <summary>It never lies on a new hat, and settles gently where there is none any more.</summary>
    public static void FloatAbove(this Node name, Skeleton figure)
    {
        float top = figure.Top * figure.Node.Scale.Y, now = name.Position.Y;
        name.Position = new(0, top > now ? top : now + (top - now) * MathF.Min(1, kSinks * Clock.Delta));
    }
}
