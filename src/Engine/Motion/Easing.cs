namespace Engine;

/// <summary>Calculates the progress of a movement at a share of its time, for each kind of <see cref="Ease"/>.</summary>
public static class Easing
{
    // Lets a movement go a tenth of the way too far.
    const float kOvershoot = 1.70158f;

    // Has the same effect on a movement in which each half has a curve of its own.
    const float kOvershootOfHalf = kOvershoot * 1.525f;

    public static float At(this Ease ease, float u) => ease switch
    {
        Ease.Linear => u,
        Ease.InSine => 1 - MathF.Cos(u * MathF.PI / 2),
        Ease.OutSine => MathF.Sin(u * MathF.PI / 2),
        Ease.InOutSine => (1 - MathF.Cos(u * MathF.PI)) / 2,
        Ease.InQuad => Power(u, 2),
        Ease.OutQuad => Out(u, 2),
        Ease.InOutQuad => InOut(u, 2),
        Ease.InCubic => Power(u, 3),
        Ease.OutCubic => Out(u, 3),
        Ease.InOutCubic => InOut(u, 3),
        Ease.InQuart => Power(u, 4),
        Ease.OutQuart => Out(u, 4),
        Ease.InOutQuart => InOut(u, 4),
        Ease.InQuint => Power(u, 5),
        Ease.OutQuint => Out(u, 5),
        Ease.InOutQuint => InOut(u, 5),
        Ease.InExpo => InExpo(u),
        Ease.OutExpo => 1 - InExpo(1 - u),
        Ease.InOutExpo => u < .5f ? InExpo(2 * u) / 2 : 1 - InExpo(2 - 2 * u) / 2,
        Ease.InCirc => InCirc(u),
        Ease.OutCirc => 1 - InCirc(1 - u),
        Ease.InOutCirc => u < .5f ? InCirc(2 * u) / 2 : 1 - InCirc(2 - 2 * u) / 2,
        Ease.InBack => InBack(u, kOvershoot),
        Ease.OutBack => 1 - InBack(1 - u, kOvershoot),
        Ease.InOutBack => u < .5f ? InBack(2 * u, kOvershootOfHalf) / 2 : 1 - InBack(2 - 2 * u, kOvershootOfHalf) / 2,
        Ease.InElastic => 1 - OutElastic(1 - u, period: .3f),
        Ease.OutElastic => OutElastic(u, period: .3f),
        Ease.InOutElastic => u < .5f ? (1 - OutElastic(1 - 2 * u, period: .45f)) / 2 : (1 + OutElastic(2 * u - 1, period: .45f)) / 2,
        Ease.InBounce => 1 - OutBounce(1 - u),
        Ease.OutBounce => OutBounce(u),
        Ease.InOutBounce => u < .5f ? (1 - OutBounce(1 - 2 * u)) / 2 : (1 + OutBounce(2 * u - 1)) / 2,
        _ => u,
    };

    static float Power(float u, int n)
    {
        float result = u;
        for (int i = 1; i < n; i++) result *= u;
        return result;
    }

    static float Out(float u, int n) => 1 - Power(1 - u, n);
    static float InOut(float u, int n) => u < .5f ? Power(2 * u, n) / 2 : 1 - Power(2 - 2 * u, n) / 2;
    static float InExpo(float u)
    {
        if (u <= 0) return 0;
        return u >= 1 ? 1 : MathF.Pow(2, 10 * (u - 1));
    }
    static float InCirc(float u) => 1 - MathF.Sqrt(Math.Max(0, 1 - u * u));
    static float InBack(float u, float overshoot) => u * u * ((overshoot + 1) * u - overshoot);

    /// <summary>Swings around 1 and comes to rest there. In each tenth of the time, the swings become half as large.</summary>
    /// <param name="period">Share of the time that one swing takes.</param>
    static float OutElastic(float u, float period)
    {
        if (u <= 0) return 0;
        if (u >= 1) return 1;
        float size = MathF.Pow(2, -10 * u);
        return size * MathF.Sin((u - period / 4) * 2 * MathF.PI / period) + 1;
    }

    /// <summary>Reaches 1 after 1/2.75 of the time, and then hops back from there three times, ever less far.</summary>
    static float OutBounce(float u)
    {
        // Of 2.75 parts of the time, the first fall takes 1, and the three hops take 1, 0.5 and 0.25.
        const float steepness = 7.5625f, parts = 2.75f;
        if (u < 1 / parts) return Parabola(lowestAt: 0, lowest: 0);
        if (u < 2 / parts) return Parabola(lowestAt: 1.5f / parts, lowest: .75f);
        if (u < 2.5f / parts) return Parabola(lowestAt: 2.25f / parts, lowest: .9375f);
        return Parabola(lowestAt: 2.625f / parts, lowest: .984375f);

        float Parabola(float lowestAt, float lowest)
        {
            float fromLowest = u - lowestAt;
            return steepness * fromLowest * fromLowest + lowest;
        }
    }
}
