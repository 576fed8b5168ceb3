using Client;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace Quorrels.UI.Screens;

/// <summary>The stage with the player's hero, from which everything else opens.</summary>
public sealed class HomeScreen : PopUp
{
    const float kBeforeStart = 0.5f;
    const float kRejoinDelay = 2;
    const int kNameLength = 14;

    [Field] PlayModeInfoScript m_play = null!;
    [Field] CustomButtonView m_currentHero = null!;
    [Field] CustomButtonView m_hero = null!;
    [Field] CustomButtonView m_shop = null!;
    [Field] CustomButtonView m_rank = null!;
    [Field] CustomButtonView m_party = null!;
    [Field] EventButton? m_eventButton;
    [Field] Node? m_CreatorBtn;
    [Field] Skeleton mPlayerAvatarSpine = null!;
    [Field] HomeHero mStage = null!;
    [Field] PlayerUserNameField mUserNameField = null!;

    public override void OnPush(Data data)
    {
        PushFinished();
        InitializeScreen().Forget();
    }

    public override void OnPop() => PopFinished();

    public override void OnFocus() => UIManager.Instance.SetBaseScreen(ScreenId.HomeScreenId.name);

    protected override void OnFirstFrame()
    {
        QZ_SoundManager.Instance.StopAllAudio();
        QZ_SoundManager.Instance.PlayBgClip();
        m_currentHero.Init("", OnCurrentHeroTapped);
        Wire(m_hero, OnHeroBtnTapped);
        Wire(m_shop, OnShopBtnTapped);
        Wire(m_rank, OnRankBtnTapped);
        Wire(m_party, OnPartyBtnTapped);
        UpdateButtonName();
        if (Game.CheckIfRejoinAvailable()) Schedule(TryRejoinGameWhenNoInternetConnecation, kRejoinDelay);
        if (CanLoadTutorialScene) Schedule(ShowStartupFtue, 0);
        CheckAndShowEventsBtn().Forget();
        if (m_CreatorBtn != null) m_CreatorBtn.Active = GameSettingsManager.ConfigDetails.ShowCreatorTab;
        SetLeagueDefaultData();
    }

    protected override void OnEnabled()
    {
        QZ_GameEventHandler.Instance().OnPlayerAvatarChanged += SetHeroSpine;
        Texts.Changed += UpdateButtonName;
    }

    protected override void OnDisabled()
    {
        QZ_GameEventHandler.Instance().OnPlayerAvatarChanged -= SetHeroSpine;
        Texts.Changed -= UpdateButtonName;
    }

    public void UpdateButtonName()
    {
        m_hero.SetBtnText(ScriptLocalization.Get("HEROES").ToUpperInvariant());
        m_shop.SetBtnText(ScriptLocalization.Get("SHOP").ToUpperInvariant());
        m_rank.SetBtnText(ScriptLocalization.Get("RANKS").ToUpperInvariant());
        m_party.SetBtnText(ScriptLocalization.Get("SQUAD UP").ToUpperInvariant());
    }

