using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>A reward card with stacked copies behind it, and a button that leads to the hero's upgrade.</summary>
public sealed class RewardCardManagerScript : Component
{
    const float kPopTime = 0.25f;

    [Field] public RewardCardScript m_rewardCard = null!;
    [Field] List<StackCardScript> m_rewardStackList = [];
    [Field] CustomButtonView m_upgradeBtn = null!;

    IHeroConfig? m_hero;

    /// <summary>True if the card shows an outfit. It then has no upgrade button.</summary>
    bool isSkinOffer;

    /// <summary>The hero whose tokens or outfit the card shows; null for other rewards.</summary>
    public IHeroConfig? Hero => m_hero;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnCreated() => m_upgradeBtn.Init(text: "", AudioClipHandler.ClickDefault, Upgrade);

    /// <param name="data">Configuration of the hero, or the item id of any other reward.</param>
    /// <param name="skinId">Item id of the reward. If it is an outfit, the card shows that.</param>
    public void SetRewardInfo(object data, string skinId)
    {
        m_hero = data as IHeroConfig;
        // If the player owns the hero, the card shows the hero's current level.
        if (m_hero != null) m_hero = Game.ProgressionManager?.GetCurrentUpgradeLevel(m_hero.BaseId)?.Configuration ?? m_hero;
        isSkinOffer = m_hero != null && m_rewardCard.HeroSkin(skinId) != null;
        m_rewardCard.SetItemInfo(m_hero ?? data, skinId);
    }

    public void StackReward(int index, ItemRarity rarity) => m_rewardStackList.ElementAtOrDefault(index)?.SetItemInfo(rarity);
    public void SetQuantity(int quantity) => m_rewardCard.SetQuantity(quantity, showQuantity: true);

    /// <summary>Shows the progress towards the hero's next level, if there is one, and then calls the callback.</summary>
    public void UpgradeInfo(Action callback)
    {
        if (m_hero != null && Game.ProgressionManager?.GetNextUpgrade(m_hero.BaseId) is { } next) m_rewardCard.UpgradeInfo(next.Configuration, callback);
        else callback();
    }

    /// <summary>
    /// Shows or hides the upgrade button of a card with a <see cref="Hero"/>. Does nothing while the crate tutorial is due, or while a hero's upgrades or the
    /// pass are open.
    /// </summary>
    public void ShowUpgradeBtn(bool visible)
    {
        if (Game.CanCrateFTUEPlay(checkCrate: false) || UIManager.Instance.IsOpen(ScreenId.HeroProgressionScreenId)
            || UIManager.Instance.IsOpen(ScreenId.PumblePassScreenId))
            return;
        m_upgradeBtn.Node.Active = visible && !isSkinOffer;
        if (m_upgradeBtn.Node.Active) ShowNextStep(m_upgradeBtn.Node.Get<Button>()!);
        m_upgradeBtn.Node.Scale = Vector2.Zero;
        m_upgradeBtn.Node.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
    }

    /// <summary>Highlights the button if the hero's next step can be taken now. Otherwise the button shows the price of that step.</summary>
    void ShowNextStep(Button button)
    {
        var progression = Game.ProgressionManager!;
        bool isReady = progression.CanTakeStep(m_hero!.BaseId);
        button.Style = isReady ? "good" : "secondary";
        if (isReady || progression.GetNextStep(m_hero.BaseId) is not { } step) return;
        button.ShowPrice(step.GetCurrentPriceAsString(step.DefaultCurrencyType), OfferGoods.CoinOf(step.DefaultCurrencyType), "NEXT STEP");
    }

    public void Upgrade()
    {
        PopUp.Id[] screens = [ScreenId.CardOpeningScreenId, ScreenId.StarShopScreen, ScreenId.StarInfoScreenId];
        foreach (var screen in screens) UIManager.Instance.CloseScreen(screen, playAnimation: false);
        if (Game.HeroManager?.CurrentHeroInventory?.GetCurrentUpgradeLevel(m_hero!.BaseId) is { } hero) HeroProgressionScreen.OpenNextStep(hero);
    }
}
