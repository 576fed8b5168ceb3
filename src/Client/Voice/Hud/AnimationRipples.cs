namespace Client;

/// <summary>Two rings that swell with a voice.</summary>
public sealed class AnimationRipples : Component
{
    const float kTime = 2, kOuterBeyond = 0.5f;

    [Field] float m_baseScale = 0.5f;
    [Field] float m_baseCircleAlpha = 0.2f;
    [Field] Node m_rippleParent = null!;

    /// <summary>The inner ring, then the outer one.</summary>
    [Field] List<Graphic> m_rippleList = [];
    bool hasCompletedOuterRippleAnim = true;

    protected override void OnCreated() => m_rippleParent.Active = false;

    /// <summary>Nothing, and what is no number, hides them at once.</summary>
    public void ShowRippleAnimation(float rippleAmount)
    {
        m_rippleParent.Active = rippleAmount > 0;
        if (!(rippleAmount > 0)) return;
        Graphic inner = m_rippleList[0], outer = m_rippleList[1];
        Tween.StopAll(inner.Node);
        inner.Node.Scale = new(m_baseScale + rippleAmount);
        inner.Alpha = m_baseCircleAlpha;
        inner.Node.ScaleTo(0, 0, kTime);
        if (!hasCompletedOuterRippleAnim) return;
        hasCompletedOuterRippleAnim = false;
        float size = m_baseScale + rippleAmount + kOuterBeyond;
        (outer.Alpha, outer.Node.Scale) = (1, default);
        Tween.Together(outer.FadeTo(0, kTime), outer.Node.ScaleTo(size, size, kTime)).OnEnd(() => hasCompletedOuterRippleAnim = true);
    }
}
