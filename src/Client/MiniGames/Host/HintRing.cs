namespace QZ_MiniTasks;

/// <summary>A pulsing ring that marks what to touch next, usually together with a hand. It appears at once, or when the player hesitates.</summary>
public sealed class HintRing : Component
{
    const float kPulseTime = 1;

    [Field] Node mCircle = null!;

    /// <summary>Seconds until the ring appears after the mini-game has opened. If negative, it appears only on request.</summary>
    [Field] float mAfter = -1;
    /// <summary>Seconds that the ring takes to fade in.</summary>
    [Field] float mAppears = 1;

    Vector2 mStartScale;
    bool mIsOn;

    /// <summary>True while the ring is shown or about to appear.</summary>
    public bool IsOn
    {
        get => mIsOn;
        set
        {
            if (value == mIsOn) return;
            if (value) Show(after: 0);
            else Hide();
        }
    }

    protected override void OnCreated() => mStartScale = mCircle.Scale;

    protected override void OnEnabled()
    {
        if (mAfter >= 0) Show(mAfter);
    }

    // The ring is hidden here and not in OnEnabled, because the mini-game is enabled before the ring and may have shown it already.
    protected override void OnDisabled() => Hide();

    public void Show(float after)
    {
        Hide();
        mIsOn = true;
        Node.Get<FadeGroup>()!.FadeTo(1, mAppears).After(after);
        mCircle.ScaleTo(1, 1, kPulseTime).After(after).Loop(times: -1, LoopKind.Back);
    }

    public void Hide()
    {
        mIsOn = false;
        Tween.StopAll(Node);
        Tween.StopAll(mCircle);
        Node.Get<FadeGroup>()!.Alpha = 0;
        mCircle.Scale = mStartScale;
    }
}
