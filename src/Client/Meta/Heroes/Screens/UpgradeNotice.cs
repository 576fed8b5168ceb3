using Quorrels.UI.Screens;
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

    /// <summary>The heroes who can rise now, and be paid for.</summary>
    public static List<IPlayerHero> ReadyHeroes()
    {
        var game = GameManager.GetInstance();
        return [.. (game.HeroManager?.CurrentHeroInventory?.GetSupportedHeros() ?? [])
            .Where(hero => game.ProgressionManager?.CanTakeStep(hero.BaseId) == true)];
    }

    /// <summary>The hero that the player wears if he is among them, else the one whom he has brought furthest: each time the same.</summary>
    public static IPlayerHero Pick(List<IPlayerHero> ready) =>
        ready.Find(hero => hero.BaseId == GameManager.GetInstance().CurrentHero?.BaseId) ?? ready.MaxBy(hero => hero.Starlevel)!;

    protected override void OnFirstFrame() => mUpgradeBtn.Init("", AudioClipHandler.ClickDefault, OpenHero);

    public virtual void ShowNotification(IPlayerHero hero)
    {
        mHero = hero;
        mMessage.Text = ScriptLocalization.Format("{0} IS READY TO UPGRADE", hero.Configuration.HeroName.ToUpperInvariant());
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
        HeroProgressionScreen.OpenNextStep(mHero!);
        CloseNotification();
    }
}
