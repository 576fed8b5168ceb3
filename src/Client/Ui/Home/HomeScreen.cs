using Client;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Quorrels.UI.Screens;

/// <summary>The stage with the player's hero, from which everything else opens.</summary>
public sealed class HomeScreen : PopUp
{
    const float kBeforeStart = 0.5f, kLooksEvery = 0.2f, kMostForTrophies = 4;

    /// <summary>Nobody has aimed at anything so soon after he has come; later his hand moves before it presses.</summary>
    const float kArrives = 0.8f, kRests = 0.8f, kSecondPress = 1.1f;

    const int kNameLength = 10;

    static readonly Id[] sOfAMatch = [ScreenId.TDMSquadRevealScreenId, ScreenId.SpectatorPopUpScreenId, ScreenId.OnboardingRumbleCompletedPopupId];
    static readonly Id[] sOfThePass = [ScreenId.MilestonePopupId, ScreenId.PumblePassScreenId];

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

    Vector2 mHandAt;
    double mCameAt, mMovedAt, mPressedElsewhere;

    public CrateSlotsView Crates => crateSlots;

    /// <summary>Something may still open by itself.</summary>
    public bool IsGreeting { get; private set; }

    /// <summary>How often something has opened over it.</summary>
    public int TimesCovered { get; private set; }

    /// <summary>He is not on his way to press something: what comes unasked swallows no click.</summary>
    public bool IsHandAtRest => Clock.AppNow < mCameAt + kArrives || Clock.AppNow > mMovedAt + kRests;

    public override bool WantsQuiet => IsGreeting || GameActionManager.PumblePassUIAction.HasMissionClaim?.Invoke() == true;

    /// <summary>So soon after a press on what has just closed the next one was meant for that, too; and a key for what is about to come.</summary>
    public bool IsSecondPress => Clock.AppNow < mPressedElsewhere + kSecondPress || (MainKey.IsPressed && HomeGreetings.ComesFirst);

    /// <summary>Also from something that had come unasked.</summary>
    public void OnComeBack() => mCameAt = Clock.AppNow;

    static GameManager Game => GameManager.GetInstance();
    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;
    static bool CanLoadTutorialScene => !Game.ProfileManager.IsFirstTimeTutorialShowed && !Game.CanCrateFTUEPlay(true);

    /// <summary>Home by way of the boot picture, which signs in whoever plays here now and sets everything up for him.</summary>
    public static void StartAnew() => QZUIManager.Instance.GoHome(new ScreenNavigationArgs(true, ScreenId.HomeScreenId)
    {
        data = new Data { [QZ_LoadingScreen.kTakesOver] = true },
        shouldLeaveGameLobby = true,
    });

    public override void OnPush(Data data)
    {
        PushFinished();
        if (!QZ_LoadingScreen.TakesOver(id, data)) InitializeScreen().Forget();
    }

