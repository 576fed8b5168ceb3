/*
 * Fills the page of one hero and keeps it in step with the player's progress. OnPush and OnRefresh
 * both lead to InitializeUI, which picks the hero, has LoadStarData fill in texts, buttons and
 * numbers, and then shows the figure and slides in the panels. Later changes replace m_starInfo
 * with the hero's current level and run LoadStarData again, but rebuild the figure only where the
 * look may differ. The button handlers work on the shared state m_starInfo, heroAvatar, isUnlocked
 * and isPrimary, so these must be set before anything is drawn from them.
 */
using Client;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Quorrels.UI.Screens;

/// <summary>Page of a hero: description, stats and skins, and buttons to equip, upgrade, unlock or try out the hero.</summary>
public sealed class StarInfoScreenScript : PopUp
{
    /// <summary>
    /// Times are in seconds. kPanelTime also sets the pace of the level pop after an upgrade, which
    /// takes twice as long: 0.5 s.
    /// </summary>
    const float kPanelTime = 0.25f, kPanelDistance = 480, kLevelPopScale = 1.3f, kClosedCurtainScale = 1.75f, kCurtainTime = 0.4f, kOfferDelay = 6;

    [Field] HeroShowcase mShowcase = null!;
    [Field] HeroNumbers mNumbers = null!;
    [Field] HeroTokens mTokens = null!;
    [Field] PlayerLevelWidget mStars = null!;
    [Field] Label m_classTxt = null!;
    [Field] Image m_classIcon = null!;
    [Field] Label m_desc = null!;
    [Field] CustomButtonView m_back = null!;
    [Field] Button m_equipBtn = null!;
    [Field] CustomButtonView m_equip = null!;
    [Field] CustomButtonView m_skinBtn = null!;
    [Field] List<Image> mNextSkins = [];
    [Field] CustomButtonView m_tryHero = null!;
    [Field] Node m_tryHeroParent = null!;
    [Field] Image mTarget = null!;
    [Field] CustomButtonView m_touch = null!;
    [Field] List<CustomButtonView> m_infoBtns = [];
    [Field] Node m_leftPanel = null!;
    [Field] Node m_rightPanel = null!;
    [Field] List<Node> mCurtains = [];

    /// <summary>Seconds until the page shows a purchase or an upgrade.</summary>
    [Field] float waitTime = 0.2f;

    /// <summary>
    /// Stands for the hero at one particular level, so it is replaced after an upgrade rather than
    /// changed. Unset until InitializeUI has found a hero.
    /// </summary>
    IPlayerHero m_starInfo = null!;
    /// <summary>
    /// The look that the figure wears on this page. SetSkin changes it in place, and may be null,
    /// in which case ShowFigure leaves the showcase alone.
    /// </summary>
    IHeroAvatar? heroAvatar;
    List<HeroSkinData> heroSkins = [];
    /// <summary>
    /// isUnlocked is a copy that only LoadStarData renews, which lets UpdateStar notice a change by
    /// comparing old and new. isPrimary survives a refresh, so the chosen weapon stays selected
    /// when another hero is shown.
    /// </summary>
    bool isPrimary = true, isUnlocked;

    static GameManager Game => GameManager.GetInstance();
    static IHeroInventory Inventory => Game.HeroManager!.CurrentHeroInventory!;
    static bool IsInMenu => Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName;

    /// <summary>
    /// A null hero opens the page of the player's current one. The key "star" must match the one
    /// that InitializeUI reads.
    /// </summary>
    public static Task Open(IPlayerHero? hero, bool shouldHideCurrentScreen = false) =>
        UIManager.Instance.Show(ScreenId.StarInfoScreenId, new() { ["star"] = hero }, shouldHideCurrentScreen);

    /// <summary>Arguments that lead to the home screen and open the hero's page there.</summary>
    public static ScreenNavigationArgs AtHome(IPlayerHero hero) => new(showLoadingAnim: true, ScreenId.StarInfoScreenId) { data = new() { ["star"] = hero } };

    public override void OnPush(Data data)
    {
        PushFinished();
        InitializeUI(data);
    }

    public override void OnPop() => PopFinished();

    public override void OnFocus() => UIManager.Instance.SetBaseScreen("Heros_Screen");

    public override void OnRefresh(Data data) => InitializeUI(data);

