namespace Client;

/// <summary>Those who sit in front of me in the theatre; they duck for a pointer, and for a control that needs their place.</summary>
public sealed class AudienceRow : Component
{
    const float kDucks = 0.25f;

    [Field] Image mHeads = null!;
    [Field] float mDucksBy;
    [Field] bool mDucksForStick;

    bool mIsDown;

    protected override void OnFrame()
    {
        bool isInTheWay = (mDucksForStick && PumbleWarSpectatorUI.Instance is { isFollow: false }) || Rect.Box.Contains(Pointer.Main.Position);
        if (isInTheWay == mIsDown) return;
        mIsDown = isInTheWay;
        Tween.StopAll(mHeads.Node);
        mHeads.Rect.SlideTo(null, mIsDown ? -mDucksBy : 0, kDucks).With(Ease.OutBack);
    }
}
