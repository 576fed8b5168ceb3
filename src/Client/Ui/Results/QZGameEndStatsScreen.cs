using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;
using Quorrels.UI.Screens;
using Tarsel.Analytics;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The box office: how a round went for me, what it paid, who was there, another one, and the way home.</summary>
public sealed class QZGameEndStatsScreen : PopUp
{
    const string kCheers = "idle_victory", kSulks = "coin_sulk";
    const int kLongestName = 14;
    const float kPatience = 10, kCupStands = 1.1f, kCupFlies = 0.5f, kCupLarge = 2.2f, kStepAside = 0.35f, kBeforeOffer = 1, kRackHangs = 900;
    const float kReads = 4.5f, kStudies = 6, kLooksEvery = 1, kRoomForBoth = 1700;

    /// <summary>Who presses SKIP twice is not on his way into the next match.</summary>
    const float kSecondPress = 1.2f;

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
    /// <summary>Waits for the gold, and has no place below the tickets.</summary>
    [Field] Node mPig = null!;
    [Field] Template m_playerInfoHolderScrollFormat = null!;
    [Field] ClassicReplay m_replaySection = null!;
    [Field] ReplayOffer mActorReplay = null!;
    [Field] Node mButtonHolder = null!;
    [Field] PassProgressBar PumblePassHUD = null!;
    [Field] Button m_shareBtn = null!;
    /// <summary>The second one takes the place of REPLAY when the room has closed.</summary>
    [Field] Button mHomeBtn = null!, m_quitBtn = null!;
    [Field] Sprite mMansionBg = null!, mPrisonBg = null!, mYardBg = null!, mIslandBg = null!, mOtherBg = null!;

    bool mIsVictoryForPlayer, isShowPlayerInfo, isLeaving, mHoldsBack;

    NextMatch? mNextMatch;
    IReadOnlyDictionary<string, int>? mPlayerScoreDict;
    IReadOnlyDictionary<string, string>? mPlayerSquadDict;
    Color? mSquadColor;

    static GameManager Game => GameManager.GetInstance();
    static bool IsWatching => Game.GameData.GetCurrentGamePlayer() is { IsSpectator: true };

    /// <summary>As he has just played, where the room knows that; else as others see him.</summary>
    static IPlayerHero? MyHero => Game.GameData.State.MyPlayer().GetHeroData()?.GetPlayerHero() ?? Game.HeroSeenByOthers;

    bool IsReplayOpen => mActorReplay.IsOpen || m_replaySection.IsOpen;

    /// <summary>Home, or into the next match.</summary>
    bool HasGone => isLeaving || mActorReplay.HasPressed || m_replaySection.HasPressed;

    bool DidMyPlayerWinInSQUIDGame => mIsVictoryForPlayer && !IsWatching && MatchTraits.Current.SharesWins;

    /// <summary>Until everybody has come, it tells how it went.</summary>
    public override bool WantsQuiet => !isShowPlayerInfo;

    /// <param name="subHeader">My role or my team.</param>
    /// <param name="opened">Called when it covers what lay there.</param>
    public static void Open(bool isVictory, string subHeader, Action? opened = null) =>
        Push(new() { ["impWin"] = isVictory, ["subhdr"] = subHeader }, opened);

    /// <param name="scores">Of each player, as his squad in <paramref name="squads"/>.</param>
    /// <param name="color">That of my squad.</param>
    public static void Open(bool isVictory, string subHeader, Dictionary<string, int> scores, Dictionary<string, string> squads, Color color, Action opened) =>
        Push(new() { ["impWin"] = isVictory, ["subhdr"] = subHeader, ["scr"] = scores, ["sqr"] = squads, ["clr"] = color }, opened);

