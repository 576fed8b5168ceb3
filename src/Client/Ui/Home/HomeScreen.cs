using Client;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Quorrels.UI.Screens;

/// <summary>The home screen: the player's hero on a stage, and the buttons that lead to everything else.</summary>
public sealed class HomeScreen : PopUp
{
    const float kGreetingDelay = 0.5f, kCheckInterval = 0.2f, kMaxTrophyWait = 4;

    /// <summary>Seconds after the return to the home screen in which the player can't have aimed at a button yet.</summary>
    const float kArrivalTime = 0.8f;

    /// <summary>Seconds without movement after which the pointer counts as resting.</summary>
    const float kRestTime = 0.8f;

    /// <summary>Seconds for which PLAY ignores presses after a press on another screen. They were probably meant for that screen.</summary>
    const float kSecondPressTime = 1.1f;

    const int kNameLength = 10;

    static readonly Id[] sMatchScreens = [ScreenId.TDMSquadRevealScreenId, ScreenId.SpectatorPopUpScreenId, ScreenId.OnboardingRumbleCompletedPopupId];
    static readonly Id[] sPassScreens = [ScreenId.MilestonePopupId, ScreenId.PumblePassScreenId];

    [Field] PlayModeInfoScript m_play = null!;
    [Field] CustomButtonView m_currentHero = null!;
    [Field] CustomButtonView m_hero = null!;
    [Field] CustomButtonView m_shop = null!;
    [Field] CustomButtonView m_rank = null!;
    [Field] CustomButtonView m_party = null!;
    [Field] EventButton m_eventButton = null!;
    [Field] HomeScreenOfferScript m_offer = null!;
    [Field] Node? m_CreatorBtn;
    [Field] Skeleton mPlayerAvatarSpine = null!;
    [Field] HomeHero mStage = null!;
    [Field] PlayerUserNameField mUserNameField = null!;
    [Field] CrateSlotsView crateSlots = null!;
    [Field] Node mHeroesLock = null!;
    [Field] Node mRanksLock = null!;

    Vector2 mPointerPosition;
    double mReturnedAt, mPointerMovedAt, mPressedElsewhereAt;

    public CrateSlotsView Crates => crateSlots;

    /// <summary>True while automatic popups may still open.</summary>
    public bool IsGreeting { get; private set; }

    /// <summary>How often another screen has covered this one.</summary>
    public int TimesCovered { get; private set; }

    /// <summary>True if the player isn't about to press anything. A popup that opens now doesn't catch a press that was meant for a button.</summary>
    public bool IsPointerAtRest => Clock.AppNow < mReturnedAt + kArrivalTime || Clock.AppNow > mPointerMovedAt + kRestTime;

    public override bool HoldsNotifications => IsGreeting || GameActionManager.PumblePassUIAction.HasMissionClaim?.Invoke() == true;

    /// <summary>True if a press was probably meant for a screen that has just closed or, if it is a key, for a reward that is about to be shown.</summary>
    public bool IsSecondPress
    {
        get
        {
            if (Clock.AppNow < mPressedElsewhereAt + kSecondPressTime) return true;
            return MainKey.IsPressed && HomeGreetings.HasPriority;
        }
    }

    /// <summary>Called when this screen opens, and when the player returns to it from an automatic popup.</summary>
    public void OnComeBack() => mReturnedAt = Clock.AppNow;

    static GameManager Game => GameManager.GetInstance();
    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;

    /// <summary>True if the tutorial match may begin now: it hasn't been started or skipped before, and the tutorial for crates isn't due yet.</summary>
    static bool CanLoadTutorialScene => !Game.ProfileManager.IsFirstTimeTutorialShowed && !Game.CanCrateFTUEPlay(checkCrate: true);

    /// <summary>Goes home through the loading screen, which signs in the current player and loads their data.</summary>
    public static void StartAnew() => QZUIManager.Instance.GoHome(new ScreenNavigationArgs(showLoadingAnim: true, ScreenId.HomeScreenId)
    {
        data = new Data { [QZ_LoadingScreen.kTakesOver] = true },
        shouldLeaveGameLobby = true,
    });

    public override void OnPush(Data data)
    {
        PushFinished();
        if (!QZ_LoadingScreen.TryTakeOver(id, data)) InitializeScreen().Forget();
    }

    public override void OnRefresh(Data data) => QZ_LoadingScreen.TryTakeOver(id, data);

    public override void OnPop() => PopFinished();

    public override void OnFocus()
    {
        UIManager.Instance.SetBaseScreen(ScreenId.HomeScreenId.name);
        WayBack.Remember(id);
        CheckForNotification();
    }

    public override void OnFocusLost() => TimesCovered++;

    protected override void OnCreated()
    {
        OnComeBack();
        IsGreeting = !CanLoadTutorialScene;
        Game.MultiTouchEnable(false);
        DeltaDNAManager.ForceUpload();
    }

