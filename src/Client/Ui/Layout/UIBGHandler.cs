/*
 * Serves three layouts, each with its own set of graphics: plain, split and horizontally split.
 * Each initializer pairs its colours with its own set and passes them to Paint, which also sets
 * the opacity of the one fade group that they share. ShowBgTransitionEffect later fades that same
 * group from there. Colouring one set leaves the graphics of the others as they are.
 */
namespace Client;

/// <summary>Colours the background of a screen, which may be split vertically or horizontally.</summary>
public sealed class UIBGHandler : Component
{
    [Field] FadeGroup m_CanvasGroup = null!;
    [Field] Graphic? m_mainBgImg;
    [Field] Graphic? m_gradientBgImg;
    [Field] Graphic? m_ssMainBgImg;
    [Field] Graphic? m_ssGradientBg1Img;
    [Field] Graphic? m_ssGradientBg2Img;
    [Field] Graphic? m_hsMainBgImg;
    [Field] Graphic? m_hsGradientBg1Img;
    [Field] Graphic? m_hGradientBg2Img;

    public void InitailizeBg(Color main, Color gradient, float canvasAlpha) =>
        Paint(canvasAlpha, (m_mainBgImg, main), (m_gradientBgImg, gradient));

    public void InitailizeSpiltViewBg(Color main, Color gradient1, Color gradient2, float canvasAlpha) =>
        Paint(canvasAlpha, (m_ssMainBgImg, main), (m_ssGradientBg1Img, gradient1), (m_ssGradientBg2Img, gradient2));

    public void InitializeHorizontallySpiltBg(Color main, Color gradient1, Color gradient2, float canvasAlpha) =>
        Paint(canvasAlpha, (m_hsMainBgImg, main), (m_hsGradientBg1Img, gradient1), (m_hGradientBg2Img, gradient2));

    public void ShowBgTransitionEffect(float alpha, float fadeTime) => m_CanvasGroup.FadeTo(alpha, fadeTime);

    /// <summary>
    /// Graphics that aren't assigned are skipped, so a screen needs only those of its own layout.
    /// The fade group isn't checked and has to be assigned.
    /// </summary>
    void Paint(float alpha, params (Graphic? Image, Color Color)[] colors)
    {
        m_CanvasGroup.Alpha = alpha;
        foreach (var (image, color) in colors)
            if (image != null) image.Color = color;
    }
}
