namespace Client;

/// <summary>Those who sit in front of me in the theatre; they soon sit down, and duck for a pointer and a control that needs their place.</summary>
public sealed class AudienceRow : Component
{
    const float kDucks = 0.25f, kStands = 3;

    [Field] Image mHeads = null!;
    [Field] float mDucksBy;
    [Field] bool mDucksForStick;

    bool mIsDown;
    double mSitsAt;

    protected override void OnEnabled() => mSitsAt = Clock.AppNow + kStands;

    protected override void OnFrame()
    {
        bool isInTheWay = Clock.AppNow > mSitsAt || Rect.Box.Contains(Pointer.Main.Position)
            || (mDucksForStick && PumbleWarSpectatorUI.Instance is { isFollow: false });
        if (isInTheWay == mIsDown) return;
        mIsDown = isInTheWay;
        Tween.StopAll(mHeads.Node);
        mHeads.Rect.SlideTo(null, mIsDown ? -mDucksBy : 0, kDucks).With(Ease.OutBack);
    }
}