    public override void OnRefresh(Data data) => QZ_LoadingScreen.TakesOver(id, data);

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
        m_currentHero.Init("", OnCurrentHeroTapped);
        m_hero.Init("", AudioClipHandler.ClickDefault, OnHeroBtnTapped);
        m_shop.Init("", AudioClipHandler.ClickDefault, OnShopBtnTapped);
        m_rank.Init("", AudioClipHandler.ClickDefault, OnRankBtnTapped);
        m_party.Init("", AudioClipHandler.ClickDefault, OnPartyBtnTapped);
        UpdateButtonName();
        mHeroesLock.Active = Game.IsFirstMatch();
        mRanksLock.Active = !Game.UnlockBattelPass();
        if (CanLoadTutorialScene) Schedule(ShowStartupFtue, 0);
        else OfferAndCrateCorutine().Forget();
        CheckForCreatorBtn();
        SetLeagueDefaultData();
        Game.acsMatchEventHandler.AskAtHome();
    }

    protected override void OnFrame()
    {
        if ((Pointer.Main.WentDown || MainKey.IsPressed) && UIManager.Instance.GetTopScreen() != this) mPressedElsewhere = Clock.AppNow;
        if (Pointer.Main.Position == mHandAt && !Pointer.Main.IsDown) return;
        (mHandAt, mMovedAt) = (Pointer.Main.Position, Clock.AppNow);
    }

    protected override void OnEnabled()
    {
        QZ_GameEventHandler.Instance().OnPlayerAvatarChanged += OnPlayerAvatarChanged;
        Texts.Changed += UpdateButtonName;
        m_play.Changed += CheckAndShowEventsBtn;
        GameActionManager.OfferScreenAction.RefreshOfferPack += RefreshOffer;
        GameActionManager.OfferScreenAction.CheckForNotification += CheckForNotification;
        Game.OnGameEndResponse += OnMatchEnded;
        Close(sOfAMatch);
        QZ_AndroidBackKeyManager.Withdraw();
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
        Fader.Behind(() => OfferShopScreen.Open(baseScreen: id.name));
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

    static void OpenHeroes() => Fader.Behind(() => StarScreenScript.Open(shouldHideCurrentScreen: true));

    async Task InitializeScreen()
    {
        // at once: a moment later the player may have opened them himself
        ClearActiveScreens();
        await WaitForAssets().For(this);
        m_play.UpdateInfo();
        mUserNameField.InitializeUserNameField(null, kNameLength);
        mUserNameField.SetPlayerAvatarIcon();
        await SetHeroSpine();
    }

    async Task OfferAndCrateCorutine()
    {
        try
        {
            int covered = TimesCovered;
            // what he has earned stands there before he can press anything
            if (!HomeGreetings.HasEarned) await Clock.Delay(kBeforeStart, Gone);
            if (Game.AreAssetsDownloaded() is { IsCompleted: false } assets)
            {
                await assets.For(this);
                // that was the loading picture
                covered = TimesCovered;
            }
            await crateSlots.Init().For(this);
            RefreshOffer();
            if (!HomeGreetings.HasEarned) await TrophiesHaveLanded();
            await HomeGreetings.Show(this, covered);
            await HomeGreetings.ShowPay(this);
            // one line after the other
            while (ToastMessageHandler.Instance?.IsBeingRead == true) await Clock.Delay(kLooksEvery, Gone);
            LastParty.TellWayBack();
        }
        finally
        {
            IsGreeting = false;
            // also when the player has gone on before all was told
            if (UIManager.Instance.IsAlive()) CheckForNotification();
        }
    }

    /// <summary>He has left it before its end, or lost his line to it.</summary>
    void OnMatchEnded(GameEndResponse told)
    {
        if (!told.IsSuccess) return;
        Game.BattlePassManager.FetchCurrentBattlePass(false).Forget();
        if (!IsGreeting) HomeGreetings.ShowPay(this).Forget();
    }

    /// <summary>Nothing lies over them while they fly.</summary>
    public async Task TrophiesHaveLanded()
    {
        for (float waited = 0; waited < kMostForTrophies && mUserNameField.IsCollecting; waited += kLooksEvery) await Clock.Delay(kLooksEvery, Gone);
    }

    /// <summary>What friends have asked meanwhile.</summary>
    static void CheckForNotification() => InAppNotificationHandler.Instance.CheckForQuequedNotifications(InAppNotificationUIType.eNone);

    void RefreshOffer() => m_offer.RefreshOffer().Forget();

    /// <summary>The loading picture comes only if there is something to wait for; taking it away would else end somebody else's.</summary>
    static async Task WaitForAssets()
    {
        var assets = Game.AreAssetsDownloaded();
        if (assets.IsCompleted) return;
        UIManager.Instance.PushLoadingScreen(false, GameMap.NONE, LoadingType.AssetLoading);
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
        GameManager.SetHeroUnlocked(hero.BaseId);
    }

    void ShowStartupFtue()
    {
        Game.ProfileManager.IsFirstTimeTutorialShowed = true;
        if (Game.configData?.IsTutorialEnabled() == true && Settings.NewUserFTUE) Game.QuorrelTutorialScene(false, false);
    }

    /// <summary>The play panel has fetched the events: a second request at the same time would keep one of the two waiting.</summary>
    void CheckAndShowEventsBtn() => SetEventBtnState(m_play.Events);

    /// <summary>The first event that wants to be here gets the button.</summary>
    void SetEventBtnState(IEnumerable<GameEventEntryDetail> events)
    {
        var shown = events.FirstOrDefault(entry => entry.eventCustomData is { ShowEvent: true, showEventOnHomeScreen: true });
        m_eventButton.Node.Get<HangingSign>()!.Show(shown != null);
        if (shown is { eventEntry: { } detail }) m_eventButton.Init(detail.Title, shown.eventCustomData!.ButtonImage, !shown.IsEventActive, detail.Id, shown);
    }

    void CheckForCreatorBtn()
    {
        if (m_CreatorBtn != null) m_CreatorBtn.Active = Settings.ShowCreatorTab;
    }

    static void SetLeagueDefaultData()
    {
        var (player, stats) = (Game.ProfileManager, ProfileStats.Mine);
        if (player.CurrentLeague < 0) player.CurrentLeague = stats.GetTrophyLeague();
        if (player.CurrentDivision < 0) player.CurrentDivision = stats.GetTrophyLeagueDivision();
    }

    static void ClearActiveScreens() => Close(sOfThePass);

    static void Close(Id[] screens)
    {
        foreach (var screen in screens)
            if (UIManager.Instance.IsOpen(screen)) UIManager.Instance.CloseScreenById(screen.name);
    }

    static void Toast(string message) => ToastMessageHandler.Instance?.ShowToastmessage(message);
}
