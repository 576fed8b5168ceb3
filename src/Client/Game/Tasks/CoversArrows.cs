namespace Client;

/// <summary>Lies over the edge of the match, where arrows and banners would go: they stay beside it.</summary>
public sealed class CoversArrows : Component
{
    const float kStep = 0.05f, kNearest = 0.3f, kArrow = 50;

    static readonly List<CoversArrows> sShown = [];

    protected override void OnEnabled() => sShown.Add(this);

    protected override void OnDisabled() => sShown.Remove(this);

    /// <summary>As far along the way as an arrow of that size can still be seen.</summary>
    public static Vector2 Beside(Camera camera, Vector2 from, Vector2 way, float size = 1)
    {
        float share = 1;
        while (share > kNearest && IsCovered(camera.ToScreen(from + way * share), kArrow * size)) share -= kStep;
        return from + way * share;
    }

    /// <summary>How far a sign in the world must sink to be seen below them.</summary>
    public static float Sinks(Camera camera, Box sign)
    {
        float sinks = 0;
        foreach (var panel in sShown)
        {
            var covered = camera.BoxInWorld(panel.Rect.Box);
            if (sign.Overlaps(covered)) sinks = MathF.Max(sinks, sign.High.Y - covered.Y);
        }
        return sinks;
    }

    /// <param name="around">So much of it must be free to each side.</param>
    public static bool IsCovered(Vector2 point, float around)
    {
        foreach (var panel in sShown)
        {
            var box = panel.Rect.Box;
            if (point.X > box.X - around && point.X < box.X + box.Width + around && point.Y > box.Y - around && point.Y < box.Y + box.Height + around)
                return true;
        }
        return false;
    }
}
