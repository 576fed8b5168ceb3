using VelMora;

namespace Client;

/// <summary>A banner that says for a few seconds that a hero can be upgraded.</summary>
public sealed class UpgradeNotificationPopup : UpgradeNotice
{
    const float kShownPosition = 0, kMinHiddenPosition = 500, kShowTime = 8, kSlideTime = 0.4f, kSlideDelay = 1;

    [Field] CustomButtonView mCloseBtn = null!;
    [Field] Node mParent = null!;
    [Field] QuietPlace mPlace = null!;

    PopUp? mScreenBelow;
    bool mIsLeaving;

    /// <summary>Vertical position at which the banner is hidden beyond the nearer edge of the screen, relative to its usual place.</summary>
    float HiddenPosition
    {
        get
        {
            var place = mPlace.Rect.Box;
            bool isInUpperHalf = place.Y > Screen.Size.Y / 2;
            return isInUpperHalf ? Math.Max(kMinHiddenPosition, Screen.Size.Y - place.Y) : -place.Y - place.Height;
        }
    }

    /// <summary>True while a tutorial guides the player.</summary>
    public static bool IsGuided => TutorialManager.Instance?.IsTutorialInProgress() == true || CrateTutorial.Instance?.IsTutorialPlaying() == true;

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        mCloseBtn.Init(text: "", CloseNotification);
    }

    public override void ShowNotification(IPlayerHero hero)
    {
        base.ShowNotification(hero);
        mScreenBelow = UIManager.Instance.GetTopScreen();
        mIsLeaving = false;
        mPlace.MoveToBestPosition();
        Tween.StopAll(mParent);
        mParent.Rect!.Position = mParent.Rect.Position with { Y = HiddenPosition };
        mParent.Rect.SlideTo(x: null, kShownPosition, kSlideTime).With(Ease.OutBack).After(kSlideDelay).OnEnd(NotifyChange);
        Unschedule(CloseNotification);
        Schedule(CloseNotification, kShowTime);
    }

    /// <summary>Closes the banner when another screen is in front or a tutorial begins.</summary>
    protected override void OnFrame()
    {
        if (!mIsLeaving && (UIManager.Instance.GetTopScreen() != mScreenBelow || IsGuided)) CloseNotification();
    }

    protected override void Hide()
    {
        mIsLeaving = true;
        Unschedule(CloseNotification);
        Tween.StopAll(mParent);
        mParent.Rect!.SlideTo(x: null, HiddenPosition, kSlideTime).With(Ease.InQuad).OnEnd(() =>
        {
            NotifyChange();
            Node.Active = false;
        });
    }

    /// <summary>Reports that the banner has opened or closed. The value is true in both cases, and doesn't matter: at present, nothing listens.</summary>
    static void NotifyChange() => QZPopUpManager.Instance?.OnNotificationEnableDisable?.Invoke(true);
}