    public override void OnSetup()
    {
        mHomeBtn.Tapped += OnHomeBtnTapped;
        m_quitBtn.Tapped += OnQuitBtnTapped;
        m_shareBtn.Tapped += OnShareBtnTap;
        m_replaySection.Ended = mActorReplay.Ended = OnReplayOver;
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

    /// <summary>The offer that was made here goes along.</summary>
    public override void OnPop()
    {
        UIManager.Instance.CloseScreenById(ScreenId.DoubleRewardPopUpId.name);
        PopFinished();
    }

    static void Push(Data data, Action? opened)
    {
        // the keys of the match have opened them over the winners, too
        bool closesSettings = UIManager.Instance.IsOpen(ScreenId.SettingScreen);
        ClassicScene.ClearForResults();
        UIManager.Instance.QueuePush(ScreenId.GameEndStatsScreenId, data, callback: screen =>
        {
            // the key that should still close them would lead home, away from the others
            if (closesSettings) SecondPress.Ignore(screen.Node, kSecondPress).Forget();
            opened?.Invoke();
        });
    }

    void InitializeGameStatsScreen(string subHdrText)
    {
        QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.GameStats);
        Game.ProfileManager.LastMatchWon = mIsVictoryForPlayer;
        mNextMatch = NextMatch.Now;
        mGameModeHeader.Text = Game.GetMatchName(Game.Mode).ToUpperInvariant();
        mRoleText.Text = subHdrText.ToUpperInvariant();
        string name = Game.GameData.State.MyPlayer().Avatar()?.DisplayName ?? Game.GameData.GetCurrentGamePlayer()?.PlayerAvatar?.DisplayName ?? "";
        mPlayerName.Text = Label.Escape(QZ_UtilityClass.GetShortenedString(name, kLongestName));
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
        mWhy.Text = MatchFamilies.Current?.GameEnd?.Why ?? "";
        mReason.Active = mWhy.Text.Length > 0;
        (m_bannerImage.Sprite, m_cupImage.Sprite) = (m_bannerSprite[look], m_cupSprite[look]);
    }

    /// <summary>What comes later is not to be seen yet.</summary>
    void ResetUIElements()
    {
        (mSpectator.Active, mPlayerSpine.Node.Active, mGlow.Active) = (IsWatching, !IsWatching, mIsVictoryForPlayer && !IsWatching);
        m_cupImage.Node.Parent!.Active = !IsWatching;
        m_rewardsHolder.Active = m_playerContentHolder.Active = m_replaySection.Node.Active = mActorReplay.Node.Active = false;
        m_bannerImage.Node.Active = m_shareBtn.Node.Active = m_quitBtn.Node.Active = false;
    }

    /// <summary>Who has lost takes it hard, and then sulks.</summary>
    async Task SetPlayerSkin()
    {
        await AvatarManager.Instance.ShowHero(MyHero, mPlayerSpine, mIsVictoryForPlayer ? kCheers : "lose", mIsVictoryForPlayer);
        if (!mIsVictoryForPlayer && mPlayerSpine.IsAlive()) mPlayerSpine.Queue(0, kSulks, true);
    }

    void ShowPet() => mPlayerPetSpine.Show(IsWatching ? null : Game.PlayerPetManager?.GetCurrentEquippedPet());

    /// <summary>A new level can bring a hero, and the store a pet.</summary>
    void OnPlayerAvatarChanged()
    {
        if (mSpectator.Active) return;
        AvatarManager.Instance.ShowHero(MyHero, mPlayerSpine, mIsVictoryForPlayer ? kCheers : kSulks, true).Forget();
        ShowPet();
    }

    IEnumerator StartScreenAnimation()
    {
        // who only watched has neither won nor lost
        if (IsWatching) yield return Wait.Seconds(kCupStands);
        else
        {
            HoldBackRewards();
            yield return ShowTrophyAnimation();
            yield return ShowPlayerRewards();
        }
        showPlayerInfo();
        yield return Wait.Seconds(kBeforeOffer);
        InAppNotificationHandler.Instance.CheckForQuequedNotifications(InAppNotificationUIType.eNone);
        if (IsWatching) yield break;
        bool mDidMyPlayerLevelUp = UnseenRewards.IsLevelUpDue;
        bool mayOffer = !mDidMyPlayerLevelUp && !Game.IsGameEvent() && Game.LastGameEndResponse is { IsSuccess: true };
        if (!mayOffer || IsReplayOpen) ShowMissionHUD();
        // first of all he wants to see who was what
        yield return Wait.Seconds(kStudies);
        yield return UntilNothingIsCovered();
        if (HasGone) yield break;
        if (mDidMyPlayerLevelUp) yield return ShowLevelUp();
        if (!HasGone) TellMore(mayOffer).Forget();
    }

