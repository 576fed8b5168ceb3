using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;
using Quorrels.UI.Screens;
using Tarsel.Analytics;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Results of a match: the outcome, the rewards and all players, with buttons for another match and the way home.</summary>
public sealed class QZGameEndStatsScreen : PopUp
{
    const string kVictoryIdle = "idle_victory", kDefeatIdle = "coin_sulk";
    const int kMaxNameLength = 14;
    const float kRewardTimeout = 10, kCupTime = 1.1f, kCupMoveTime = 0.5f, kLargeCupScale = 2.2f, kMoveTime = 0.35f, kOfferDelay = 1, kHiddenOffset = 900;
    const float kFigureXBesideCards = -785, kFigureScaleBesideCards = 0.8f;
    const float kMissionTime = 4.5f, kCardTime = 6, kPassCheckInterval = 1, kMinWidthForPass = 1700;

    /// <summary>Seconds for which new buttons ignore presses. A double press on SKIP would otherwise start the next match.</summary>
    const float kIgnoreTime = 1.2f;

    [Field] Label mGameModeHeader = null!, mRoleText = null!, mPlayerName = null!, m_resultTexts = null!, mWhy = null!;
    [Field] Node mReason = null!;
    [Field] Image m_bannerImage = null!, m_cupImage = null!, mFadeMapBg = null!;
    [Field] List<Sprite> m_bannerSprite = [], m_cupSprite = [];
    [Field] Skeleton mPlayerSpine = null!;
    [Field] PetUIController mPlayerPetSpine = null!;
    [Field] Node mSpectator = null!, mMe = null!, mGlow = null!;
    [Field] Node m_rewardsHolder = null!;
    [Field] GameEndRewardsView m_gameEndRewardsView = null!;
    [Field] GameEndMissionHolder m_missionHolder = null!;
    [Field] Node m_playerContentHolder = null!;
    /// <summary>Image of a piggy bank beside the rewards. Hidden when the player cards appear, which need the space.</summary>
    [Field] Node mPig = null!;
    [Field] Template m_playerInfoHolderScrollFormat = null!;
    [Field] ClassicReplay m_replaySection = null!;
    [Field] ReplayOffer mActorReplay = null!;
    [Field] Node mButtonHolder = null!;
    [Field] PassProgressBar PumblePassHUD = null!;
    [Field] Button m_shareBtn = null!;
    [Field] Button mHomeBtn = null!;
    /// <summary>Replaces the replay offer once that has ended. Leads to the next match, or home if there is none.</summary>
    [Field] Button m_quitBtn = null!;
    [Field] Sprite mMansionBg = null!, mPrisonBg = null!, mYardBg = null!, mIslandBg = null!, mOtherBg = null!;

    bool mIsVictoryForPlayer, isShowPlayerInfo, isLeaving, mAreRewardsHidden;

    NextMatch? mNextMatch;
    IReadOnlyDictionary<string, int>? mPlayerScoreDict;
    IReadOnlyDictionary<string, string>? mPlayerSquadDict;
    Color? mSquadColor;

    static GameManager Game => GameManager.GetInstance();
    static bool IsWatching => Game.GameData.GetCurrentGamePlayer() is { IsSpectator: true };

    /// <summary>True once the season pass is open to the player.</summary>
    static bool IsPassUnlocked => Game.ShowMissionAutoClaim();

    /// <summary>The hero that the local player has just played, or else the one that others see.</summary>
    static IPlayerHero? MyHero => Game.GameData.State.MyPlayer().GetHeroData()?.GetPlayerHero() ?? Game.HeroSeenByOthers;

    bool IsReplayOpen => mActorReplay.IsOpen || m_replaySection.IsOpen;

    /// <summary>True if the player has chosen to go home or to another match.</summary>
    bool HasGone => isLeaving || mActorReplay.HasPressed || m_replaySection.HasPressed;

    bool DidMyPlayerWinInSQUIDGame => mIsVictoryForPlayer && !IsWatching && MatchTraits.Current.SharesWins;

    /// <summary>True until the cards of all players appear.</summary>
    public override bool HoldsNotifications => !isShowPlayerInfo;

    /// <param name="subHeader">Text below the name of the mode, such as the local player's role.</param>
    /// <param name="opened">Called when the screen has opened.</param>
    public static void Open(bool isVictory, string subHeader, Action? opened = null) =>
        Push(new() { ["impWin"] = isVictory, ["subhdr"] = subHeader }, opened);

