using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>Leads through a match: the introduction of the squads, a look at the map, the fight, and the winners.</summary>
public sealed class PWMiniGameStateManager : GameStateActorListener
{
    const float kSpawnMarksTime = 2;
    /// <summary>Length in seconds of the last part of a round, in which the match can no longer be rejoined.</summary>
    const int kNoRejoinTime = 10;

    string m_currentStatus = "";

    /// <summary>Called with the status of the match once the fight has begun.</summary>
    public static Action<string>? OnMiniGameStateChanged { get; set; }

    State? Room => gm.GameData.State;
    /// <summary>The local player.</summary>
    Actor? myActor => Room.MyPlayer();
    bool IsWatching => myActor.IsSpectator();
    string RoundStatus => gm.Mode == GameMode.BATTLE_ROYALE ? Ids.BR_STATUS : Ids.TDM_STATUS;

    static PopUp.Id? RevealScreen => MatchFamilies.Current?.RevealScreen;

    public void SetCurrentStatus(Status? status)
    {
        if (status is not null) m_currentStatus = status.CurrentStatus;
    }

    /// <summary>Leads from the introduction of the squads to the fight.</summary>
    /// <remarks>Each <see cref="Wait.FrameEnd"/> lets the other components finish their frame before the next step.</remarks>
    public IEnumerator ProcessGameInitSequence()
    {
        yield return Wait.FrameEnd;
        yield return Wait.Until(() => m_currentStatus is Statuses.PW_SQUAD_REVEAL or Statuses.PW_MINIGAME_INIT or Statuses.PW_IN_MINIGAME);
        // A player who is disconnected during the introduction can rejoin too. The end is calculated again when the fight begins.
        if (!IsWatching)
        {
            gm.SaveSFSRoomCode();
            gm.SaveRoomEndTime(iTimerPassAway: 0);
        }
        yield return AttemptToShowSquadRevealScreen();
        yield return Wait.Until(() => PWGameManager.Instance is { IsInitialised: true });
        yield return Wait.FrameEnd;
        EnableControls(isActive: false);
        yield return Wait.FrameEnd;
        PanTheCamera();
        yield return Wait.Until(() => m_currentStatus is Statuses.PW_MINIGAME_INIT or Statuses.PW_IN_MINIGAME);
        yield return AttemptToResumeSquadRevealAnim();
        yield return Wait.FrameEnd;
        StartPlayerFollowCamera();
        yield return Wait.Until(() => m_currentStatus is Statuses.PW_IN_MINIGAME);
        CloseSquadRevealScreen();
        EnableControls(isActive: true);
        EnableHUD();
        EnableSquadArrows();
        if (PWGameManager.Instance is { } match)
        {
            match.mainPlayer?.InputController.AttemptToDisableSpawnHolders(kSpawnMarksTime);
            // The camera may still be on its way back from the look at the map.
            match.StartCameraFollowForMyPlayer();
            OnGameStatusInProgress();
            match.isReady = true;
        }
        SaveRoomStats();
        yield return Wait.FrameEnd;
        OnMiniGameStateChanged?.Invoke(m_currentStatus);
    }

    public IEnumerator AttemptToShowSquadRevealScreen()
    {
        yield return Wait.Seconds(0.5f);
        if (RevealScreen is { } screen && !Room.IsMatchOver()) UIManager.Instance.QueuePush(screen);
    }

    public IEnumerator AttemptToResumeSquadRevealAnim()
    {
        if (RevealScreen is not { } id) yield break;
        var screen = UIManager.Instance.GetScreen(id);
        if (screen is not IRevealScreen reveal) yield break;
        // The fight doesn't wait for an animation.
        yield return Wait.Until(() => reveal.IsTimelinePaused() || m_currentStatus == Statuses.PW_IN_MINIGAME || !screen.IsAlive());
        if (screen.IsAlive()) reveal.ResumeTimeLine();
    }

    public void EnableControls(bool isActive) => MyPumbleWarsManager.Instance?.EnableJoysitcks(isActive);

    public void PanTheCamera()
    {
        if (!IsWatching && PWGameManager.Instance is { } match) match.Run(match.PanningTheCamera());
    }

    public void StartPlayerFollowCamera()
    {
        if (IsWatching) return;
        SetFollowingMySelf();
        IngameOnboardingManager.GetInstance().ShowMsg(INGAME_PROMT_MSG.INTRO, delay: 2);
    }

    public void SetFollowingMySelf() => PWGameManager.Instance?.StartCameraFollowForMyPlayer();

    public void CloseSquadRevealScreen()
    {
        if (RevealScreen is { } screen) UIManager.Instance.CloseScreen(screen);
    }

    public void EnableHUD() => PumbleWarHUDManager.Instance?.HudInAnim();

