using QZ_MiniTasks;

namespace Client;

/// <summary>A banner that says who could grow now.</summary>
public sealed class UpgradeNotificationPopup : Component
{
    const float mInitailPos = 0, mFinalPosition = 500, mClosePopUpDuration = 8, kSlideTime = 0.4f, kBeforeSlide = 1;

    [Field] Label mMessage = null!;
    [Field] Image mHeroImage = null!;
    [Field] CustomButtonView mUpgradeBtn = null!;
    [Field] CustomButtonView mCloseBtn = null!;
    [Field] Node mParent = null!;

    IPlayerHero? mHero;

    protected override void OnFirstFrame()
    {
        mUpgradeBtn.Init("", AudioClipHandler.ClickDefault, OpenHero);
        mCloseBtn.Init("", CloseNotification);
    }

    public void ShowNotification(IPlayerHero hero)
    {
        mHero = hero;
        mMessage.Text = string.Format(ScriptLocalization.Get("{0} IS READY TO UPGRADE"), hero.Configuration.HeroName.ToUpperInvariant());
        mHeroImage.Sprite = IconManager.Instance.GetHeroIconSprite(hero.Configuration.HeroName, true);
        Node.Active = true;
        Tween.StopAll(mParent);
        mParent.Rect!.Position = mParent.Rect.Position with { Y = mFinalPosition };
        mParent.Rect.SlideTo(null, mInitailPos, kSlideTime).With(Ease.OutBack).After(kBeforeSlide);
        Unschedule(CloseNotification);
        Schedule(CloseNotification, mClosePopUpDuration);
    }

    public void CloseNotification()
    {
        Unschedule(CloseNotification);
        Tween.StopAll(mParent);
        mParent.Rect!.SlideTo(null, mFinalPosition, kSlideTime).With(Ease.InQuad).OnEnd(() => Node.Active = false);
    }

    void OpenHero()
    {
        var data = new PopUp.Data();
        data.Add("star", mHero);
        UIManager.Instance.QueuePush(ScreenId.StarInfoScreenId, data);
        CloseNotification();
    }
}