    protected override void OnFirstFrame()
    {
        QZ_SoundManager.Instance.StopAllAudio();
        VoiceChatUIManager.Init();
        QZ_SoundManager.Instance.PlayBgClip();
        m_currentHero.Init(text: "", OnCurrentHeroTapped);
        m_hero.Init(text: "", AudioClipHandler.ClickDefault, OnHeroBtnTapped);
        m_shop.Init(text: "", AudioClipHandler.ClickDefault, OnShopBtnTapped);
        m_rank.Init(text: "", AudioClipHandler.ClickDefault, OnRankBtnTapped);
        m_party.Init(text: "", AudioClipHandler.ClickDefault, OnPartyBtnTapped);
        UpdateButtonName();
        mHeroesLock.Active = Game.IsFirstMatch();
        mRanksLock.Active = !Game.UnlockBattelPass();
        if (CanLoadTutorialScene) Schedule(ShowStartupFtue, after: 0);
        else OfferAndCrateCorutine().Forget();
        CheckForCreatorBtn();
        SetLeagueDefaultData();
        Game.acsMatchEventHandler.RequestMissedResult();
    }

    protected override void OnFrame()
    {
        bool isPressed = Pointer.Main.WentDown || MainKey.IsPressed;
        if (isPressed && UIManager.Instance.GetTopScreen() != this) mPressedElsewhereAt = Clock.AppNow;
        if (Pointer.Main.Position == mPointerPosition && !Pointer.Main.IsDown) return;
        mPointerPosition = Pointer.Main.Position;
        mPointerMovedAt = Clock.AppNow;
    }

    protected override void OnEnabled()
    {
        QZ_GameEventHandler.Instance().OnPlayerAvatarChanged += OnPlayerAvatarChanged;
        Texts.Changed += UpdateButtonName;
        m_play.Changed += CheckAndShowEventsBtn;
        GameActionManager.OfferScreenAction.RefreshOfferPack += RefreshOffer;
        GameActionManager.OfferScreenAction.CheckForNotification += CheckForNotification;
        Game.OnGameEndResponse += OnMatchEnded;
        Close(sMatchScreens);
        QZ_AndroidBackKeyManager.CloseQuitQuestion();
    }

    protected override void OnDisabled()
    {
        QZ_GameEventHandler.Instance().OnPlayerAvatarChanged -= OnPlayerAvatarChanged;
        Texts.Changed -= UpdateButtonName;
        m_play.Changed -= CheckAndShowEventsBtn;
        GameActionManager.OfferScreenAction.RefreshOfferPack -= RefreshOffer;
        GameActionManager.OfferScreenAction.CheckForNotification -= CheckForNotification;
        Game.OnGameEndResponse -= OnMatchEnded;
    }

    public void UpdateButtonName()
    {
        m_hero.SetBtnText(ScriptLocalization.Get("HEROES").ToUpperInvariant());
        m_shop.SetBtnText(QZ_UI_Screen_Strings.SHOP.ToUpperInvariant());
        m_rank.SetBtnText(ScriptLocalization.Get("RANKS").ToUpperInvariant());
        m_party.SetBtnText(ScriptLocalization.Get("SQUAD UP").ToUpperInvariant());
    }