    public void EnableSquadArrows() => SquardDirectionArrowScript.Instance?.AddMySquardTeam();

    public void OnGameStatusInProgress() => QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.InGame);

    /// <summary>Saves what a rejoin needs, and counts the match for the hint on how to revive. Does nothing for spectators.</summary>
    public void SaveRoomStats()
    {
        if (IsWatching) return;
        SaveRoomInfo(RoundStatus);
        // Without a squad there is nobody to revive.
        if (gm.Mode == GameMode.BATTLE_ROYALE && gm.IsSquadBRGameMode()) UpdateReviveFtueCounter();
    }

    void UpdateRejoinData()
    {
        // While disconnected, the saved data must stay as it is. After an eliminated player has received their rewards, nothing is saved any more.
        if (gm.SFS.IsConnectedToGameRoom() && gm.GetSFSRoomCodeToRejoin().Length > 0) SaveRoomInfo(RoundStatus);
    }

    public void SaveRoomInfo(string statusId)
    {
        if (Room.Game().FindOne<Status>(Types.STATUS, statusId) is not { } round) return;
        gm.SaveSFSRoomCode();
        if (Room.Game().GetTimer(round.TimerId) is not { } timer) return;
        int secondsPassed = (timer.TimeFull - timer.TimeLeft) / 1000;
        // Counts the last part of the round as passed already, so that the time to rejoin ends before it.
        gm.SaveRoomEndTime(iTimerPassAway: secondsPassed + kNoRejoinTime);
    }

    public void UpdateReviveFtueCounter()
    {
        if (gm.ProfileManager is { } profile) profile.ReviveFtueCount++;
    }

    /// <summary>Shows the winners at once to a player who joins or rejoins after the end.</summary>
    public void ShowVictoriScreenForSpectatorGameAllReadyEnded(Status? status)
    {
        if (status?.CurrentStatus is Statuses.PW_SCORE_UPDATE or Statuses.PW_GAME_END) ShowWinners();
    }

    protected override void OnFirstFrame()
    {
        var status = Room.Game().FindOne<Status>(Types.STATUS, Ids.PUMBLE_WAR_STATUS);
        SetCurrentStatus(status);
        Run(ProcessGameInitSequence());
        Schedule(UpdateRejoinData, after: MatchLine.SaveInterval, every: MatchLine.SaveInterval);
        // After a rejoin, the match has usually begun already. The sequence calls SaveRoomStats again when the fight is on, so such a match counts twice
        // for the hint on how to revive.
        bool hasBegun = m_currentStatus is Statuses.PW_MINIGAME_INIT or Statuses.PW_IN_MINIGAME;
        if (hasBegun) SaveRoomStats();
        ShowVictoriScreenForSpectatorGameAllReadyEnded(status);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        UIManager.Instance?.CloseScreen(ScreenId.GameOverPopupId, playAnimation: false);
        // If the player leaves during the introduction of the squads, its screen must not stay open on the home screen.
        if (RevealScreen is { } reveal) UIManager.Instance?.CloseScreen(reveal, playAnimation: false);
    }

    protected override void OnPaused(bool paused)
    {
        if (!paused && gm.SFS.IsConnectedToGameRoom()) SetCurrentStatus(Room.Game().FindOne<Status>(Types.STATUS, Ids.PUMBLE_WAR_STATUS));
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated is not { Type: Types.STATUS, Data: Status status }) return;
        if (e.CompUpdated.Id == Ids.PUMBLE_WAR_STATUS)
        {
            SetCurrentStatus(status);
            bool wasDecided = e.OldCompData is Status { CurrentStatus: Statuses.PW_SCORE_UPDATE };
            if (status.CurrentStatus == Statuses.PW_SCORE_UPDATE && !wasDecided) ShowWinners();
        }
        else if (e.CompUpdated.Id == Ids.TDM_STATUS && status.CurrentStatus == Statuses.TDM_ROUND_END)
        {
            ShowMatchOver();
        }
    }

    void ShowMatchOver()
    {
        string text = QZ_UI_Screen_Strings.MATCH_OVER;
        if (Room.GetWinnerComp()?.WinReason == WinnerReason.SCOREDIFF)
            text = $"{text}\n{QZ_UI_Screen_Strings.SCORE_DIFFERENCE_MORE_THAN} {Room.GetTeamScoreDiffToWin()}.";
        GameOverPopup.Open(text);
    }

    void ShowWinners()
    {
        if (gm.Mode == GameMode.BATTLE_ROYALE) BattleRoyaleVictoryScreen.Open();
        else UIManager.Instance.QueuePush(ScreenId.TDMVictoryScreenId);
        foreach (var character in Cast.Characters.ToArray()) character.Node.Destroy();
        MyPumbleWarsManager.Instance?.SetVolume(0);
    }
}