    /// <summary>
    /// The handlers read m_starInfo when they are tapped, so they needn't be set again when the
    /// page changes to another hero. The equip button starts without text because
    /// SetEquipButtonState writes it.
    /// </summary>
    public override void OnSetup()
    {
        m_back.Init(text: "", AudioClipHandler.ClickBack, Close);
        m_equip.Init(text: "", AudioClipHandler.ClickEquip, OnEquipTapped);
        m_skinBtn.Init(text: "", AudioClipHandler.ClickDefault, OnSkinBtnTapped);
        m_tryHero.Init(QZ_UI_Screen_Strings.TRY_HERO, AudioClipHandler.ClickDefault, OnTryHeroTapped);
        m_touch.Init(text: "", mShowcase.React);
        foreach (var info in m_infoBtns) info.Init(text: "", AudioClipHandler.ClickDefault, OnInfoBtnTapped);
        mNumbers.SetCallbacks(SwitchWeapon);
        mTokens.SetCallbacks(OnUpgradeTapped, OnUnlockBtnTapped, OnLockBtnTapped, OnBattlePassBtnTapped);
    }

    /// <summary>
    /// A change of texts redraws the page at once, while UpdateStar of GameActionManager goes
    /// through the delay in UpdateStarInfo. Each handler added here has to be removed in
    /// OnDisabled, or it would run for a disabled page and run twice once that is enabled again.
    /// </summary>
    protected override void OnEnabled()
    {
        GameActionManager.StarInfoScreen.UpdateStar += UpdateStarInfo;
        Texts.Changed += UpdateStar;
    }

    protected override void OnDisabled()
    {
        GameActionManager.StarInfoScreen.UpdateStar -= UpdateStarInfo;
        Texts.Changed -= UpdateStar;
    }

    public void UpdateStarInfo() => Schedule(UpdateStar, waitTime);

    void InitializeUI(Data data)
    {
        // A missing "star" and one that is null are treated alike: both fall back to the current
        // hero.
        var asked = data.TryGet("star", out IPlayerHero? star) ? star : null;
        string? baseId = (asked ?? Inventory.GetCurrentHero())?.BaseId;
        // Only the id of the given hero counts, since the object itself may be out of date. If the
        // caller passes the hero at level 3 and the progression manager has level 4, the page
        // shows level 4. Without a result there is nothing to show, so the page closes.
        if (baseId is null || Game.ProgressionManager!.GetCurrentUpgradeLevel(baseId) is not { } hero)
        {
            UIManager.Instance.CloseScreenById(id.name);
            return;
        }
        m_starInfo = hero;
        heroAvatar = hero.HeroAvatar;
        heroSkins = Game.SkinManager!.Configuration.GetSupportedSkins(baseId);
        // Has to come before the calls below: ShowFigure and the check for offers need isUnlocked,
        // and the latter also reads the token state that mTokens.Show sets.
        LoadStarData();
        ShowFigure();
        ShowInfoPanels();
        CheckForCrateOrOfferPopup(showOfferPopup: data.TryGet("offerPopup", out bool isOffered) && isOffered);
    }

    void CheckForCrateOrOfferPopup(bool showOfferPopup)
    {
        // A refresh may have brought another hero, for whom the countdown of the previous one must
        // not go on.
        Unschedule(OfferCrate);
        if (showOfferPopup || !isUnlocked)
        {
            FetchOffer(showOfferPopup).Forget();
            return;
        }
        // A null nextLevelToUpgrade means that there is no level to collect tokens for, so no
        // crate is offered then.
        bool lacksTokens = mTokens is { nextLevelToUpgrade: not null, isSufficentToken: false };
        // Contrary to its name, the setting HeroCardPercentage only turns this offer on or off.
        bool isOfferOn = GameSettingsManager.ConfigDetails.HeroCardPercentage >= 1;
        if (lacksTokens && isOfferOn) Schedule(OfferCrate, kOfferDelay);
    }

    /// <summary>Offers a crate with the missing tokens. Called after a delay, so that the player can read about the hero first.</summary>
    void OfferCrate()
    {
        // Checked before TakeOffer, because that call uses up the offer of the day, which would be
        // wasted while another screen covers this one.
        bool isInFront = !UIManager.Instance.IsBusy && UIManager.Instance.GetTopScreen() == this;
        if (isInFront && TakeOffer()) MissingTokens.CheckForCratePopup(m_starInfo);
    }

