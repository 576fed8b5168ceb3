namespace Client;

/// <summary>Lies over the edge of the match, where arrows would go: they stay inside of it.</summary>
public sealed class CoversArrows : Component
{
    const float kStep = 0.05f, kNearest = 0.3f, kArrow = 50;

    static readonly List<CoversArrows> sShown = [];

    protected override void OnEnabled() => sShown.Add(this);

    protected override void OnDisabled() => sShown.Remove(this);

    /// <summary>As far along the way as it can still be seen.</summary>
    public static Vector2 Beside(Camera camera, Vector2 from, Vector2 way)
    {
        float share = 1;
        while (share > kNearest && IsCovered(camera.ToScreen(from + way * share))) share -= kStep;
        return from + way * share;
    }

    static bool IsCovered(Vector2 point)
    {
        foreach (var panel in sShown)
        {
            var box = panel.Rect.Box;
            if (point.X > box.X - kArrow && point.X < box.X + box.Width + kArrow && point.Y > box.Y - kArrow && point.Y < box.Y + box.Height + kArrow)
                return true;
        }
        return false;
    }
}
