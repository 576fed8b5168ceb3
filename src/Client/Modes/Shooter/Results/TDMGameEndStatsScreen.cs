using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;
using Quorrels.UI;
using Quorrels.UI.Screens;
using Tarsel.Analytics;
using VelMora.Core;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>What the match was worth: rank, pay, crate, missions, the others, another match, and the way home.</summary>
public sealed class TDMGameEndStatsScreen : PopUp
{
    const float kPatience = 10, kLeave = 0.25f, kPilesStand = 1.2f, kReads = 5, kStepAside = 0.35f, kRackHangs = 900;

    /// <summary>Who presses NEXT twice over the winners has not seen yet what he would leave here.</summary>
    const float kSecondPress = 0.6f;

    /// <summary>Beside the rack, and clear of the crates.</summary>
    static readonly Vector2 sAside = new(-535, 74);

    [Field] ResultStage mStage = null!;
    [Field] RewardPiles mPiles = null!;
    [Field] Node m_rewardsHolder = null!;
    [Field] Label RewardHeaderTxt = null!;
    [Field] CrateRewardView crateRewardView = null!;
    [Field] CrateSlotsView m_crateSlotsView = null!;
    [Field] GameEndMissionHolder m_missionEndHolder = null!;
    [Field] PassProgressBar mPass = null!;
    [Field] LevelProgressBar mExperience = null!;
    [Field] UpgradeAvatarScript upgradeAvatarScript = null!;
    [Field] Node mMe = null!;
    [Field] Node m_playerContentHolder = null!;
    [Field] Template m_playerInfoHolderScrollFormat = null!;
    [Field] Template m_playerInfoHolderBattleRoyaleFormat = null!;
    [Field] ReplayOffer mReplay = null!;
    [Field] RowLayout replayButtonGroup = null!;
    [Field] Button m_nextBtn = null!;
    [Field] Button mHomeBtn = null!;

    /// <summary>Takes the place of REPLAY when the room has closed.</summary>
    [Field] Button mAgainBtn = null!;

    GAME_END playerGameEndBy;
    Actor? actor;
    Dictionary<string, int> mPlayerKillScoreDict = [];
    string sMvpPlayerID = "";
    bool mdidWin, isShowPlayerInfo, isLeaving, mHasNewPassLevel;
    double mOpenedAt;
    Routine? mTelling;
    NextMatch? mNextMatch;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    static BattlePass? RunningPass => Game.ShowMissionAutoClaim() && Game.BattlePassManager.Current is { HasEnded: false } pass ? pass : null;

    /// <summary>Crates are taught at home; until then they are only to be looked at.</summary>
    static bool HidesCrateInfo => Game.CanCrateFTUEPlay(false);

    bool HasCratesToOpen => !isShowPlayerInfo && !HidesCrateInfo && !m_crateSlotsView.AllAvailableCratesClaimed();

    /// <summary>The outcome and the rewards are still being told.</summary>
    public override bool WantsQuiet => !isShowPlayerInfo && mTelling is { IsRunning: true };

    /// <param name="scores">Of each player.</param>
    public static void Open(GAME_END outcome, Dictionary<string, int> scores) => UIManager.Instance.QueuePush(ScreenId.TDMGameEndStatsScreenId, new()
    {
        ["impWin"] = outcome,
        ["killscr"] = scores,
        ["time"] = (Room.Game().GetTimer(Ids.PLAYER_REPLAY_TIMER)?.TimeLeft ?? 0) / 1000,
    });