    /// <summary>One thing at most: what he has earned rather than an offer.</summary>
    async Task TellMore(bool mayOffer)
    {
        if (await PumbleMissionPopup.ShowAfterMatch(this)) ShowMissionHUD();
        else if (mayOffer && !HasGone) AfterMatchOffer.Show(mIsVictoryForPlayer);
    }

    /// <summary>How far this season has come by it, as soon as nothing else is offered.</summary>
    void ShowMissionHUD()
    {
        if (IsWatching || isLeaving || PumblePassHUD.Node.Active || !Game.ShowMissionAutoClaim()) return;
        // on a narrow window it would lie on the button for new friends
        if (mButtonHolder.Children.Length > 0 && Screen.Size.X < kRoomForBoth) return;
        if (Game.BattlePassManager.Current is not { HasEnded: false } pass) return;
        PumblePassHUD.SetPreLevelProgressBar(pass);
        PumblePassHUD.FillByMatch().Forget();
        Schedule(FollowPass, kLooksEvery, kLooksEvery);
    }

    /// <summary>What the match has paid may be known only now, and missions may have been claimed in the pass that lay over it.</summary>
    void FollowPass()
    {
        if (UIManager.Instance.GetTopScreen() != this || Game.BattlePassManager.Current is not { } pass) return;
        PumblePassHUD.FillTo(pass.BattlePassStats.BattlePassPoints);
    }

    /// <summary>REPLAY runs out behind whatever opens over it.</summary>
    object UntilNothingIsCovered() => Wait.Until(() => !IsReplayOpen && UIManager.Instance is { IsBusy: false } screens && screens.GetTopScreen() == this);

    /// <summary>The cup is all there is to see at first; then it takes its place beside me.</summary>
    IEnumerator ShowTrophyAnimation()
    {
        var cup = m_cupImage.Node;
        var place = cup.Position;
        if (mIsVictoryForPlayer)
        {
            cup.WorldPosition = Screen.Size / 2;
            cup.Scale = Vector2.Zero;
            cup.ScaleTo(kCupLarge, kCupLarge, 0.3f).With(Ease.OutBack);
            QZ_SoundManager.Instance.PlayAudioClip("Crown_Lands");
            yield return Wait.Seconds(kCupStands);
            cup.ScaleTo(1, 1, kCupFlies);
            yield return cup.MoveTo(place.X, place.Y, kCupFlies).With(Ease.InOutQuad);
        }
        m_bannerImage.Node.Active = true;
        m_bannerImage.Node.Scale = new(1.5f);
        if (mIsVictoryForPlayer) mPlayerPetSpine.Cheer();
        yield return m_bannerImage.Node.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
    }

    /// <summary>What has been paid does not show before it is counted out.</summary>
    void HoldBackRewards()
    {
        if (mHoldsBack || Game.LastGameEndResponse is not { IsSuccess: true }) return;
        mHoldsBack = true;
        m_gameEndRewardsView.SetLevelItemInfo(Game.GetGameEndDisplayStats());
    }

    /// <summary>The accounts may need a while, but nobody waits for ever.</summary>
    IEnumerator ShowPlayerRewards()
    {
        double until = Clock.AppNow + kPatience;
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
        yield return m_rewardsHolder.Rect!.SlideTo(null, -kRackHangs, kStepAside).With(Ease.InBack);
        m_rewardsHolder.Active = false;
        if (!m_gameEndRewardsView.mIsSkipped) yield return ShowMissions();
    }

    /// <summary>Where the till would stand the others hang by now: the gold flies from me to the purse.</summary>
    IEnumerator ShowLateRewards()
    {
        yield return Wait.Until(() => Game.LastGameEndResponse is { IsSuccess: true });
        HoldBackRewards();
        yield return m_gameEndRewardsView.ShowWithoutTill(Game.GetGameEndDisplayStats(), mPlayerSpine.Node.WorldPosition);
    }

    /// <summary>Its gifts take their time. Who goes on before meets them at home.</summary>
    IEnumerator ShowLevelUp() => UnseenRewards.ShowLevelUp(() => UIManager.Instance.GetTopScreen() == this);

