using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;
using Quorrels.UI;
using Quorrels.UI.Screens;
using Tarsel.Analytics;
using VelMora.Core;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The results of a shooter match: first the player's own result and rewards, then a list of all players.</summary>
public sealed class TDMGameEndStatsScreen : PopUp
{
    const float kRewardsTimeout = 10, kSlideTime = 0.25f, kPilesTime = 1.2f, kReadTime = 5, kStepAsideTime = 0.35f, kListHeight = 900, kOffScreenX = 1200;

    /// <summary>Seconds for which NEXT is ignored after the screen opens, so that a double press on the winners' screen doesn't skip the rewards.</summary>
    const float kIgnoreNextTime = 0.6f;

    /// <summary>Where the player's figure stands beside the list of players, without covering the crates.</summary>
    static readonly Vector2 sFigurePlace = new(-535, 74);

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

    /// <summary>Leads back to friends or to another public room. Can take the place of <see cref="mReplay"/> while the room offers no other match.</summary>
    [Field] Button mAgainBtn = null!;

    GAME_END playerGameEndBy;
    Actor? actor;
    Dictionary<string, int> mPlayerKillScoreDict = [];
    string sMvpPlayerID = "";
    bool mdidWin, isShowPlayerInfo, isLeaving, mHasNewPassLevel;
    double mOpenedAt;
    Routine? mShowingRewards;
    NextMatch? mNextMatch;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    static BattlePass? RunningPass
    {
        get
        {
            bool isPassUnlocked = Game.ShowMissionAutoClaim();
            if (!isPassUnlocked) return null;
            return Game.BattlePassManager.Current is { HasEnded: false } pass ? pass : null;
        }
    }

    /// <summary>True while the home screen may still show the tutorial for crates. The player then sees crates here, but can't tap them.</summary>
    static bool HidesCrateInfo => Game.CanCrateFTUEPlay(checkCrate: false);

    /// <summary>True if there are crates to open before the player goes on. In the list of players, NEXT no longer opens them.</summary>
    bool HasCratesToOpen => !isShowPlayerInfo && !HidesCrateInfo && !m_crateSlotsView.AllAvailableCratesClaimed();

    /// <summary>True while the outcome and the rewards are being shown.</summary>
    public override bool HoldsNotifications => !isShowPlayerInfo && mShowingRewards is { IsRunning: true };

    /// <param name="scores">Score of each player.</param>
    public static void Open(GAME_END outcome, Dictionary<string, int> scores) => UIManager.Instance.QueuePush(ScreenId.TDMGameEndStatsScreenId, new()
    {
        ["impWin"] = outcome,
        ["killscr"] = scores,
        // Seconds for which another match is offered. Part of the screen's data, although the offer itself follows the room's timer.
        ["time"] = (Room.Game().GetTimer(Ids.PLAYER_REPLAY_TIMER)?.TimeLeft ?? 0) / 1000,
    });

