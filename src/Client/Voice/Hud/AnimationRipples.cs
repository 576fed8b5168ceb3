namespace Client;

/// <summary>Two animated rings, larger for a louder voice.</summary>
public sealed class AnimationRipples : Component
{
    const float kRippleTime = 2, kOuterExtraScale = 0.5f;

    [Field] float m_baseScale = 0.5f;
    [Field] float m_baseCircleAlpha = 0.2f;
    [Field] Node m_rippleParent = null!;

    /// <summary>The inner ring, then the outer one.</summary>
    [Field] List<Graphic> m_rippleList = [];
    bool hasCompletedOuterRippleAnim = true;

    protected override void OnCreated() => m_rippleParent.Active = false;

    /// <summary>Animates the rings, or hides them at once if the amount is 0.</summary>
    public void ShowRippleAnimation(float rippleAmount)
    {
        bool isVisible = rippleAmount > 0;
        m_rippleParent.Active = isVisible;
        if (!isVisible) return;
        Graphic inner = m_rippleList[0], outer = m_rippleList[1];
        Tween.StopAll(inner.Node);
        inner.Node.Scale = new(m_baseScale + rippleAmount);
        inner.Alpha = m_baseCircleAlpha;
        inner.Node.ScaleTo(0, 0, kRippleTime);
        if (!hasCompletedOuterRippleAnim) return;
        hasCompletedOuterRippleAnim = false;
        float size = m_baseScale + rippleAmount + kOuterExtraScale;
        outer.Node.Scale = Vector2.Zero;
        outer.Alpha = 1;
        Tween.Together(outer.FadeTo(0, kRippleTime), outer.Node.ScaleTo(size, size, kRippleTime)).OnEnd(() => hasCompletedOuterRippleAnim = true);
    }
}
