namespace Client;

/// <summary>A panel can be seen through while something that matters stands behind it.</summary>
static class GivesWay
{
    const float kSeeThrough = 0.45f, kFade = 4;

    /// <summary>Each frame: it fades, and comes back.</summary>
    /// <param name="leaves">So much of it is left.</param>
    public static void GiveWay(this FadeGroup panel, bool isInTheWay, float leaves = kSeeThrough) =>
        panel.Alpha += Math.Clamp((isInTheWay ? leaves : 1) - panel.Alpha, -kFade * Clock.Delta, kFade * Clock.Delta);
}