    public override void OnSetup()
    {
        mHomeBtn.Tapped += OnHomeBtnTapped;
        m_nextBtn.Tapped += OnNextBtnTapped;
        mAgainBtn.Tapped += OnAgainBtnTapped;
        mReplay.Ended = OnReplayOver;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        mOpenedAt = Clock.AppNow;
        playerGameEndBy = data.Get<GAME_END>("impWin");
        mPlayerKillScoreDict = data.Get<Dictionary<string, int>>("killscr") ?? [];
        actor = Room.MyPlayer();
        // who is new is not asked
        mNextMatch = Util.CanShowReplayButton() ? NextMatch.Now : null;
        sMvpPlayerID = Room.Players().Find(player => player.GetPlayerMVP() is { isMVP: true }).PlayerIds()?.SEId ?? "";
        QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.GameStats);
        // who was out early need not wait until the others have finished
        if (!Game.SFS.IsConnectedToGameRoom() || Room.MatchStatus() == Statuses.PW_IN_MINIGAME) OnReplayOver();
        InitializeGameStatsScreen();
    }

    public override void OnPop() => PopFinished();

    public override void OnFocus()
    {
        UIManager.Instance.SetBaseScreen("Rewards_Screen");
        ShowClaimBtn();
    }

    void InitializeGameStatsScreen()
    {
        RewardHeaderTxt.Text = YOUR_REWARDS;
        replayButtonGroup.Reverse = !GameSettingsManager.ConfigDetails.SwitchReplayButtonPosition;
        Game.ProfileManager.LastMatchWon = mdidWin = mStage.Show(actor, playerGameEndBy);
        if (actor.IsSpectator())
        {
            m_rewardsHolder.Active = m_crateSlotsView.Node.Active = mExperience.Node.Active = false;
            showPlayerInfo();
        }
        else
        {
            mTelling = Run(SetCrateAndMissionUI());
        }
    }

    /// <summary>What was won leaves the stage, and everybody who was there comes onto it.</summary>
    public void showPlayerInfo()
    {
        if (isShowPlayerInfo) return;
        isShowPlayerInfo = true;
        ShowCrateSlots().Forget();
        crateRewardView.Leave();
        m_rewardsHolder.Rect!.SlideTo(1200, null, kLeave).With(Ease.InQuad);
        SetPlayerCardsView();
        Schedule(ShowNews, 1);
        CheckForNewBattlePassLevel().Forget();
        CheckUpgradeAvatarInfo();
    }

    /// <summary>What friends asked during the match.</summary>
    static void ShowNews() => InAppNotificationHandler.Instance.CheckForQuequedNotifications(InAppNotificationUIType.eNone);

    protected override void OnEnabled()
    {
        QZ_AndroidBackKeyManager.AddState(new(null, Node, mGoBack: OnBackKey));
        UIManager.Instance.CloseScreen(ScreenId.PingSystemScreenId, false);
        DeltaDNAManager.ForceUpload();
        GameActionManager.StarScreen.HeroUpgradeCallback += CheckUpgradeAvatarInfo;
    }

    protected override void OnDisabled() => GameActionManager.StarScreen.HeroUpgradeCallback -= CheckUpgradeAvatarInfo;

    /// <summary>The backend may need a while, but the screen does not wait for ever; it says so, and what comes late is shown late.</summary>
    IEnumerator SetCrateAndMissionUI()
    {
        ShowCrateSlots().Forget();
        double until = Clock.AppNow + kPatience;
        yield return Wait.Until(() => Game.LastGameEndResponse != null || Clock.AppNow >= until);
        if (Game.LastGameEndResponse is not { IsSuccess: true })
        {
            showPlayerInfo();
            QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get("REWARDS_NOT_FETCHED"));
            yield return Wait.Until(() => Game.LastGameEndResponse is { IsSuccess: true });
        }
        var stats = Game.GetGameEndDisplayStats();
        int experience = stats.GetAllEarned(MatchRewards.kXPKey);
        mStage.ShowTrophies(stats.GetTrophies());
        mExperience.SetProgressBarAtPreviousXp(experience);
        if (RunningPass is { } pass) mPass.SetPreLevelProgressBar(pass);
        if (!isShowPlayerInfo)
        {
            CheckAndShowCrateReward(Game.LastGameEndResponse!.Value).Forget();
            yield return mPiles.ShowRewards(stats, playerGameEndBy, actor.GetPlayerStats()?.totalKill ?? 0);
        }
        FillPass().Forget();
        yield return mExperience.ShowProgressAnim(experience);
        yield return Wait.Seconds(kPilesStand);
        if (!mReplay.IsOpen) yield return ShowLevelUp();
        if (!isShowPlayerInfo)
        {
            if (UpdateMissionList() is { Count: > 0 } missions) yield return ShowMissions(missions);
            else if (!crateRewardView.Node.Active && !HasCratesToOpen) yield return GoOnByItself();
        }
        yield return ShowLevelUp();
    }

    /// <summary>Where there is no more to see than the piles.</summary>
    IEnumerator GoOnByItself()
    {
        yield return Wait.Seconds(kReads);
        yield return Wait.Until(IsInFront);
        if (!isLeaving) showPlayerInfo();
    }

    /// <summary>Not across another screen or over REPLAY, and not for somebody on his way into the next match: he sees it later.</summary>
    IEnumerator ShowLevelUp()
    {
        yield return Wait.Until(() => IsInFront() && !mReplay.IsOpen);
        if (!UnseenRewards.IsLevelUpDue || mReplay.HasPressed || isLeaving) yield break;
        yield return UnseenRewards.ShowLevelUp(IsInFront);
    }

    bool IsInFront() => UIManager.Instance is { IsBusy: false } screens && screens.GetTopScreen() == this;

    static List<IMission> UpdateMissionList() =>
        RunningPass is null
            ? []
            : GameEndMissionHolder.Pick(MissionManager.Instance.GetSortedMissionList(), Game.UpdateMissionList, Game.BattlePassManager.IsGoldPassUser);

    IEnumerator ShowMissions(List<IMission> missions)
    {
        yield return mPiles.Sink();
        RewardHeaderTxt.Text = ScriptLocalization.Get("MISSIONS");
        m_missionEndHolder.SetMissionHolder(missions);
        m_missionEndHolder.Node.Scale = new(1, 0);
        m_missionEndHolder.Node.ScaleTo(1, 1, kLeave).With(Ease.OutBack);
    }

    /// <summary>The crate of this match flies into its slot; a missed one stays with its porter.</summary>
    async Task CheckAndShowCrateReward(GameEndResponse response)
    {
        if (Game.CrateManager is not { } crates) return;
        if (crates.GetCrateSlotRewardInfo(response).FirstOrDefault() is { Data: not null } slot)
        {
            await ShowCrateSlots(slot.SlotIndex).For(this);
            if (!isShowPlayerInfo) crateRewardView.Init(slot, CrateRewardViewState.CanClaim, m_crateSlotsView.GetNextCrateObject(), OnCrateAnimationShown);
        }
        else if (response.missedRewards?.Select(reward => crates.GetCrate(reward.ItemId)).FirstOrDefault(crate => crate != null) is { } missed)
        {
            bool isFull = mdidWin && crates.IsCrateSlotsFull();
            crateRewardView.Init(missed, isFull ? CrateRewardViewState.Full : CrateRewardViewState.Locked, null, null, null);
        }
    }

    void OnCrateAnimationShown()
    {
        UnseenRewards.OnCrateSeen();
        ShowCrateSlots().Forget();
    }

    async Task ShowCrateSlots(int rewardIndex = -1)
    {
        CrateTutorial.Instance?.ShowCrateReminder(true);
        await m_crateSlotsView.Init(onTimerEnded: InitializeCrateUI, hideInfo: HidesCrateInfo, excludeSlot: rewardIndex).For(this);
        ShowClaimBtn();
    }

    /// <summary>A crate has become ready while I looked at the others: it is the last thing to do here.</summary>
    void InitializeCrateUI()
    {
        m_crateSlotsView.Init(crateClaimedCallback: OnCrateClaimed, onTimerEnded: InitializeCrateUI, hideInfo: HidesCrateInfo).Forget();
        ShowClaimBtn();
    }

    void OnCrateClaimed(bool claimed)
    {
        if (claimed) showPlayerInfo();
    }

    void ShowClaimBtn() => m_nextBtn.Text = HasCratesToOpen ? CLAIM : NEXT;

    Task FillPass() => RunningPass is null ? Task.CompletedTask : mPass.FillByMatch();

    async Task CheckForNewBattlePassLevel()
    {
        if (actor.IsSpectator()) return;
        await ClaimMissions();
        // he reads who was there before anything covers it; on his way out he hears of it at once
        await Clock.Delay(kReads).For(this);
        // nothing may cover REPLAY while it is open
        while (this.IsAlive() && !isLeaving && (mReplay.IsOpen || !IsInFront())) await Task.Yield();
        if (!this.IsAlive() || mReplay.HasPressed) return;
        await ShowNewBattlePassLevel();
        ShowCratePopup();
    }

    /// <summary>Finished missions are paid first: their points may be those that reach the level.</summary>
    async Task ClaimMissions()
    {
        if (RunningPass != null)
        {
            await Game.BattlePassManager.AutoClaim();
            await FillPass();
        }
        mHasNewPassLevel = BattlePassRewardPopup.CheckForNewLevel() && this.IsAlive() && !isLeaving;
    }

    async Task ShowNewBattlePassLevel()
    {
        if (!mHasNewPassLevel) return;
        mHasNewPassLevel = false;
        await BattlePassRewardPopup.Open();
    }

    /// <summary>Who has won with a full row can have a crate that opens at once, unless home offers him one next anyway.</summary>
    void ShowCratePopup()
    {
        if (!this.IsAlive() || isLeaving || OfferPopupManager.IsSilent || !m_crateSlotsView.IsCratSlotsFull() || !Game.ProfileManager.LastMatchWon) return;
        if (OfferPopupManager.Instance.GetNextOfferId() != OfferPopupManager.crateId) OfferPopupManager.ShowCrates()?.Invoke();
    }

    /// <summary>A hero who could grow takes the place of the crates, unless one of those waits to be started.</summary>
    void CheckUpgradeAvatarInfo()
    {
        upgradeAvatarScript.Node.Active = false;
        if (!isShowPlayerInfo || actor.IsSpectator()) return;
        var ready = Game.CanCrateFTUEPlay(false) || Game.CrateManager?.GetCrateSlotToUnlock() != null ? [] : UpgradeNotice.ReadyHeroes();
        m_crateSlotsView.Node.Active = ready.Count == 0;
        if (ready.Count > 0) upgradeAvatarScript.ShowNotification(UpgradeNotice.Pick(ready));
    }

    /// <summary>I step aside, and everybody comes down as a ticket on a rack: me first, then who stayed to the end.</summary>
    void SetPlayerCardsView()
    {
        string? me = Game.GameData.GetCurrentGamePlayer()?.Id;
        var players = (Game.GameData.MatchPlayers() ?? []).OrderByDescending(player => player.Id == me)
            .ThenByDescending(player => player.InGameStatus != PlayerInGameStatus.LEFT);
        var winners = Game.Mode == GameMode.BATTLE_ROYALE ? Room.GetPlaces() : null;
        m_playerContentHolder.Active = true;
        var view = (winners is null ? m_playerInfoHolderScrollFormat : m_playerInfoHolderBattleRoyaleFormat)
            .Make(m_playerContentHolder).Get<QZGameEndPlayerCardsView>()!;
        view.InitializePlayerCardsView(players, null, null, mPlayerKillScoreDict, sMvpPlayerID, winners);
        mMe.Rect!.SlideTo(sAside.X, sAside.Y, kStepAside);
        var rack = m_playerContentHolder.Rect!;
        float hangs = rack.Position.Y;
        rack.Position = rack.Position with { Y = hangs + kRackHangs };
        rack.SlideTo(null, hangs, kStepAside).After(kLeave).With(Ease.OutBack);
    }

    void OnNextBtnTapped() => GoOn(claims: HasCratesToOpen);

    /// <summary>The key leads on like the button, but opens no crate.</summary>
    void OnBackKey()
    {
        if (m_nextBtn is { Interactable: true, Node.IsActive: true }) GoOn(claims: false);
    }

    void GoOn(bool claims)
    {
        if (Clock.AppNow < mOpenedAt + kSecondPress) return;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickPositive);
        if (claims)
        {
            OnClaimBtnTap().Forget();
            return;
        }
        LogFirstSteps(isShowPlayerInfo ? "Friends_Next" : "Reward_Next");
        bool isNew = Game.GameData.ProfileStats.GetTotalMatchesPlayed() <= GameSettingsManager.ConfigDetails.NumMatchesToShowAddFriend;
        if (isShowPlayerInfo || isNew) GoHome().Forget();
        else showPlayerInfo();
    }

    async Task OnClaimBtnTap()
    {
        m_nextBtn.Interactable = false;
        await m_crateSlotsView.ClaimAvailableCrates().For(this);
        m_nextBtn.Interactable = true;
        showPlayerInfo();
    }

    void OnReplayOver()
    {
        if (mNextMatch == null) return;
        mReplay.Node.Active = false;
        mAgainBtn.Node.Active = true;
    }

    void OnAgainBtnTapped()
    {
        if (isLeaving || !RoomEntry.IsLineGood()) return;
        isLeaving = true;
        Game.SFS.LeaveGame(LeaveGameReason.CLIENT_REQUESTED_LEAVE, ErrorCode.NONE);
        mNextMatch!.Find();
    }

    void OnHomeBtnTapped()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickBack);
        LogFirstSteps("Friends_Home");
        GoHome().Forget();
    }

    static void LogFirstSteps(string step)
    {
        if (AnalyticsParameterTracking.TotalMatchesEnded <= 1) GameAnalyticsEventTracker.Instance.LogFTUEFunnel(step);
    }

    async Task GoHome()
    {
        if (isLeaving) return;
        isLeaving = true;
        // else the room would take him along into its next match while he still reads
        Game.SFS.LeaveGame(LeaveGameReason.CLIENT_REQUESTED_LEAVE, ErrorCode.NONE);
        await ShowNewBattlePassLevel().For(this);
        if (!isShowPlayerInfo) CheckForNewBattlePassLevel().Forget();
        Game.RestGameEndResponse();
        ReplayOffer.LogWayOut("match_end_quit", "Home", "Home_Screen");
        Game.PlayerCanvasMode = PlayerCanvasMode.eGameOptionsMenu;
        UIManager.Instance.CloseScreen(ScreenId.TDMGameEndStatsScreenId);
        QZUIManager.Instance.GoHome(new ScreenNavigationArgs(true, ScreenId.GameOptionScreenId) { shouldLeaveGameLobby = true });
    }
}
