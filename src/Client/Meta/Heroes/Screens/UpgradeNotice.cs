using QZ_MiniTasks;

namespace Client;

/// <summary>Says who could grow now; its button leads to him.</summary>
public abstract class UpgradeNotice : Component
{
    [Field] Label mMessage = null!;
    [Field] Image mHeroImage = null!;
    [Field] CustomButtonView mUpgradeBtn = null!;
    [Field] Node mButtonHolder = null!;

    IPlayerHero? mHero;

    protected override void OnFirstFrame() => mUpgradeBtn.Init("", AudioClipHandler.ClickDefault, OpenHero);

    public virtual void ShowNotification(IPlayerHero hero)
    {
        mHero = hero;
        mMessage.Text = string.Format(ScriptLocalization.Get("{0} IS READY TO UPGRADE"), hero.Configuration.HeroName.ToUpperInvariant());
        mHeroImage.Sprite = IconManager.Instance.GetHeroIconSprite(hero.Configuration.HeroName, true);
        mButtonHolder.Active = Node.Active = true;
    }

    public void CloseNotification()
    {
        mButtonHolder.Active = false;
        Leave();
    }

    protected abstract void Leave();

    void OpenHero()
    {
        UIManager.Instance.QueuePush(ScreenId.StarInfoScreenId, new() { ["star"] = mHero });
        CloseNotification();
    }
}
