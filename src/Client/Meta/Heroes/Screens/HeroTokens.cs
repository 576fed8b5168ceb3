using QZ_MiniTasks;

namespace Client;

/// <summary>Shows the tokens collected for a hero's next level, and the button to upgrade or unlock the hero.</summary>
public sealed class HeroTokens : Component
{
    const int kMaxLevel = 10;

    [Field] Node m_progressGroup = null!;
    [Field] Slider m_progress = null!;
    [Field] Label m_progressTxt = null!;
    [Field] Image m_token = null!;
    [Field] Node m_fullUpgrade = null!;
    [Field] Button m_upgradeBg = null!;
    [Field] CustomButtonView m_upgradeBtn = null!;
    [Field] CustomButtonView m_unlockBtn = null!;
    [Field] AmountView mUnlockPrice = null!;
    [Field] CustomButtonView m_lockBtn = null!;
    [Field] CustomButtonView m_battlePassBtn = null!;
    [Field] Node m_upgradeLoader = null!;
    [Field] ShineEffectCreator m_upgradeShine = null!;

    int tokenCost, availableTokens;
    bool mIsBusy;

    static GameManager Game => GameManager.GetInstance();

    public IPlayerHero? nextLevelToUpgrade { get; private set; }
    public bool isSufficentToken { get; private set; }

    public void SetCallbacks(Action onUpgrade, Action onUnlock, Action onLocked, Action onPass)
    {
        m_upgradeBtn.Init(text: "", AudioClipHandler.ClickDefault, onUpgrade);
        m_unlockBtn.Init(text: "", AudioClipHandler.ClickEquip, onUnlock);
        m_lockBtn.Init(text: "", AudioClipHandler.ClickEquip, onLocked);
        m_battlePassBtn.Init(text: "", AudioClipHandler.ClickEquip, onPass);
    }

    public void Show(IPlayerHero hero, bool isUnlocked)
    {
        bool isLockedPassHero = !isUnlocked && GameSettingsManager.ConfigDetails.BattlepassExclusiveHero?.Contains(hero.BaseId) == true;
        SetNextUpgradeLevel(Game.ProgressionManager!, hero.BaseId);
        ShowProgress(hero, isUnlocked, isLockedPassHero);
        UpdateButtons(hero, isUnlocked, isLockedPassHero);
    }

    void ShowProgress(IPlayerHero hero, bool isUnlocked, bool isLockedPassHero)
    {
        var config = hero.Configuration;
        var progression = Game.ProgressionManager!;
        availableTokens = isUnlocked ? Game.HeroManager!.CurrentHeroInventory!.GetAvailableHeroTokens(config.UnlockToken) : 0;
        // The currency that is checked here is the hero's tokens. In UpdateButtons, CanTakeStep also checks the price of the next upgrade.
        isSufficentToken = isUnlocked && progression.CanUpgrade(hero.BaseId, checkCurrency: true);
        m_progressGroup.Active = nextLevelToUpgrade is not null && !isLockedPassHero;
        m_fullUpgrade.Active = nextLevelToUpgrade is null;
        int neededTokens = HeroLook.TokensFor(tokenCost, isUnlocked);
        HeroLook.ShowTokens(m_progress, m_progressTxt, availableTokens, neededTokens, isSufficentToken);
        m_token.Sprite = HeroLook.Token(config);
    }

    void UpdateButtons(IPlayerHero hero, bool isUnlocked, bool isLockedPassHero)
    {
        var config = hero.Configuration;
        var passes = Game.BattlePassManager;
        var offer = Game.GameOfferManager?.GetHeroOfferPack(config) ?? default;
        mUnlockPrice.ShowPrice(offer);
        var button = ButtonFor(isUnlocked, hasOffer: offer.Exists, isInCurrentPass: isLockedPassHero && passes.Current is not null);
        m_upgradeBtn.Node.Active = button == m_upgradeBtn && !mIsBusy;
        m_unlockBtn.Node.Active = button == m_unlockBtn;
        m_battlePassBtn.Node.Active = button == m_battlePassBtn;
        m_lockBtn.Node.Active = button == m_lockBtn;
        m_upgradeBtn.SetBtnText(ScriptLocalization.Get(config.Level == kMaxLevel ? "FULLY UPGRADED" : "UPGRADES"));
        m_unlockBtn.SetBtnText(ScriptLocalization.Get("UNLOCK NOW"));
        // A locked hero who is neither on sale nor in the current pass has this button, which looks like a disabled upgrade button.
        m_lockBtn.SetBtnText(ScriptLocalization.Get("UPGRADE"));
        m_battlePassBtn.SetBtnText(ScriptLocalization.Get(passes.IsGoldPassUser ? "CLAIM" : "TAZZLE PASS"));
        bool isReady = Game.ProgressionManager!.CanTakeStep(hero.BaseId);
        // The shine across the button is fainter while the next upgrade can't be bought.
        m_upgradeShine.EnableBlurr(!isReady);
        if (nextLevelToUpgrade is null) m_upgradeBg.Style = "menu";
        else m_upgradeBg.Style = isReady ? "good-ring" : "secondary";
    }

    /// <summary>The only one of the four buttons that is shown.</summary>
    CustomButtonView ButtonFor(bool isUnlocked, bool hasOffer, bool isInCurrentPass)
    {
        if (isUnlocked) return m_upgradeBtn;
        if (hasOffer) return m_unlockBtn;
        return isInCurrentPass ? m_battlePassBtn : m_lockBtn;
    }

    void SetNextUpgradeLevel(IHeroProgression progression, string baseId)
    {
        nextLevelToUpgrade = progression.GetNextUpgrade(baseId);
        tokenCost = nextLevelToUpgrade is null ? 0 : progression.GetTokenCost(nextLevelToUpgrade.Configuration);
    }

    /// <summary>Replaces the upgrade button with a loading indicator, while an upgrade is celebrated.</summary>
    public void ShowBusy(bool isBusy)
    {
        m_upgradeLoader.Active = mIsBusy = isBusy;
        m_upgradeBtn.Node.Active = !isBusy;
    }
}