    /// <summary>Fetches the offer for this hero if it isn't known yet, and updates the page: a locked hero who is on offer gets a button to buy them.</summary>
    /// <param name="show">Whether to open the offer, too.</param>
    async Task FetchOffer(bool show)
    {
        // m_starInfo is read again after the wait, so the lines below work on the hero that the
        // page shows by then.
        if (Game.GameOfferManager is { } offers && !offers.HasHeroOffer(m_starInfo.Configuration)) await offers.RefreshOffers().For(this);
        LoadStarData();
        if (show) ShowHeroOffer();
    }

    /// <summary>Called after an upgrade. Shows an offer if <see cref="TakeOffer"/> allows it.</summary>
    void CheckForHeroOfferPopup()
    {
        if (TakeOffer()) ShowHeroOffer();
    }

    /// <summary>Opens an offer for this hero. If there is none, opens one for another hero, or for a crate.</summary>
    void ShowHeroOffer() => OfferPopupManager.Instance.ShowTryOrUpgradeHeroOffer(m_starInfo.BaseId, isTry: true);

    /// <summary>Whether the screen may offer something for sale by itself. If so, this uses up the one offer of the day.</summary>
    static bool TakeOffer() => !HeroTutorial.IsDue && OfferPopupManager.TakeHeroOffer();

    void UpdateStar()
    {
        // An update that is still scheduled isn't needed any more.
        Unschedule(UpdateStar);
        if (Game.ProgressionManager!.GetCurrentUpgradeLevel(m_starInfo.BaseId) is not { } hero) return;
        // The old state must be saved before the fields are overwritten. Comparing it afterwards
        // avoids rebuilding the figure when, for example, only the number of tokens or the
        // language has changed.
        bool wasUnlocked = isUnlocked;
        string? worn = heroAvatar?.SkinId;
        m_starInfo = hero;
        heroAvatar = hero.HeroAvatar;
        LoadStarData();
        if (isUnlocked != wasUnlocked || heroAvatar?.SkinId != worn) ShowFigure();
    }

    /// <summary>
    /// Redraws everything but the figure, which callers refresh themselves with ShowFigure. The
    /// order matters: isUnlocked is set first because the equip button and the tokens depend on it,
    /// and mTokens.Show precedes ShowUpgradeValue, which reads its result.
    /// </summary>
    void LoadStarData()
    {
        var config = m_starInfo.Configuration;
        isUnlocked = Inventory.IsHeroUnlocked(config);
        m_classTxt.Text = ScriptLocalization.Get(config.HeroClass.ToString()).ToUpperInvariant();
        m_classIcon.Sprite = IconManager.Instance.GetHeroTypeFlatIcon((int)config.HeroClass);
        m_desc.Text = ScriptLocalization.Get(config.Description);
        mStars.SetStarInfo(config.Level);
        m_tryHeroParent.Active = GameSettingsManager.ConfigDetails.TryHero && IsInMenu;
        mTarget.Sprite = IconManager.Instance.GetIconSprite("bullet_" + config.HeroName.ToLowerInvariant());
        ShowSkins();
        SetEquipButtonState();
        mNumbers.SetWeaponInfo(m_starInfo, isPrimary);
        mTokens.Show(m_starInfo, isUnlocked);
        ShowUpgradeValue();
        if (HeroTutorial.IsDue && Inventory.IsHeroEquipped(m_starInfo.BaseId)) ContinueTutorial();
    }

    /// <summary>Continues the tutorial on this screen. Hints that the player already knows are skipped.</summary>
    static void ContinueTutorial()
    {
        bool knowsHints = HeroTutorial.ReachedStep > CrateTutorialSteps.HeroClick;
        bool isAtHints = HeroTutorial.Step is > CrateTutorialSteps.HeroClick and < CrateTutorialSteps.HeroUpgradeButtonClick;
        if (knowsHints && isAtHints) HeroTutorial.Step = CrateTutorialSteps.HeroUpgradeButtonClick;
        HeroTutorial.ContinueFrom(CrateTutorialSteps.HeroCardsHint_1);
    }

    /// <summary>
    /// The gain of the next level is passed on only if the tokens suffice for it; otherwise null is
    /// passed.
    /// </summary>
    void ShowUpgradeValue() => mNumbers.ShowUpgradeValue(m_starInfo, mTokens.isSufficentToken ? mTokens.nextLevelToUpgrade : null);