    /// <summary>How far this match has brought them.</summary>
    IEnumerator ShowMissions()
    {
        if (!MatchTraits.Current.ShowsMissions || !GameSettingsManager.ConfigDetails.ShowMissionProgression) yield break;
        if (isLeaving || !Game.ShowMissionAutoClaim() || Game.BattlePassManager.Current is not { HasEnded: false }) yield break;
        var missions = GameEndMissionHolder.Pick(Game.BattlePassManager.Missions, Game.UpdateMissionList, Game.BattlePassManager.IsGoldPassUser);
        if (missions.Count == 0) yield break;
        m_missionHolder.SetMissionHolder(missions);
        var board = m_missionHolder.Rect;
        float hangs = board.Position.Y;
        board.Position = board.Position with { Y = hangs + kRackHangs };
        yield return board.SlideTo(null, hangs, kStepAside).With(Ease.OutBack);
        yield return Wait.Seconds(kReads);
        yield return board.SlideTo(null, hangs + kRackHangs, kStepAside).With(Ease.InBack);
        m_missionHolder.Node.Active = false;
    }

    /// <summary>I step aside, and everybody comes down as a ticket on a rack.</summary>
    public void showPlayerInfo()
    {
        if (isShowPlayerInfo) return;
        isShowPlayerInfo = true;
        mMe.Rect!.SlideTo(-785, null, kStepAside);
        mMe.ScaleTo(0.8f, 0.8f, kStepAside);
        m_cupImage.Node.Parent!.ScaleTo(0, 0, kStepAside);
        ShowPlayerCards();
        ShowActionButtonOnGameEnd();
    }

    void ShowPlayerCards()
    {
        var players = (Game.GameData.MatchPlayers() ?? []).OrderByDescending(player => player.IsMe)
            .ThenByDescending(player => player.InGameStatus != PlayerInGameStatus.LEFT)
            .ThenByDescending(player => player is Player known ? MatchFamilies.Current?.Reached(known) : null);
        m_playerContentHolder.Active = true;
        mPig.ScaleTo(0, 0, kStepAside).With(Ease.InBack);
        var view = m_playerInfoHolderScrollFormat.Make(m_playerContentHolder).Get<QZGameEndPlayerCardsView>()!;
        view.InitializePlayerCardsView(players, mPlayerScoreDict, mPlayerSquadDict, null, "", null);
        var rack = m_playerContentHolder.Rect!;
        float hangs = rack.Position.Y;
        rack.Position = rack.Position with { Y = hangs + kRackHangs };
        rack.SlideTo(null, hangs, kStepAside).With(Ease.OutBack).OnEnd(() => QZ_SoundManager.Instance.PlayBeside("Card_Flip"));
    }

    void ShowActionButtonOnGameEnd()
    {
        var replay = Game.IsACS() ? mActorReplay.Node : m_replaySection.Node;
        replay.Active = true;
        if (m_gameEndRewardsView.mIsSkipped) SecondPress.Ignore(replay, kSecondPress).Forget();
        // who wins an event of the playground has something to tell
        m_shareBtn.Node.Active = Game.IsGameEvent() && DidMyPlayerWinInSQUIDGame;
        if (mSquadColor is { } color && !IsWatching) AddToFriendButtonInit(color);
    }

    void AddToFriendButtonInit(Color color) =>
        AddToFriendListButtonView.ShowForFriendIds(mButtonHolder, mPlayerScoreDict?.Keys ?? [], "Add to Friends")?.SetButtonColor(color);

    void OnReplayOver()
    {
        m_replaySection.Node.Active = mActorReplay.Node.Active = false;
        if (mNextMatch != null) m_quitBtn.Text = REPLAY;
        m_quitBtn.Node.Get<MainButton>()!.Enabled = mNextMatch != null;
        m_quitBtn.Node.Active = true;
    }

    void OnQuitBtnTapped()
    {
        if (mNextMatch == null) OnHomeBtnTapped();
        else if (!isLeaving) isLeaving = mNextMatch.Find();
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
        ReplayOffer.LogWayOut("match_end_quit", "Home", "Home_Screen");
        Game.RestGameEndResponse();
        Game.PlayerCanvasMode = PlayerCanvasMode.eGameOptionsMenu;
        UIManager.Instance.CloseScreen(ScreenId.GameEndStatsScreenId);
        QZUIManager.Instance.GoHome(new ScreenNavigationArgs(true, ScreenId.GameOptionScreenId) { shouldLeaveGameLobby = true });
    }
}
