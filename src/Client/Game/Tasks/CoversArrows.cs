namespace Client;

/// <summary>Marks a panel that covers part of the scene. Arrows and signs are placed beside it.</summary>
public sealed class CoversArrows : Component
{
    const float kStep = 0.05f, kMinShare = 0.3f, kArrowRadius = 50;

    static readonly List<CoversArrows> sShown = [];

    protected override void OnEnabled() => sShown.Add(this);

    protected override void OnDisabled() => sShown.Remove(this);

    /// <summary>The point farthest along the way at which no panel covers an arrow of this size. If there is none, a point near the start.</summary>
    public static Vector2 Beside(Camera camera, Vector2 from, Vector2 way, float size = 1)
    {
        float share = 1;
        while (share > kMinShare && IsCovered(camera.ToScreen(from + way * share), kArrowRadius * size)) share -= kStep;
        return from + way * share;
    }

    /// <summary>Units by which a sign in the world must be lowered so that no panel covers it.</summary>
    public static float DropBelowPanels(Camera camera, Box sign)
    {
        float sinks = 0;
        foreach (var panel in sShown)
        {
            var covered = camera.BoxInWorld(panel.Rect.Box);
            if (sign.Overlaps(covered)) sinks = MathF.Max(sinks, sign.High.Y - covered.Low.Y);
        }
        return sinks;
    }

    /// <param name="around">Free space that is needed on each side of the point, in units of the canvas.</param>
    public static bool IsCovered(Vector2 point, float around)
    {
        foreach (var panel in sShown)
        {
            var box = panel.Rect.Box;
            bool isInWidth = point.X > box.X - around && point.X < box.X + box.Width + around;
            bool isInHeight = point.Y > box.Y - around && point.Y < box.Y + box.Height + around;
            if (isInWidth && isInHeight) return true;
        }
        return false;
    }
}
