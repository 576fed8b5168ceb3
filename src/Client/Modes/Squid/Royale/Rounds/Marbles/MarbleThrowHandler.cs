namespace Client;

/// <summary>Aims a throw with two taps: the first stops the arrow, the second the power.</summary>
public sealed class MarbleThrowHandler : Component
{
    enum ThrowState { None, Angle, Power }

    const float kSwing = 1.5f, kLevel = 90, kSteep = 30, kLeast = 250, kMore = 800, kIn = -400, kOut = -1500, kSlide = 0.5f;

    [Field] Node PowerParentImage = null!, AngleArrowImage = null!, TutorialAnimator = null!;
    [Field] Image PowerBarFillImage = null!;
    [Field] Button mThrow = null!;

    ThrowState CurrentThrowState;
    float mTime;
    double lastAngle;

    public Action<double, double>? Thrown { get; set; }

    float Share => 1 - MathF.Abs(1 - mTime / kSwing % 2);

    protected override void OnCreated()
    {
        mThrow.Tapped += OnTap;
        PowerParentImage.Active = mThrow.Node.Active = TutorialAnimator.Active = false;
    }

    protected override void OnFrame()
    {
        if (CurrentThrowState == ThrowState.None) return;
        mTime += Clock.Delta;
        if (CurrentThrowState == ThrowState.Angle) AngleArrowImage.Angle = (kLevel - kSteep) * Share - kLevel;
        else PowerBarFillImage.Fill = Share;
    }

    public void StartTweens(bool withHint)
    {
        (CurrentThrowState, mTime, PowerBarFillImage.Fill) = (ThrowState.Angle, 0, 0);
        MovePowerAngle(true);
        TutorialAnimator.Active = withHint;
    }

    /// <summary>My turn is over, however it ended.</summary>
    public void Reset()
    {
        CurrentThrowState = ThrowState.None;
        if (PowerParentImage.Active) MovePowerAngle(false);
    }

    void MovePowerAngle(bool moveIn)
    {
        Tween.StopAll(PowerParentImage);
        mThrow.Node.Active = moveIn;
        if (moveIn) PowerParentImage.Active = true;
        else StopTutorial();
        PowerParentImage.MoveTo(moveIn ? kIn : kOut, null, kSlide).OnEnd(() => PowerParentImage.Active = moveIn);
    }

    /// <summary>For who plays by itself: aims and throws at once.</summary>
    public void ThrowNow(double force, double angle)
    {
        if (CurrentThrowState == ThrowState.None) return;
        Reset();
        Thrown?.Invoke(force, angle);
    }

    void OnTap()
    {
        switch (CurrentThrowState)
        {
            case ThrowState.Angle: SelectAngle(kLevel - (kLevel - kSteep) * Share); break;
            case ThrowState.Power: ThrowNow(kLeast + Share * kMore, lastAngle); break;
        }
    }

    void SelectAngle(double angle)
    {
        lastAngle = angle;
        (CurrentThrowState, mTime) = (ThrowState.Power, 0);
        StopTutorial();
    }

    void StopTutorial() => TutorialAnimator.Active = false;
}