    /// <param name="scores">Score of each player, by player id.</param>
    /// <param name="squads">Squad of each player, by player id.</param>
    /// <param name="color">Colour of the local player's squad.</param>
    public static void Open(bool isVictory, string subHeader, Dictionary<string, int> scores, Dictionary<string, string> squads, Color color, Action opened) =>
        Push(new() { ["impWin"] = isVictory, ["subhdr"] = subHeader, ["scr"] = scores, ["sqr"] = squads, ["clr"] = color }, opened);

    public override void OnSetup()
    {
        mHomeBtn.Tapped += OnHomeBtnTapped;
        m_quitBtn.Tapped += OnQuitBtnTapped;
        m_shareBtn.Tapped += OnShareBtnTap;
        m_replaySection.Ended = OnReplayOver;
        mActorReplay.Ended = OnReplayOver;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        mIsVictoryForPlayer = data.Get<bool>("impWin");
        if (data.TryGet("scr", out Dictionary<string, int>? scores)) mPlayerScoreDict = scores;
        if (data.TryGet("sqr", out Dictionary<string, string>? squads)) mPlayerSquadDict = squads;
        if (data.TryGet("clr", out Color color)) mSquadColor = color;
        InitializeGameStatsScreen(data.Get<string>("subhdr") ?? "");
    }

    protected override void OnEnabled()
    {
        QZ_GameEventHandler.Instance().ShowMissionHUD += ShowMissionHUD;
        QZ_GameEventHandler.Instance().OnPlayerAvatarChanged += OnPlayerAvatarChanged;
    }

    protected override void OnDisabled()
    {
        QZ_GameEventHandler.Instance().ShowMissionHUD -= ShowMissionHUD;
        QZ_GameEventHandler.Instance().OnPlayerAvatarChanged -= OnPlayerAvatarChanged;
    }

    /// <summary>Closes this screen, and also the popup that offers to double the gold.</summary>
    public override void OnPop()
    {
        UIManager.Instance.CloseScreenById(ScreenId.DoubleRewardPopUpId.name);
        PopFinished();
    }

    static void Push(Data data, Action? opened)
    {
        // The settings can be opened by a key while the winners are shown.
        bool closesSettings = UIManager.Instance.IsOpen(ScreenId.SettingScreen);
        ClassicScene.ClearForResults();
        UIManager.Instance.QueuePush(ScreenId.GameEndStatsScreenId, data, callback: screen =>
        {
            // The key press that was meant to close the settings would otherwise leave the room.
            if (closesSettings) SecondPress.Ignore(screen.Node, kIgnoreTime).Forget();
            opened?.Invoke();
        });
    }

