namespace Client;

/// <summary>
/// The heads of an audience in front of a spectator. They disappear after some seconds, and at once if they are in the way of the pointer or the joystick.
/// </summary>
public sealed class AudienceRow : Component
{
    const float kSlideTime = 0.25f, kStandTime = 3;

    [Field] Image mHeads = null!;
    [Field] float mDucksBy;
    [Field] bool mDucksForStick;

    bool mIsDown;
    double mHidesAt;

    protected override void OnEnabled() => mHidesAt = Clock.AppNow + kStandTime;

    protected override void OnFrame()
    {
        bool isTimeOver = Clock.AppNow > mHidesAt;
        bool isStickShown = mDucksForStick && PumbleWarSpectatorUI.Instance is { isFollow: false };
        bool isHidden = isTimeOver || isStickShown || Rect.Box.Contains(Pointer.Main.Position);
        if (isHidden == mIsDown) return;
        mIsDown = isHidden;
        Tween.StopAll(mHeads.Node);
        mHeads.Rect.SlideTo(x: null, mIsDown ? -mDucksBy : 0, kSlideTime).With(Ease.OutBack);
    }
}
