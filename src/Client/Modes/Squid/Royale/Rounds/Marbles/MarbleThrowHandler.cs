namespace Client;

/// <summary>Aims a throw with two taps: the first stops the arrow, the second the power.</summary>
public sealed class MarbleThrowHandler : Component
{
    enum ThrowState { None, Angle, Power }

    const float kSwingTime = 1.5f, kShownX = -400, kHiddenX = -1500, kSlideTime = 0.5f;

    [Field] Node PowerParentImage = null!, AngleArrowImage = null!, TutorialAnimator = null!;
    [Field] Image PowerBarFillImage = null!;
    [Field] Button mThrow = null!;

    ThrowState CurrentThrowState;
    Tween? arrowTween, powerTween;
    double lastAngle;

    static RoundRules.MarbleRules Rules => MatchRules.Of<RoundRules>().Marbles;

    /// <summary>Called with the force of the throw and its angle in degrees.</summary>
    public Action<double, double>? Thrown { get; set; }

    protected override void OnCreated()
    {
        mThrow.Tapped += OnTap;
        PowerParentImage.Active = false;
        mThrow.Node.Active = false;
        TutorialAnimator.Active = false;
    }

    public void StartTweens(bool withHint)
    {
        CurrentThrowState = ThrowState.Angle;
        MovePowerAngle(moveIn: true);
        PowerBarFillImage.Fill = 0;
        // The angle of a throw counts clockwise, that of a node counterclockwise.
        AngleArrowImage.Angle = -Rules.Angle[1];
        arrowTween = AngleArrowImage.TurnTo(-Rules.Angle[0], kSwingTime).With(Ease.Linear).Loop(times: -1, LoopKind.Back);
        TutorialAnimator.Active = withHint;
    }

    /// <summary>Ends the aiming and hides its controls.</summary>
    public void Reset()
    {
        CurrentThrowState = ThrowState.None;
        KillPowerTweens();
        if (PowerParentImage.Active) MovePowerAngle(moveIn: false);
    }

    void KillPowerTweens()
    {
        arrowTween?.Stop();
        powerTween?.Stop();
    }

    void MovePowerAngle(bool moveIn)
    {
        Tween.StopAll(PowerParentImage);
        mThrow.Node.Active = moveIn;
        if (moveIn) PowerParentImage.Active = true;
        else StopTutorial();
        float x = moveIn ? kShownX : kHiddenX;
        PowerParentImage.MoveTo(x, y: null, kSlideTime).OnEnd(() => PowerParentImage.Active = moveIn);
    }

    /// <summary>Ends the aiming and throws. Does nothing if the player isn't aiming.</summary>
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
            case ThrowState.Angle: SelectAngle(-AngleArrowImage.Angle); break;
            case ThrowState.Power:
                float force = float.Lerp(Rules.Force[0], Rules.Force[1], PowerBarFillImage.Fill);
                ThrowNow(force, lastAngle);
                break;
        }
    }

    void SelectAngle(double angle)
    {
        lastAngle = angle;
        CurrentThrowState = ThrowState.Power;
        // Despite its name, this also stops the arrow.
        KillPowerTweens();
        powerTween = PowerBarFillImage.FillTo(1, kSwingTime).With(Ease.Linear).Loop(times: -1, LoopKind.Back);
        StopTutorial();
    }

    void StopTutorial() => TutorialAnimator.Active = false;
}