    /// <summary>Opens the heroes. Unlike the HEROES button, the hero on the stage isn't locked before the first match.</summary>
    public void OnCurrentHeroTapped()
    {
        mStage.React();
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) OpenHeroes();
    }

    public void OnHeroBtnTapped()
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (Game.IsFirstMatch()) Toast(ScriptLocalization.Get("Unlocks after playing one match!"));
        else OpenHeroes();
    }

    public void OnShopBtnTapped()
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        QZGameAnalyticsDataHandler.LogUIInteractionEvent("Click", id.name, "Shop", "Home_Screen_UI");
        Fader.ChangeBehind(() => OfferShopScreen.Open(baseScreen: id.name));
    }

    public void OnRankBtnTapped()
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (!Game.UnlockBattelPass())
            Toast(ScriptLocalization.Format("Play {0} Matches to Unlock Leaderboard", Settings.BattlePassFTUECount));
        else
            QZ_UIScreens.LeaderBoardScreen.Open(ofSeason: false, id.name);
    }

    public void OnPartyBtnTapped()
    {
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) UIManager.Instance.QueuePush(ScreenId.PartyPopupId);
    }

    static void OpenHeroes() => Fader.ChangeBehind(() => StarScreenScript.Open(shouldHideCurrentScreen: true));

    async Task InitializeScreen()
    {
        // The screens of the season pass close at once, since the player may open them again a moment later.
        ClearActiveScreens();
        await WaitForAssets().For(this);
        m_play.UpdateInfo();
        mUserNameField.InitializeUserNameField(maxDisplayedCharacters: kNameLength);
        mUserNameField.SetPlayerAvatarIcon();
        await SetHeroSpine();
    }

    async Task OfferAndCrateCorutine()
    {
        try
        {
            // If the player opens something else, that covers this screen once more, and the automatic popups stop.
            int timesCovered = TimesCovered;
            // Earned rewards are shown at once, before the player can press anything.
            if (!HomeGreetings.HasEarned) await Clock.Delay(kGreetingDelay, Gone);
            if (Game.AreAssetsDownloaded() is { IsCompleted: false } assets)
            {
                await assets.For(this);
                // Until now only the loading screen has covered the home screen.
                timesCovered = TimesCovered;
            }
            await crateSlots.Init().For(this);
            RefreshOffer();
            if (!HomeGreetings.HasEarned) await TrophiesHaveLanded();
            await HomeGreetings.Show(this, timesCovered);
            await HomeGreetings.ShowLateRewards(this);
            // The hint would replace a message that is still shown.
            while (ToastMessageHandler.Instance?.IsShowingMessage == true) await Clock.Delay(kCheckInterval, Gone);
            LastParty.ShowReturnHint();
        }
        finally
        {
            IsGreeting = false;
            // Notifications are due even if the player has opened something else before all automatic popups were shown.
            if (UIManager.Instance.IsAlive()) CheckForNotification();
        }
    }

    /// <summary>Called when the rewards of a match arrive while the player is already at the home screen, for example after leaving early.</summary>
    void OnMatchEnded(GameEndResponse response)
    {
        if (!response.IsSuccess) return;
        Game.BattlePassManager.FetchCurrentBattlePass(fetchCached: false).Forget();
        if (!IsGreeting) HomeGreetings.ShowLateRewards(this).Forget();
    }

    /// <summary>Waits until the trophies have reached their counter, so that nothing covers them. Gives up after a few seconds.</summary>
    public async Task TrophiesHaveLanded()
    {
        for (float waited = 0; waited < kMaxTrophyWait && mUserNameField.IsCollecting; waited += kCheckInterval) await Clock.Delay(kCheckInterval, Gone);
    }

    /// <summary>Shows the next notification of any kind that was held back, for example an invitation.</summary>
    static void CheckForNotification() => InAppNotificationHandler.Instance.CheckForQuequedNotifications(InAppNotificationUIType.eNone);

    void RefreshOffer() => m_offer.RefreshOffer().Forget();

    /// <summary>Waits for the assets. Opens a loading screen only if needed, since closing it could also close one that something else has opened.</summary>
    static async Task WaitForAssets()
    {
        var assets = Game.AreAssetsDownloaded();
        if (assets.IsCompleted) return;
        UIManager.Instance.PushLoadingScreen(isScene: false, loadingType: LoadingType.AssetLoading);
        await assets;
        UIManager.Instance.PopLoadingScreen();
    }

    void OnPlayerAvatarChanged() => SetHeroSpine().Forget();

    async Task SetHeroSpine()
    {
        if (Game.CurrentHero is not { HeroAvatar: { } avatar } hero) return;
        var skeleton = await AvatarManager.Instance.GetSkeletonAssetByKey(avatar.SkeletonId);
        if (skeleton == null || !mPlayerAvatarSpine.IsAlive()) return;
        mPlayerAvatarSpine.Skin = avatar.DefaultSkinName;
        mPlayerAvatarSpine.Data = skeleton;
        mStage.Show(hero);
        // "Unlocked" means here that the player has seen the hero.
        GameManager.SetHeroUnlocked(hero.BaseId);
    }

    void ShowStartupFtue()
    {
        // Set even if the tutorial match is switched off, since the popups of this screen and the tutorial for crates wait for it.
        Game.ProfileManager.IsFirstTimeTutorialShowed = true;
        if (Game.configData?.IsTutorialEnabled() == true && Settings.NewUserFTUE) Game.QuorrelTutorialScene(isTryHero: false, isRumble: false);
    }

    /// <summary>Updates the event button with the events that <see cref="m_play"/> has fetched.</summary>
    void CheckAndShowEventsBtn() => SetEventBtnState(m_play.Events);

    /// <summary>Shows the button for the first event that is configured for the home screen, if there is one.</summary>
    void SetEventBtnState(IEnumerable<GameEventEntryDetail> events)
    {
        var shown = events.FirstOrDefault(entry => entry.eventCustomData is { ShowEvent: true, showEventOnHomeScreen: true });
        m_eventButton.Node.Get<HangingSign>()!.Show(shown != null);
        if (shown is not { eventEntry: { } detail }) return;
        m_eventButton.Init(detail.Title, shown.eventCustomData!.ButtonImage, isComingSoon: !shown.IsEventActive, detail.Id, shown);
    }

    void CheckForCreatorBtn()
    {
        if (m_CreatorBtn != null) m_CreatorBtn.Active = Settings.ShowCreatorTab;
    }

    static void SetLeagueDefaultData()
    {
        var player = Game.ProfileManager;
        var stats = ProfileStats.Mine;
        // Both are -1 until the home screen has opened for the first time.
        if (player.CurrentLeague < 0) player.CurrentLeague = stats.GetTrophyLeague();
        if (player.CurrentDivision < 0) player.CurrentDivision = stats.GetTrophyLeagueDivision();
    }

    static void ClearActiveScreens() => Close(sPassScreens);

    static void Close(Id[] screens)
    {
        foreach (var screen in screens)
            if (UIManager.Instance.IsOpen(screen)) UIManager.Instance.CloseScreenById(screen.name);
    }

    static void Toast(string message) => ToastMessageHandler.Instance?.ShowToastmessage(message);
}
