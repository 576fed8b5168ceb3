namespace Client;

/// <summary>Keeps a name above its figure, whose height depends on the hat.</summary>
static class NameAbove
{
    const float kSinkRate = 8;

    /// <summary>Moves the name to the top of the figure: up at once, so that it never covers the hat, but down gradually.</summary>
    public static void FloatAbove(this Node name, Skeleton figure)
    {
        float top = figure.Top * figure.Node.Scale.Y;
        float now = name.Position.Y;
        float sunken = now + (top - now) * MathF.Min(1, kSinkRate * Clock.Delta);
        name.Position = new(0, top > now ? top : sunken);
    }
}
