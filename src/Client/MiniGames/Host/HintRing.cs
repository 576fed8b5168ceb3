namespace QZ_MiniTasks;

/// <summary>A hand and a pulsing ring that appear when the player hesitates.</summary>
public sealed class HintRing : Component
{
    const float kPulse = 1;

    [Field] Node mCircle = null!;

    /// <summary>Not below: shown only when asked for.</summary>
    [Field] float mAfter = -1;
    [Field] float mAppears = 1;

    Vector2 mSmall;
    bool mIsOn;

    /// <summary>Shown at once, as long as there is something to show.</summary>
    public bool IsOn
    {
        get => mIsOn;
        set
        {
            if (value == mIsOn) return;
            if (value) Show(0);
            else Hide();
        }
    }

    protected override void OnCreated() => mSmall = mCircle.Scale;

    protected override void OnEnabled()
    {
        if (mAfter >= 0) Show(mAfter);
    }

    // not as it opens: its game wakes first, and may have asked for it already
    protected override void OnDisabled() => Hide();

    public void Show(float after)
    {
        Hide();
        mIsOn = true;
        Node.Get<FadeGroup>()!.FadeTo(1, mAppears).After(after);
        mCircle.ScaleTo(1, 1, kPulse).After(after).Loop(-1, LoopKind.Back);
    }

    public void Hide()
    {
        mIsOn = false;
        Tween.StopAll(Node);
        Tween.StopAll(mCircle);
        Node.Get<FadeGroup>()!.Alpha = 0;
        mCircle.Scale = mSmall;
    }
}