    /// <summary>Shows some other skins of the hero on the button that opens the list of skins.</summary>
    void ShowSkins()
    {
        // With five skins, one of them the default and another one worn, three are left. Two
        // images would then show the first two of these, while four images would leave the last
        // one hidden.
        var others = heroSkins.FindAll(skin => !skin.IsDefault && skin.Id != heroAvatar?.SkinId);
        m_skinBtn.Node.Active = heroSkins.Count > 0;
        for (int i = 0; i < mNextSkins.Count; i++)
        {
            mNextSkins[i].Node.Active = i < others.Count;
            if (i < others.Count) mNextSkins[i].Sprite = IconManager.Instance.GetIconSprite(others[i].Image + "_full");
        }
    }

    void SetEquipButtonState()
    {
        // A locked hero counts as not worn, whatever the inventory says, and gets the "LOCKED"
        // button. An unlocked hero who isn't equipped gets the "cream" button with "EQUIP".
        bool isWorn = isUnlocked && Inventory.IsHeroEquipped(m_starInfo.BaseId);
        var (style, term, textColor) = (isUnlocked, isWorn) switch
        {
            (false, _) => ("off", "LOCKED", "#FFFFFF"),
            (true, true) => ("menu", "EQUIPPED", "#FFFFFF"),
            (true, false) => ("cream", "EQUIP", "#1B1430"),
        };
        m_equipBtn.Style = style;
        m_equip.SetBtnText(ScriptLocalization.Get(term));
        m_equip.SetBtnTextColor(textColor);
    }

    void ShowFigure()
    {
        if (heroAvatar is { } look) mShowcase.SetPlayerSkin(m_starInfo, look, isPrimary, isLocked: !isUnlocked).Forget();
    }

    /// <summary>
    /// Called only from InitializeUI, so that updates of the hero on show don't replay the
    /// entrance.
    /// </summary>
    void ShowInfoPanels()
    {
        // Opens the curtain in front of the hero.
        foreach (var curtain in mCurtains)
        {
            Tween.StopAll(curtain);
            curtain.Scale = new(kClosedCurtainScale, 1);
            curtain.ScaleTo(1, 1, kCurtainTime).With(Ease.OutCubic);
        }
        SlideIn(m_leftPanel, -kPanelDistance);
        SlideIn(m_rightPanel, kPanelDistance);

        // Starts 480 units to the side, negative for the left panel and positive for the right
        // one, and ends at 0. Older tweens are stopped first, since a refresh during the entrance
        // would otherwise leave two of them moving the same panel.
        static void SlideIn(Node panel, float from)
        {
            var rect = panel.Rect!;
            Tween.StopAll(panel);
            rect.Position = rect.Position with { X = from };
            rect.SlideTo(x: 0, y: null, kPanelTime).With(Ease.Linear);
        }
    }

    /// <summary>
    /// SetWeaponInfo must precede ShowUpgradeValue, so that the gain is shown for the weapon now
    /// selected. The figure is redrawn because it depends on isPrimary as well.
    /// </summary>
    void SwitchWeapon()
    {
        isPrimary = !isPrimary;
        mNumbers.SetWeaponInfo(m_starInfo, isPrimary);
        mNumbers.Turn();
        ShowUpgradeValue();
        ShowFigure();
    }

    void OnEquipTapped()
    {
        if (!isUnlocked)
        {
            OnLockBtnTapped();
            return;
        }
        if (Inventory.IsHeroEquipped(m_starInfo.BaseId))
        {
            mShowcase.React();
            return;
        }
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        Inventory.EquipHero(m_starInfo.Configuration, isDone =>
        {
            // Comes before the checks, so that the loading screen goes away on failure too, and
            // even if this page is gone by now.
            UIManager.Instance.PopLoadingScreen();
            if (!isDone) ToastMessageHandler.Instance?.ShowToastmessage("Something went wrong. Please try again.");
            else if (this.IsAlive()) CloseHeroSelectionScreen();
        });
    }

