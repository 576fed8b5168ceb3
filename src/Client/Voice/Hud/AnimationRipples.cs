namespace Client;

/// <summary>Two rings that swell with a voice.</summary>
public sealed class AnimationRipples : Component
{
    const float kTime = 2, kOuterBeyond = 0.5f;

    [Field] float m_baseScale = 0.5f;
    [Field] float m_baseCircleAlpha = 0.2f;
    [Field] Node m_rippleParent = null!;
    [Field] Graphic mInner = null!;
    [Field] Graphic mOuter = null!;
    bool hasCompletedOuterRippleAnim = true;

    protected override void OnCreated() => m_rippleParent.Active = false;

    /// <summary>Nothing, and what is no number, hides them at once.</summary>
    public void ShowRippleAnimation(float rippleAmount)
    {
        m_rippleParent.Active = rippleAmount > 0;
        if (!(rippleAmount > 0)) return;
        Tween.StopAll(mInner.Node);
        mInner.Node.Scale = new(m_baseScale + rippleAmount);
        mInner.Alpha = m_baseCircleAlpha;
        mInner.Node.ScaleTo(0, 0, kTime);
        if (!hasCompletedOuterRippleAnim) return;
        hasCompletedOuterRippleAnim = false;
        float size = m_baseScale + rippleAmount + kOuterBeyond;
        (mOuter.Alpha, mOuter.Node.Scale) = (1, default);
        Tween.Together(mOuter.FadeTo(0, kTime), mOuter.Node.ScaleTo(size, size, kTime)).OnEnd(() => hasCompletedOuterRippleAnim = true);
    }
}
