using VelMora;

namespace Client;

/// <summary>The notice of a hero who could grow, as a banner that comes down for a while.</summary>
public sealed class UpgradeNotificationPopup : UpgradeNotice
{
    const float mInitailPos = 0, mFinalPosition = 500, mClosePopUpDuration = 8, kSlideTime = 0.4f, kBeforeSlide = 1;

    [Field] CustomButtonView mCloseBtn = null!;
    [Field] Node mParent = null!;
    [Field] QuietPlace mPlace = null!;

    PopUp? mOver;
    bool mIsLeaving;

    /// <summary>Past the nearer edge of the screen, from where it lies.</summary>
    float OutOfSight
    {
        get
        {
            var place = mPlace.Rect.Box;
            return place.Y > Screen.Size.Y / 2 ? Math.Max(mFinalPosition, Screen.Size.Y - place.Y) : -place.Y - place.Height;
        }
    }

    /// <summary>Somebody else points at something.</summary>
    public static bool IsGuided => TutorialManager.Instance?.IsTutorialInProgress() == true || CrateTutorial.Instance?.IsTutorialPlaying() == true;

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        mCloseBtn.Init("", CloseNotification);
    }

    public override void ShowNotification(IPlayerHero hero)
    {
        base.ShowNotification(hero);
        (mOver, mIsLeaving) = (UIManager.Instance.GetTopScreen(), false);
        mPlace.Take();
        Tween.StopAll(mParent);
        mParent.Rect!.Position = mParent.Rect.Position with { Y = OutOfSight };
        mParent.Rect.SlideTo(null, mInitailPos, kSlideTime).With(Ease.OutBack).After(kBeforeSlide).OnEnd(TellChange);
        Unschedule(CloseNotification);
        Schedule(CloseNotification, mClosePopUpDuration);
    }

    /// <summary>It belongs to what the player looked at when it came, and makes room for a guided tour.</summary>
    protected override void OnFrame()
    {
        if (!mIsLeaving && (UIManager.Instance.GetTopScreen() != mOver || IsGuided)) CloseNotification();
    }

    protected override void Leave()
    {
        mIsLeaving = true;
        Unschedule(CloseNotification);
        Tween.StopAll(mParent);
        mParent.Rect!.SlideTo(null, OutOfSight, kSlideTime).With(Ease.InQuad).OnEnd(() =>
        {
            TellChange();
            Node.Active = false;
        });
    }

    static void TellChange() => QZPopUpManager.Instance?.OnNotificationEnableDisable?.Invoke(true);
}