    public override void OnSetup()
    {
        mHomeBtn.Tapped += OnHomeBtnTapped;
        m_nextBtn.Tapped += OnNextBtnTapped;
        mAgainBtn.Tapped += OnAgainBtnTapped;
        mReplay.Ended = ShowAgainButton;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        mOpenedAt = Clock.AppNow;
        playerGameEndBy = data.Get<GAME_END>("impWin");
        mPlayerKillScoreDict = data.Get<Dictionary<string, int>>("killscr") ?? [];
        actor = Room.MyPlayer();
        // New players aren't offered another match, unless they play with friends.
        mNextMatch = Util.CanShowReplayButton() ? NextMatch.AfterCurrent : null;
        Actor? mvp = Room.Players().Find(player => player.GetPlayerMVP() is { isMVP: true });
        sMvpPlayerID = mvp.PlayerIds()?.SEId ?? "";
        QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.GameStats);
        // The room offers another match only after this one. Players who were eliminated early, or are no longer connected, don't have to wait for that.
        if (!Game.SFS.IsConnectedToGameRoom() || Room.MatchStatus() == Statuses.PW_IN_MINIGAME) ShowAgainButton();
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
        // NEXT is the first button of the row. In reverse order, it stands on the right, where it usually is.
        replayButtonGroup.Reverse = !GameSettingsManager.ConfigDetails.SwitchReplayButtonPosition;
        mStage.Show(actor, playerGameEndBy);
        mdidWin = mStage.DidPlayerWin;
        Game.ProfileManager.LastMatchWon = mdidWin;
        if (actor.IsSpectator())
        {
            m_rewardsHolder.Active = m_crateSlotsView.Node.Active = mExperience.Node.Active = false;
            showPlayerInfo();
        }
        else
        {
            mShowingRewards = Run(SetCrateAndMissionUI());
        }
    }

    /// <summary>Replaces the rewards with the list of all players, and claims finished missions.</summary>
    public void showPlayerInfo()
    {
        if (isShowPlayerInfo) return;
        isShowPlayerInfo = true;
        ShowCrateSlots().Forget();
        crateRewardView.Leave();
        m_rewardsHolder.Rect!.SlideTo(kOffScreenX, y: null, kSlideTime).With(Ease.InQuad);
        SetPlayerCardsView();
        Schedule(ShowNews, after: 1);
        CheckForNewBattlePassLevel().Forget();
        CheckUpgradeAvatarInfo();
    }

    /// <summary>Shows notifications that have had to wait until now.</summary>
    static void ShowNews() => InAppNotificationHandler.Instance.CheckForQuequedNotifications(InAppNotificationUIType.eNone);

    protected override void OnEnabled()
    {
        QZ_AndroidBackKeyManager.AddState(new(mButton: null, Node, mGoBack: OnBackKey));
        UIManager.Instance.CloseScreen(ScreenId.PingSystemScreenId, playAnimation: false);
        DeltaDNAManager.ForceUpload();
        GameActionManager.StarScreen.HeroUpgradeCallback += CheckUpgradeAvatarInfo;
    }

    protected override void OnDisabled() => GameActionManager.StarScreen.HeroUpgradeCallback -= CheckUpgradeAvatarInfo;

    /// <summary>
    /// Shows the rewards, missions and levels one after the other. If the rewards can't be fetched in time, opens the list of players with a message instead,
    /// and adds trophies and a new level later.
    /// </summary>
    IEnumerator SetCrateAndMissionUI()
    {
        ShowCrateSlots().Forget();
        double until = Clock.AppNow + kRewardsTimeout;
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
        yield return Wait.Seconds(kPilesTime);
        // While REPLAY is open, it must not be covered by the new level, which is then shown after the missions.
        if (!mReplay.IsOpen) yield return ShowLevelUp();
        if (!isShowPlayerInfo)
        {
            if (UpdateMissionList() is { Count: > 0 } missions) yield return ShowMissions(missions);
            else if (!crateRewardView.Node.Active && !HasCratesToOpen) yield return GoOnAutomatically();
        }
        yield return ShowLevelUp();
    }

    /// <summary>Opens the list of players after some seconds.</summary>
    IEnumerator GoOnAutomatically()
    {
        yield return Wait.Seconds(kReadTime);
        yield return Wait.Until(IsInFront);
        if (!isLeaving) showPlayerInfo();
    }

    /// <summary>
    /// Shows a new level as soon as no other screen is in front and REPLAY isn't offered. Players who are leaving, or have pressed REPLAY, see it later.
    /// </summary>
    IEnumerator ShowLevelUp()
    {
        yield return Wait.Until(CanBeCovered);
        if (!UnseenRewards.IsLevelUpDue || mReplay.HasPressed || isLeaving) yield break;
        yield return UnseenRewards.ShowLevelUp(IsInFront);
    }

    bool IsInFront() => UIManager.Instance is { IsBusy: false } screens && screens.GetTopScreen() == this;

    /// <summary>Whether another screen may open over this one now. False while REPLAY is offered, since the player must see the offer.</summary>
    bool CanBeCovered() => IsInFront() && !mReplay.IsOpen;

    /// <summary>Returns the missions to show after the match; none if no season pass is running, or if the pass is still locked for the player.</summary>
    static List<IMission> UpdateMissionList()
    {
        if (RunningPass is null) return [];
        return GameEndMissionHolder.Pick(MissionManager.Instance.GetSortedMissionList(), lastValues: Game.UpdateMissionList,
            hasGoldenPass: Game.BattlePassManager.IsGoldPassUser);
    }

    IEnumerator ShowMissions(List<IMission> missions)
    {
        yield return mPiles.FoldDown();
        RewardHeaderTxt.Text = ScriptLocalization.Get("MISSIONS");
        m_missionEndHolder.SetMissionHolder(missions);
        m_missionEndHolder.Node.Scale = new(1, 0);
        m_missionEndHolder.Node.ScaleTo(1, 1, kSlideTime).With(Ease.OutBack);
    }

    /// <summary>Shows the crate of this match, which flies into its slot. If the player got none, shows the crate that they have missed.</summary>
    async Task CheckAndShowCrateReward(GameEndResponse response)
    {
        if (Game.CrateManager is not { } crates) return;
        if (crates.GetCrateSlotRewardInfo(response).FirstOrDefault() is { Data: not null } slot)
        {
            await ShowCrateSlots(rewardIndex: slot.SlotIndex).For(this);
            if (isShowPlayerInfo) return;
            var target = m_crateSlotsView.GetNextCrateObject();
            crateRewardView.Init(slot, CrateRewardViewState.CanClaim, target, OnCrateAnimationShown);
        }
        else if (FindMissedCrate(crates, response) is { } missed)
        {
            bool isFull = mdidWin && crates.IsCrateSlotsFull();
            var state = isFull ? CrateRewardViewState.Full : CrateRewardViewState.Locked;
            crateRewardView.Init(missed, state, targetCrate: null, rewardShowCallback: null, customData: null);
        }
    }

    static CrateData? FindMissedCrate(CrateManager crates, GameEndResponse response)
    {
        var missed = response.missedRewards?.Select(reward => crates.GetCrate(reward.ItemId));
        return missed?.FirstOrDefault(crate => crate != null);
    }

    void OnCrateAnimationShown()
    {
        UnseenRewards.OnCrateSeen();
        ShowCrateSlots().Forget();
    }

    /// <param name="rewardIndex">Slot that is shown empty, because its new crate will fly into it; -1 for none.</param>
    async Task ShowCrateSlots(int rewardIndex = -1)
    {
        CrateTutorial.Instance?.ShowCrateReminder(show: true);
        await FillCrateSlots(emptySlot: rewardIndex, claimed: null).For(this);
        ShowClaimBtn();
    }

    /// <summary>
    /// Called when a crate becomes ready while the screen is open. Lets the player open it here. After that, the list of players appears.
    /// </summary>
    void InitializeCrateUI()
    {
        FillCrateSlots(emptySlot: -1, claimed: OnCrateClaimed).Forget();
        ShowClaimBtn();
    }

    /// <param name="emptySlot">Slot that is shown empty; -1 for none.</param>
    /// <param name="claimed">Called when the player has opened a crate and seen its contents. Replaces the callback of the last call, even if null.</param>
    Task FillCrateSlots(int emptySlot, Action<bool>? claimed) =>
        m_crateSlotsView.Init(crateClaimedCallback: claimed, onTimerEnded: InitializeCrateUI, hideInfo: HidesCrateInfo, excludeSlot: emptySlot);

    /// <param name="claimed">False if the player has left the crate's contents for another screen. The crate is claimed in any case.</param>
    void OnCrateClaimed(bool claimed)
    {
        if (claimed) showPlayerInfo();
    }

    void ShowClaimBtn() => m_nextBtn.Text = HasCratesToOpen ? CLAIM : NEXT;

    Task FillPass() => RunningPass is null ? Task.CompletedTask : mPass.FillByMatch();

    /// <summary>Claims finished missions, and then shows a new level of the pass. If the player stays on this screen, may also offer a crate.</summary>
    async Task CheckForNewBattlePassLevel()
    {
        if (actor.IsSpectator()) return;
        await ClaimMissions();
        // The player can read the list before anything covers it.
        await Clock.Delay(kReadTime).For(this);
        while (this.IsAlive() && !isLeaving && !CanBeCovered()) await Task.Yield();
        if (!this.IsAlive() || mReplay.HasPressed) return;
        // Players who are leaving for another match see the new level, too. If the player is going home, GoHome has shown the level and reset mHasNewPassLevel.
        if (mHasNewPassLevel) await ShowNewBattlePassLevel().For(this);
        if (!isLeaving) ShowCratePopup();
    }

    /// <summary>Claims finished missions, and then checks for a new level of the pass, which the points of the missions may have reached.</summary>
    async Task ClaimMissions()
    {
        if (RunningPass != null)
        {
            await Game.BattlePassManager.AutoClaim();
            await FillPass();
        }
        bool hasNewLevel = BattlePassRewardPopup.CheckForNewLevel();
        // Players who have left, or are leaving, see the level on the home screen.
        mHasNewPassLevel = hasNewLevel && this.IsAlive() && !isLeaving;
    }

    async Task ShowNewBattlePassLevel()
    {
        if (!mHasNewPassLevel) return;
        mHasNewPassLevel = false;
        await BattlePassRewardPopup.Open();
    }

    /// <summary>Offers winners with full slots a crate that they can open at once, unless the home screen will make that offer next.</summary>
    void ShowCratePopup()
    {
        if (OfferPopupManager.IsSilent) return;
        if (!Game.ProfileManager.LastMatchWon || !m_crateSlotsView.IsCratSlotsFull()) return;
        if (OfferPopupManager.Instance.GetNextOfferId() == OfferPopupManager.crateId) return;
        var showOffer = OfferPopupManager.ShowCrates();
        showOffer?.Invoke();
    }

    /// <summary>If a hero can be upgraded, shows that hero in place of the crates, unless the player should attend to the crates first.</summary>
    void CheckUpgradeAvatarInfo()
    {
        upgradeAvatarScript.Node.Active = false;
        if (!isShowPlayerInfo || actor.IsSpectator()) return;
        bool areCratesFirst = HidesCrateInfo || Game.CrateManager?.GetCrateSlotToUnlock() != null;
        var ready = areCratesFirst ? [] : UpgradeNotice.ReadyHeroes();
        m_crateSlotsView.Node.Active = ready.Count == 0;
        if (ready.Count > 0) upgradeAvatarScript.ShowNotification(UpgradeNotice.Pick(ready));
    }

    /// <summary>Moves the player's figure aside and shows the list of players.</summary>
    void SetPlayerCardsView()
    {
        string? me = Game.GameData.GetCurrentGamePlayer()?.Id;
        // The view sorts the players by rank or score, and keeps this order for ties.
        var players = (Game.GameData.MatchPlayers() ?? []).OrderByDescending(player => player.Id == me)
            .ThenByDescending(player => player.InGameStatus != PlayerInGameStatus.LEFT);
        var winners = Game.Mode == GameMode.BATTLE_ROYALE ? Room.GetPlaces() : null;
        m_playerContentHolder.Active = true;
        var template = winners is null ? m_playerInfoHolderScrollFormat : m_playerInfoHolderBattleRoyaleFormat;
        var view = template.Make(m_playerContentHolder).Get<QZGameEndPlayerCardsView>()!;
        view.InitializePlayerCardsView(players, playerScoreDict: null, playerSquadDict: null, mPlayerKillScoreDict, sMvpPlayerID, winners);
        mMe.Rect!.SlideTo(sFigurePlace.X, sFigurePlace.Y, kStepAsideTime);
        var list = m_playerContentHolder.Rect!;
        float shownY = list.Position.Y;
        list.Position = list.Position with { Y = shownY + kListHeight };
        list.SlideTo(x: null, shownY, kStepAsideTime).After(kSlideTime).With(Ease.OutBack);
    }

    void OnNextBtnTapped() => GoOn(claims: HasCratesToOpen);

    /// <summary>Called when the back key is pressed. Does the same as the button NEXT, but opens no crate.</summary>
    void OnBackKey()
    {
        if (m_nextBtn is { Interactable: true, Node.IsActive: true }) GoOn(claims: false);
    }

    void GoOn(bool claims)
    {
        if (Clock.AppNow < mOpenedAt + kIgnoreNextTime) return;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickPositive);
        if (claims)
        {
            OnClaimBtnTap().Forget();
            return;
        }
        LogFirstSteps(isShowPlayerInfo ? "Friends_Next" : "Reward_Next");
        // For new players, NEXT skips the list of players, where they could add friends.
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

    void ShowAgainButton()
    {
        if (mNextMatch == null) return;
        mReplay.Node.Active = false;
        mAgainBtn.Node.Active = true;
    }

    void OnAgainBtnTapped()
    {
        if (isLeaving || !RoomEntry.CheckConnectionOrShowAlert()) return;
        isLeaving = true;
        Game.SFS.LeaveGame(LeaveGameReason.CLIENT_REQUESTED_LEAVE, ErrorCode.NONE);
        mNextMatch!.TryLeave();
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
        // Otherwise the room could take the player along into its next match while they are still looking at a new pass level.
        Game.SFS.LeaveGame(LeaveGameReason.CLIENT_REQUESTED_LEAVE, ErrorCode.NONE);
        await ShowNewBattlePassLevel().For(this);
        // Finished missions are claimed when the list of players opens. If the player hasn't opened it, they are claimed now.
        if (!isShowPlayerInfo) ClaimMissions().Forget();
        Game.RestGameEndResponse();
        ReplayOffer.LogNextScreen("match_end_quit", "Home", "Home_Screen");
        Game.PlayerCanvasMode = PlayerCanvasMode.eGameOptionsMenu;
        UIManager.Instance.CloseScreen(ScreenId.TDMGameEndStatsScreenId);
        QZUIManager.Instance.GoHome(new ScreenNavigationArgs(showLoadingAnim: true, ScreenId.GameOptionScreenId) { shouldLeaveGameLobby = true });
    }
}