    void OnSkinBtnTapped()
    {
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) SkinSelectorScreen.Open(m_starInfo, heroSkins, SetSkin, RefreshSkin);
    }

    /// <summary>
    /// Returns to the equipped skin after others were tried on, if the list of skins asks for it.
    /// </summary>
    void RefreshSkin(bool showEquipped)
    {
        if (showEquipped && this.IsAlive()) SetSkin(Game.SkinManager!.Inventory.GetEquippedSkin(m_starInfo.BaseId));
    }

    /// <param name="skin">Null for the hero's default look.</param>
    void SetSkin(HeroSkinData? skin)
    {
        // Choosing the skin already worn would only rebuild the same figure.
        if (heroAvatar?.SkinId == (skin?.Id ?? "")) return;
        heroAvatar?.SetSkin(skin);
        ShowSkins();
        ShowFigure();
    }

    void OnInfoBtnTapped() => HeroUpgradePopupScript.Open(m_starInfo, OnUpgradeCallback);

    /// <summary>Celebrates a new level while the stats count up.</summary>
    void OnUpgradeCallback()
    {
        if (!this.IsAlive() || Game.ProgressionManager!.GetCurrentUpgradeLevel(m_starInfo.BaseId) is not { } upgraded) return;
        // The old level is kept as the starting point for the counting stats, while m_starInfo
        // already has the new one for any button tapped meanwhile. LoadStarData is handed over as
        // a callback to bring the rest of the page up to date.
        var before = m_starInfo;
        m_starInfo = upgraded;
        mTokens.ShowBusy(true);
        mStars.SetStarInfo(upgraded.Configuration.Level);
        mStars.Node.Scale = new(kLevelPopScale);
        mStars.Node.ScaleTo(1, 1, kPanelTime * 2).With(Ease.OutBack);
        // The tokens stay busy until the celebration reports its end, and only then may an offer
        // appear, so it doesn't cover the celebration.
        mShowcase.Celebrate(() =>
        {
            mTokens.ShowBusy(false);
            CheckForHeroOfferPopup();
        });
        mNumbers.AnimateUpgradeState(before, upgraded, LoadStarData);
    }

    /// <summary>
    /// Gives the next screen no callback, unlike OnInfoBtnTapped, so OnUpgradeCallback isn't run
    /// from here.
    /// </summary>
    void OnUpgradeTapped()
    {
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) ShowUpgradeScreen();
    }

    void ShowUpgradeScreen() => HeroProgressionScreen.Open(m_starInfo);

    void OnUnlockBtnTapped()
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (Game.GameOfferManager?.GetHeroOfferPack(m_starInfo.Configuration) is { Exists: true } offer)
            OfferPopup.Open(offer, "Hero_Info_Screen", "Click", "Unlock_Button");
    }

    static void OnLockBtnTapped() => ToastMessageHandler.Instance?.ShowToastmessage("You need to unlock this Hero");

    void OnBattlePassBtnTapped()
    {
        // Logged before the connection is checked, so taps without internet are recorded as well.
        QZGameAnalyticsDataHandler.LogUIInteractionEvent("Click", "Heros_Screen", m_starInfo.Configuration.HeroName, "GetBattlePass");
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) PumblePassScreen.Open(onBack: OnPassClosed, hero: m_starInfo.BaseId).Forget();
    }

    void OnPassClosed()
    {
        // The pass may have unlocked the hero. UpdateStar then finds isUnlocked changed and
        // redraws the figure, too.
        if (this.IsAlive()) UpdateStar();
    }

    void OnTryHeroTapped() => HeroTrial.Start(m_starInfo);

    /// <summary>
    /// In the main menu, the row of cards has to be there once this page is gone, so it is opened
    /// if needed and reloaded otherwise. In other scenes the page just closes.
    /// </summary>
    void Close()
    {
        // If the list of skins is open, only that is closed.
        if (UIManager.Instance.GetScreen<SkinSelectorScreen>(ScreenId.SkinSelectorScreenId) is { } skinList)
        {
            skinList.Hide();
            return;
        }
        HeroScreens.NotifyChange();
        if (IsInMenu)
        {
            if (!UIManager.Instance.IsOpen(ScreenId.StarScreenId)) StarScreenScript.Open();
            else
            {
                // Reloads the row of cards below, which keeps its position.
                GameActionManager.FilterSearchAction.OnFilterChange?.Invoke();
                GameActionManager.StarScreen.SnapToPrevious?.Invoke();
            }
        }
        UIManager.Instance.CloseScreenById(id.name);
    }

    /// <summary>
    /// Used after equipping a hero. It leads home instead of back to the row of cards, and leaves
    /// the change of screens to the fader.
    /// </summary>
    void CloseHeroSelectionScreen()
    {
        HeroScreens.NotifyChange();
        Fader.ChangeBehind(HeroScreens.GoHome);
    }
}