    void InitializeGameStatsScreen(string subHdrText)
    {
        QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.GameStats);
        Game.ProfileManager.LastMatchWon = mIsVictoryForPlayer;
        mNextMatch = NextMatch.AfterCurrent;
        mGameModeHeader.Text = Game.GetMatchName(Game.Mode).ToUpperInvariant();
        mRoleText.Text = subHdrText.ToUpperInvariant();
        string name = Game.GameData.State.MyPlayer().Avatar()?.DisplayName ?? Game.GameData.GetCurrentGamePlayer()?.PlayerAvatar?.DisplayName ?? "";
        mPlayerName.Text = Label.Escape(QZ_UtilityClass.GetShortenedString(name, kMaxNameLength));
        mFadeMapBg.Sprite = Game.Map switch
        {
            GameMap.MANSION => mMansionBg,
            GameMap.PRISON => mPrisonBg,
            GameMap.SQUID_ROYALE => mYardBg,
            GameMap.SQUID_ISLAND => mIslandBg,
            _ => mOtherBg,
        };
        SetHeaderBannerAndCup();
        ResetUIElements();
        SetPlayerSkin().Forget();
        ShowPet();
        Run(StartScreenAnimation());
    }

    void SetHeaderBannerAndCup()
    {
        int look = mIsVictoryForPlayer ? 0 : 1;
        m_resultTexts.Text = mIsVictoryForPlayer ? VICTORY : DEFEAT;
        mWhy.Text = MatchFamilies.Current?.GameEnd?.Reason ?? "";
        mReason.Active = mWhy.Text.Length > 0;
        m_bannerImage.Sprite = m_bannerSprite[look];
        m_cupImage.Sprite = m_cupSprite[look];
    }

    /// <summary>Hides what appears later, and what spectators don't see.</summary>
    void ResetUIElements()
    {
        mSpectator.Active = IsWatching;
        mPlayerSpine.Node.Active = !IsWatching;
        mGlow.Active = mIsVictoryForPlayer && !IsWatching;
        m_cupImage.Node.Parent!.Active = !IsWatching;
        Node[] shownLater =
            [m_rewardsHolder, m_playerContentHolder, m_replaySection.Node, mActorReplay.Node, m_bannerImage.Node, m_shareBtn.Node, m_quitBtn.Node];
        foreach (var part in shownLater) part.Active = false;
    }

    /// <summary>Shows the player's hero, who cheers after a victory and sulks after a defeat.</summary>
    async Task SetPlayerSkin()
    {
        if (mIsVictoryForPlayer)
        {
            await AvatarManager.Instance.ShowHero(MyHero, mPlayerSpine, kVictoryIdle, loop: true);
            return;
        }
        await AvatarManager.Instance.ShowHero(MyHero, mPlayerSpine, "lose", loop: false);
        if (mPlayerSpine.IsAlive()) mPlayerSpine.Queue(track: 0, kDefeatIdle, loop: true);
    }

    void ShowPet() => mPlayerPetSpine.Show(IsWatching ? null : Game.PlayerPetManager?.GetCurrentEquippedPet());

    void OnPlayerAvatarChanged()
    {
        if (mSpectator.Active) return;
        string clip = mIsVictoryForPlayer ? kVictoryIdle : kDefeatIdle;
        AvatarManager.Instance.ShowHero(MyHero, mPlayerSpine, clip, loop: true).Forget();
        ShowPet();
    }

    IEnumerator StartScreenAnimation()
    {
        // Spectators have neither won nor lost.
        if (IsWatching) yield return Wait.Seconds(kCupTime);
        else
        {
            HoldBackRewards();
            yield return ShowTrophyAnimation();
            yield return ShowPlayerRewards();
        }
        showPlayerInfo();
        yield return Wait.Seconds(kOfferDelay);
        // eNone stands for both types of notifications.
        InAppNotificationHandler.Instance.CheckForQuequedNotifications(InAppNotificationUIType.eNone);
        if (IsWatching) yield break;
        bool mDidMyPlayerLevelUp = UnseenRewards.IsLevelUpDue;
        bool mayOffer = !mDidMyPlayerLevelUp && !Game.IsGameEvent() && Game.LastGameEndResponse is { IsSuccess: true };
        // The progress of the pass gives way to an offer that may follow. That offer has to wait while REPLAY is open, so the progress is shown meanwhile.
        if (!mayOffer || IsReplayOpen) ShowMissionHUD();
        // Gives the player time to read the cards first.
        yield return Wait.Seconds(kCardTime);
        yield return UntilInFront();
        if (HasGone) yield break;
        if (mDidMyPlayerLevelUp) yield return ShowLevelUp();
        if (!HasGone) TryShowOffer(mayOffer).Forget();
    }

    /// <summary>Shows finished missions or an offer for the season pass, or else another offer.</summary>
    async Task TryShowOffer(bool mayOffer)
    {
        bool hasShownPopup = await PumbleMissionPopup.ShowAfterMatch(this);
        if (hasShownPopup)
        {
            // No other offer follows, so the progress of the pass needn't be held back any longer.
            ShowMissionHUD();
            return;
        }
        if (mayOffer && !HasGone) AfterMatchOffer.Show(mIsVictoryForPlayer);
    }

    /// <summary>Shows the progress of the season pass, if the pass is available and the window has space for it.</summary>
    void ShowMissionHUD()
    {
        if (IsWatching || isLeaving || PumblePassHUD.Node.Active || !IsPassUnlocked) return;
        // In a narrow window, the progress of the pass would cover the button that adds friends.
        if (mButtonHolder.Children.Length > 0 && Screen.Size.X < kMinWidthForPass) return;
        if (Game.BattlePassManager.Current is not { HasEnded: false } pass) return;
        PumblePassHUD.SetPreLevelProgressBar(pass);
        PumblePassHUD.FillByMatch().Forget();
        Schedule(UpdatePassProgress, after: kPassCheckInterval, every: kPassCheckInterval);
    }

    /// <summary>Updates the progress of the pass: rewards may arrive late, and missions can be claimed on the pass screen meanwhile.</summary>
    void UpdatePassProgress()
    {
        if (UIManager.Instance.GetTopScreen() != this || Game.BattlePassManager.Current is not { } pass) return;
        PumblePassHUD.FillTo(pass.BattlePassStats.BattlePassPoints);
    }

    /// <summary>Waits until this screen is in front and no replay offer is open, since the offer could expire behind another screen.</summary>
    object UntilInFront() => Wait.Until(() => !IsReplayOpen && UIManager.Instance is { IsBusy: false } screens && screens.GetTopScreen() == this);

    /// <summary>Shows the cup of a winner in the middle of the screen, then moves it to its place beside the player. The result banner follows.</summary>
    IEnumerator ShowTrophyAnimation()
    {
        var cup = m_cupImage.Node;
        var place = cup.Position;
        if (mIsVictoryForPlayer)
        {
            cup.WorldPosition = Screen.Size / 2;
            cup.Scale = Vector2.Zero;
            cup.ScaleTo(kLargeCupScale, kLargeCupScale, 0.3f).With(Ease.OutBack);
            QZ_SoundManager.Instance.PlayAudioClip("Crown_Lands");
            yield return Wait.Seconds(kCupTime);
            cup.ScaleTo(1, 1, kCupMoveTime);
            yield return cup.MoveTo(place.X, place.Y, kCupMoveTime).With(Ease.InOutQuad);
        }
        m_bannerImage.Node.Active = true;
        m_bannerImage.Node.Scale = new(1.5f);
        if (mIsVictoryForPlayer) mPlayerPetSpine.Cheer();
        yield return m_bannerImage.Node.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
    }

    /// <summary>Leaves the new rewards out of the displayed totals until they are listed. Called again in case they have only now arrived.</summary>
    void HoldBackRewards()
    {
        if (mAreRewardsHidden || Game.LastGameEndResponse is not { IsSuccess: true }) return;
        mAreRewardsHidden = true;
        m_gameEndRewardsView.SetLevelItemInfo(Game.GetGameEndDisplayStats());
    }

    /// <summary>Lists the rewards and then, unless the player skips them, the missions. Shows a message if the rewards can't be fetched in time.</summary>
    IEnumerator ShowPlayerRewards()
    {
        double until = Clock.AppNow + kRewardTimeout;
        yield return Wait.Until(() => Game.LastGameEndResponse != null || Clock.AppNow >= until);
        if (Game.LastGameEndResponse is not { IsSuccess: true })
        {
            QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get("REWARDS_NOT_FETCHED"));
            Run(ShowLateRewards());
            yield break;
        }
        var stats = Game.GetGameEndDisplayStats();
        m_rewardsHolder.Active = true;
        HoldBackRewards();
        yield return m_gameEndRewardsView.ShowGameEndRewardView(stats, mIsVictoryForPlayer);
        yield return m_rewardsHolder.Rect!.SlideTo(x: null, -kHiddenOffset, kMoveTime).With(Ease.InBack);
        m_rewardsHolder.Active = false;
        if (!m_gameEndRewardsView.mIsSkipped) yield return ShowMissions();
    }

    /// <summary>Shows rewards that arrive late. By then the screen no longer lists rewards, so the gold flies from the player's figure.</summary>
    IEnumerator ShowLateRewards()
    {
        yield return Wait.Until(() => Game.LastGameEndResponse is { IsSuccess: true });
        HoldBackRewards();
        yield return m_gameEndRewardsView.ShowWithoutReceipt(Game.GetGameEndDisplayStats(), mPlayerSpine.Node.WorldPosition);
    }

    /// <summary>Shows the new level and its rewards, and waits for the player to return. Players who leave earlier see them on the home screen.</summary>
    IEnumerator ShowLevelUp() => UnseenRewards.ShowLevelUp(() => UIManager.Instance.GetTopScreen() == this);

    /// <summary>Shows the progress of missions in this match.</summary>
    IEnumerator ShowMissions()
    {
        if (!MatchTraits.Current.ShowsMissions || !GameSettingsManager.ConfigDetails.ShowMissionProgression) yield break;
        if (isLeaving || !IsPassUnlocked || Game.BattlePassManager.Current is not { HasEnded: false }) yield break;
        var missions = GameEndMissionHolder.Pick(Game.BattlePassManager.Missions, Game.UpdateMissionList, Game.BattlePassManager.IsGoldPassUser);
        if (missions.Count == 0) yield break;
        m_missionHolder.SetMissionHolder(missions);
        var board = m_missionHolder.Rect;
        float shownY = board.Position.Y;
        board.Position = board.Position with { Y = shownY + kHiddenOffset };
        yield return board.SlideTo(x: null, shownY, kMoveTime).With(Ease.OutBack);
        yield return Wait.Seconds(kMissionTime);
        yield return board.SlideTo(x: null, shownY + kHiddenOffset, kMoveTime).With(Ease.InBack);
        m_missionHolder.Node.Active = false;
    }

    /// <summary>Moves the player's figure aside, and shows the cards of all players and the replay offer.</summary>
    public void showPlayerInfo()
    {
        if (isShowPlayerInfo) return;
        isShowPlayerInfo = true;
        mMe.Rect!.SlideTo(kFigureXBesideCards, y: null, kMoveTime);
        mMe.ScaleTo(kFigureScaleBesideCards, kFigureScaleBesideCards, kMoveTime);
        m_cupImage.Node.Parent!.ScaleTo(0, 0, kMoveTime);
        ShowPlayerCards();
        ShowActionButtonOnGameEnd();
    }

    void ShowPlayerCards()
    {
        var players = (Game.GameData.MatchPlayers() ?? []).OrderByDescending(player => player.IsMe)
            .ThenByDescending(player => player.InGameStatus != PlayerInGameStatus.LEFT)
            .ThenByDescending(ProgressOf);
        m_playerContentHolder.Active = true;
        mPig.ScaleTo(0, 0, kMoveTime).With(Ease.InBack);
        var view = m_playerInfoHolderScrollFormat.Make(m_playerContentHolder).Get<QZGameEndPlayerCardsView>()!;
        view.InitializePlayerCardsView(players, mPlayerScoreDict, mPlayerSquadDict, playerKillCountDict: null, mvpPlayerID: "", winners: null);
        var rack = m_playerContentHolder.Rect!;
        float shownY = rack.Position.Y;
        rack.Position = rack.Position with { Y = shownY + kHiddenOffset };
        rack.SlideTo(x: null, shownY, kMoveTime).With(Ease.OutBack).OnEnd(() => QZ_SoundManager.Instance.PlayBeside("Card_Flip"));

        static int? ProgressOf(IPlayer player) => player is Player classicPlayer ? MatchFamilies.Current?.Reached(classicPlayer) : null;
    }

    void ShowActionButtonOnGameEnd()
    {
        var replay = Game.IsACS() ? mActorReplay.Node : m_replaySection.Node;
        replay.Active = true;
        if (m_gameEndRewardsView.mIsSkipped) SecondPress.Ignore(replay, kIgnoreTime).Forget();
        // Players who win an event in the playground or on the island can share an invitation to it.
        m_shareBtn.Node.Active = Game.IsGameEvent() && DidMyPlayerWinInSQUIDGame;
        if (mSquadColor is { } color && !IsWatching) AddToFriendButtonInit(color);
    }

    void AddToFriendButtonInit(Color color) =>
        AddToFriendListButtonView.ShowForFriendIds(mButtonHolder, mPlayerScoreDict?.Keys ?? [], "Add to Friends")?.SetButtonColor(color);

    void OnReplayOver()
    {
        m_replaySection.Node.Active = false;
        mActorReplay.Node.Active = false;
        if (mNextMatch != null) m_quitBtn.Text = REPLAY;
        // While its MainButton is enabled, the button ignores a key press that follows another one too soon. Only a button that starts a match needs that.
        m_quitBtn.Node.Get<MainButton>()!.Enabled = mNextMatch != null;
        m_quitBtn.Node.Active = true;
    }

    void OnQuitBtnTapped()
    {
        if (mNextMatch == null)
        {
            OnHomeBtnTapped();
            return;
        }
        if (isLeaving) return;
        // Without a good connection, the player stays here and can try again.
        isLeaving = mNextMatch.TryLeave();
    }

    static void OnShareBtnTap()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        VLShareUtility.ShareInvite(Game.GameEventId);
    }

    void OnHomeBtnTapped()
    {
        if (isLeaving) return;
        isLeaving = true;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickBack);
        ReplayOffer.LogNextScreen(tap: "match_end_quit", action: "Home", target: "Home_Screen");
        Game.RestGameEndResponse();
        Game.PlayerCanvasMode = PlayerCanvasMode.eGameOptionsMenu;
        UIManager.Instance.CloseScreen(ScreenId.GameEndStatsScreenId);
        QZUIManager.Instance.GoHome(new ScreenNavigationArgs(showLoadingAnim: true, ScreenId.GameOptionScreenId) { shouldLeaveGameLobby = true });
    }
}
