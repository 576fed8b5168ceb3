using Quorrels.UI.Screens;
using QZ_MiniTasks;

namespace Client;

/// <summary>Base class for a notice that a hero can be upgraded, with a button that leads to the upgrade.</summary>
public abstract class UpgradeNotice : Component
{
    [Field] Label mMessage = null!;
    [Field] Image mHeroImage = null!;
    [Field] CustomButtonView mUpgradeBtn = null!;
    [Field] Node mButtonHolder = null!;

    IPlayerHero? mHero;

    /// <summary>The heroes that are ready to upgrade, as explained at <see cref="IHeroProgression.CanTakeStep"/>.</summary>
    public static List<IPlayerHero> ReadyHeroes()
    {
        var game = GameManager.GetInstance();
        return [.. (game.HeroManager?.CurrentHeroInventory?.GetSupportedHeros() ?? [])
            .Where(hero => game.ProgressionManager?.CanTakeStep(hero.BaseId) == true)];
    }

    /// <summary>Selects the equipped hero if possible, otherwise the one with the highest level.</summary>
    public static IPlayerHero Pick(List<IPlayerHero> ready) =>
        ready.Find(hero => hero.BaseId == GameManager.GetInstance().CurrentHero?.BaseId) ?? ready.MaxBy(hero => hero.Starlevel)!;

    protected override void OnFirstFrame() => mUpgradeBtn.Init(text: "", AudioClipHandler.ClickDefault, OpenHero);

    public virtual void ShowNotification(IPlayerHero hero)
    {
        mHero = hero;
        mMessage.Text = ScriptLocalization.Format("{0} IS READY TO UPGRADE", hero.Configuration.HeroName.ToUpperInvariant());
        mHeroImage.Sprite = IconManager.Instance.GetHeroIconSprite(hero.Configuration.HeroName, isProfile: true);
        mButtonHolder.Active = Node.Active = true;
    }

    public void CloseNotification()
    {
        mButtonHolder.Active = false;
        Hide();
    }

    protected abstract void Hide();

    void OpenHero()
    {
        HeroProgressionScreen.OpenNextStep(mHero!);
        CloseNotification();
    }
}