    public void OnCurrentHeroTapped()
    {
        mStage.React();
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) Open(ScreenId.StarScreenId, hideThis: true);
    }

    public void OnHeroBtnTapped()
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (Stats.GetTotalMatchesPlayed() < 1) Toast(ScriptLocalization.Get("Unlocks after playing one match!"));
        else Open(ScreenId.StarScreenId, hideThis: true);
    }

    public void OnShopBtnTapped()
    {
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) Open(ScreenId.StarShopScreen, ("bscrn", ScreenId.HomeScreenId.name));
    }

    public void OnRankBtnTapped()
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        var settings = GameSettingsManager.ConfigDetails;
        if (Stats.GetTotalMatchesPlayed() < settings.BattlePassFTUECount)
        {
            Toast(string.Format(ScriptLocalization.Get("Play {0} Matches to Unlock Leaderboard"), settings.BattlePassFTUECount));
            return;
        }
        Open(ScreenId.EventLeaderBoardScreenId,
            ("tournamentId", settings.GlobalLeaderBoardAllId), ("weeklyId", settings.GlobalLeaderBoardWeeklyId), ("bscrn", ScreenId.HomeScreenId.name));
    }

    public void OnPartyBtnTapped()
    {
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) UIManager.Instance.QueuePush(ScreenId.PartyPopupId);
    }

    static GameManager Game => GameManager.GetInstance();
    static ProfileStats Stats => new(VLSDKManager.CurrentPlayerGame);

    bool CanLoadTutorialScene => !Game.ProfileManager.IsFirstTimeTutorialShowed;

    // the captions follow the language, so only the action is given here
    static void Wire(CustomButtonView button, Action action) => button.Init("", () => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(
        button.Node, AudioClipHandler.ClickDefault, action, rippleImage: button.Ripple, rippleEffect: button.RippleFx));

    async Task InitializeScreen()
    {
        await Clock.Delay(kBeforeStart, Gone);
        SetHeroSpine();
        m_play.UpdateInfo();
        mUserNameField.InitializeUserNameField(null, kNameLength);
        mUserNameField.SetPlayerAvatarIcon();
        UIManager.Instance.CloseScreenById("MilestonePopup");
        UIManager.Instance.CloseScreenById("PumblePassScreen");
    }

    void SetHeroSpine() => ShowHero().Forget();

    async Task ShowHero()
    {
        if (Game.HeroManager?.CurrentHeroInventory?.GetCurrentHero() is not { HeroAvatar: { } avatar } hero) return;
        var skeleton = await AvatarManager.Instance.GetSkeletonAssetByKey(avatar.SkeletonId);
        if (skeleton == null || !mPlayerAvatarSpine.IsAlive()) return;
        mPlayerAvatarSpine.Skin = avatar.DefaultSkinName;
        mPlayerAvatarSpine.Data = skeleton;
        mStage.Show(hero);
    }

    void ShowStartupFtue()
    {
        Unschedule(ShowStartupFtue);
        Game.ProfileManager.IsFirstTimeTutorialShowed = true;
        if (Game.configData?.IsTutorialEnabled() == true && GameSettingsManager.ConfigDetails.NewUserFTUE) Game.QuorrelTutorialScene(false, false);
    }

    /// <summary>The first event that wants to be here gets the button.</summary>
    async Task CheckAndShowEventsBtn()
    {
        if (m_eventButton == null || GameEventManager.GetInstance() is not { } manager) return;
        var events = await manager.FetchGameEventsAndDetails(false);
        if (!m_eventButton.IsAlive() || events is not { Count: > 0 }) return;
        var shown = events.Find(entry => entry.eventCustomData is { ShowEvent: true, showEventOnHomeScreen: true });
        m_eventButton.Node.Active = shown != null;
        if (shown is { eventEntry: { } detail }) m_eventButton.Init(detail.Title, shown.eventCustomData!.ButtonImage, !shown.IsEventActive, detail.Id, shown);
    }

    void TryRejoinGameWhenNoInternetConnecation()
    {
        Unschedule(TryRejoinGameWhenNoInternetConnecation);
        if (!Game.CheckIfRejoinAvailable()) return;
        if (Device.Network == Network.None)
        {
            Schedule(TryRejoinGameWhenNoInternetConnecation, kRejoinDelay);
            return;
        }
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(REJOIN_GAME, onCloseBtnClicked: CancelRejoinGame, onClickOfPosBtn: RejoinGame, posBtnText: RECONNECT,
            onClickOfNegBtn: CancelRejoinGame, negBtnText: CANCEL, canCloseViaBackButton: false);
    }

    static void RejoinGame()
    {
        if (!Game.IsSFSRoomEnded() && Device.Network != Network.None) Game.CheckAndRejoinGame();
    }

    static void CancelRejoinGame()
    {
        Game.ClearSFSRoomCode();
        Game.ClearPowerUpSlotCounts();
    }

    static void SetLeagueDefaultData()
    {
        var player = Game.ProfileManager;
        if (player.CurrentLeague < 0) player.CurrentLeague = Stats.GetTrophyLeague();
        if (player.CurrentDivision < 0) player.CurrentDivision = Stats.GetTrophyLeagueDivision();
    }

    static void Toast(string message) => ToastMessageHandler.Instance?.ShowToastmessage(message);

    static void Open(Id screen, params (string Key, object Value)[] values) => Open(screen, false, values);

    static void Open(Id screen, bool hideThis, params (string Key, object Value)[] values)
    {
        void Go()
        {
            var data = new Data();
            foreach (var (key, value) in values) data.Add(key, value);
            UIManager.Instance.QueuePush(screen, data, shouldHideCurrentScreen: hideThis);
        }
        if (GameActionManager.ScreenFaderAction.FadeInOut is { } fade) fade(Go);
        else Go();
    }
}
