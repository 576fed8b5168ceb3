namespace Client;

/// <summary>Makes panels translucent while they cover something important.</summary>
static class GivesWay
{
    const float kAlphaInTheWay = 0.45f, kFadeSpeed = 4;

    /// <summary>To be called every frame. Fades the panel out partly while it is in the way, and back in afterwards.</summary>
    /// <param name="alpha">Opacity of the panel while it is in the way, from 0 to 1.</param>
    public static void FadeWhileInTheWay(this FadeGroup panel, bool isInTheWay, float alpha = kAlphaInTheWay)
    {
        float wantedAlpha = isInTheWay ? alpha : 1;
        float maxChange = kFadeSpeed * Clock.Delta;
        panel.Alpha += Math.Clamp(wantedAlpha - panel.Alpha, -maxChange, maxChange);
    }
}
