namespace Client;

/// <summary>The notice of a hero who could grow, as a banner that comes down for a while.</summary>
public sealed class UpgradeNotificationPopup : UpgradeNotice
{
    const float mInitailPos = 0, mFinalPosition = 500, mClosePopUpDuration = 8, kSlideTime = 0.4f, kBeforeSlide = 1;

    [Field] CustomButtonView mCloseBtn = null!;
    [Field] Node mParent = null!;
    [Field] QuietPlace mPlace = null!;

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        mCloseBtn.Init("", CloseNotification);
    }

    public override void ShowNotification(IPlayerHero hero)
    {
        base.ShowNotification(hero);
        mPlace.Take();
        Tween.StopAll(mParent);
        mParent.Rect!.Position = mParent.Rect.Position with { Y = mFinalPosition };
        mParent.Rect.SlideTo(null, mInitailPos, kSlideTime).With(Ease.OutBack).After(kBeforeSlide).OnEnd(TellChange);
        Unschedule(CloseNotification);
        Schedule(CloseNotification, mClosePopUpDuration);
    }

    protected override void Leave()
    {
        Unschedule(CloseNotification);
        Tween.StopAll(mParent);
        mParent.Rect!.SlideTo(null, mFinalPosition, kSlideTime).With(Ease.InQuad).OnEnd(() =>
        {
            TellChange();
            Node.Active = false;
        });
    }

    static void TellChange() => QZPopUpManager.Instance?.OnNotificationEnableDisable?.Invoke(true);
}
