using Maps;
using Protocol.Rooms;
using QZ.Core;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>Reacts to the events of a hidden-role match: opens and closes screens, updates the figures and shows messages.</summary>
public sealed class MatchNews : Component
{
    const float kMsPerSecond = 1000;
    const float kCaptureOverlayTime = 2.5f, kTasksDoneDelay = 2, kGhostHintDelay = 3.2f, kNoiseWarningDelay = 1, kEndWarningDelay = 1;
    /// <summary>Seconds to wait before a second message, so that the first one can be read.</summary>
    const float kNextMessageDelay = 5;

    /// <summary>Screens of the running match, which are closed when it ends.</summary>
    internal static readonly IReadOnlyList<PopUp.Id> RoundScreens =
    [
        ScreenId.RoleRevealScreenId, ScreenId.MeetingScreenId, ScreenId.EjectScreenId, ScreenId.PlayerKilledPopUpId,
        ScreenId.DeadBodyReportedPopUpId, ScreenId.EmergencyMettingCalledPopUpId, ScreenId.PlayerCapturedPopUpId,
    ];

    /// <summary>Ids of the players who are known to have finished their tasks.</summary>
    readonly HashSet<string> mFinishedIds = [];
    GameStatus mLastStatus;
    bool mHasWarnedOfNoise;

    /// <summary>True until the player was told what they can do now that all of their tasks are done.</summary>
    bool isFirstPlayerCompleteAllTasksMsgShow = true;

    static GameManager Game => GameManager.GetInstance();
    static Player? Me => Game.GameData.GetMyPlayer();
    static GameSceneManager? Scene => GameSceneManager.Instance;
    static UIManager Screens => UIManager.Instance;

    protected override void OnEnabled() => Game.RaiseEvent += OnGameEvent;

    protected override void OnDisabled() => Game.RaiseEvent -= OnGameEvent;

    void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        if (Scene is not { startCallDone: true } || Game.GameData.Game is not { } room) return;
        switch (gameEvent)
        {
            case GameStatusUpdatedEvent: OnStatus(room); break;
            case FullStateRefreshEvent:
                Scene.ReInitGame();
                mFinishedIds.UnionWith(FinishedPlayers(room).Select(player => player.Id));
                break;
            case PlayerKilledEvent killed: OnKilled(room, killed); break;
            case PlayerReportedBodyEvent report:
                ShowMeetingNews(ScreenId.DeadBodyReportedPopUpId, room.FindPlayer(report.BodyId), room.FindPlayer(report.ReporterId),
                    report.BodyReportedAnimationTimeout);
                break;
            case PlayerEmergencyCalledEvent call:
                ShowMeetingNews(ScreenId.EmergencyMettingCalledPopUpId, room.FindPlayer(call.ById), by: null, call.EmergencyAnimationTimeout);
                break;
            case CapturedEvent caught:
                OnCaptured(room, room.FindPlayer(caught.RobberId), room.FindPlayer(caught.CopId));
                MatchTasks.Refresh?.Invoke();
                break;
            case ReleasedEvent freed:
                OnReleased(room.FindPlayer(freed.RobberId), room.FindPlayer(freed.ReleaserId));
                MatchTasks.Refresh?.Invoke();
                break;
            case PlayerInvincibilityEvent: MatchTasks.Refresh?.Invoke(); break;
            case NewChatEvent { PlayerChat: { } chat } when room.GameStatus == GameStatus.IN_PROGRESS: Speak(chat.PlayerId, chat.Message); break;
            case PlayerVotedEvent vote: QZ_InGameUIManager.GetMettingUIRef()?.UpdatePlayerVoted(vote.Id); break;
            case PlayerJoinedEvent:
                // The other figures stay as they are, e.g. in a hiding place or in the middle of an animation.
                Scene.People.AddMissing(room);
                MatchPeople.ShowGhosts();
                break;
            case PlayerLeftEvent left:
                QZ_InGameUIManager.GetMettingUIRef()?.UpdatePlayerLeft(left.Id);
                Scene.People.Remove(left.Id);
                break;
            case PlayerConnectedUpdatedEvent:
                foreach (var figure in MatchPeople.All) figure.RedrawConnectionStatus();
                break;
            case MazeStateUpdatedEvent when room.MazeState is { } maze:
                OnMazeStateUpdate(room, maze);
                MatchTasks.Refresh?.Invoke();
                break;
            case SabotageDoneEvent sabotage:
                Scene.Alarm.ActivateSabotage(sabotage.TaskId);
                MatchTasks.Refresh?.Invoke();
                break;
            case SabotageFixedEvent repair:
                Scene.Alarm.DeactivateSabotage(repair.TaskId);
                if (repair.FixedByPlayerId == Me?.Id) QZGameAnalyticsDataHandler.Instance.IncrementSabotageFixedCount(repair.TaskId);
                MatchTasks.Refresh?.Invoke();
                break;
            // Seekers and cops have no tasks. They get this event when they hear another player at work.
            case TaskCompletedEvent crime when Me is { IsDevil: true } && MatchTraits.Current.Hunters != HunterKind.Devils:
                InGameTaskManager.Instance?.ReportCrime(crime.TaskId);
                break;
            case TaskCompletedEvent done:
                UpdateTaskCompletedCount(done.TaskType);
                UpdateTaskBarAndTaskDoneTick();
                WarnOfNoise();
                break;
            case TaskbarUpdatedEvent:
                UpdateTaskBarAndTaskDoneTick();
                TellWhoHasFinished(room);
                break;
            case TaskFailedEvent or MyPlayerAutoCompleteStatusUpdatedEvent: UpdateTaskBarAndTaskDoneTick(); break;
            case AnimationDataEvent { AnimationData: { Type: AnimationType.EMOTE } emote }:
                Game.GetClassicFigure(emote.PlayerId)?.ShowEmote($"{emote.ReactionEmojiId}", emote.PumbleType);
                break;
        }
    }

    static void UpdateTaskCompletedCount(TaskType taskType)
    {
        if ((taskType is TaskType.SHORT or TaskType.LONG or TaskType.COMMON) && Me is { IsDevil: false } me) QZPlayerProfileInfoManager.CountTask(me.IsAlive);
    }

    /// <summary>Warns the player after their first task that its noise may attract seekers.</summary>
    void WarnOfNoise()
    {
        if (mHasWarnedOfNoise || Game.Mode != GameMode.HIDE_N_SEEK || Me is not { IsPumble: true, IsAlive: true }) return;
        mHasWarnedOfNoise = true;
        InGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Get("HIDER_HEARD"), kNoiseWarningDelay, hideDelay: 4);
    }

    /// <summary>Updates the tasks. When the player has done all of theirs, a message may tell them what they can do now.</summary>
    void UpdateTaskBarAndTaskDoneTick()
    {
        MatchTasks.Refresh?.Invoke();
        if (!isFirstPlayerCompleteAllTasksMsgShow || Me is not { IsPumble: true, IsCaptured: false, AllTasksDone: true } me || IsHelper) return;
        string message = Game.Mode switch
        {
            GameMode.COPS_N_ROBBERS => QZ_UI_Screen_Strings.YOU_HAVE_FINISHED_ALL_TASK,
            GameMode.HIDE_N_SEEK => ScriptLocalization.Get(me.IsAlive ? "HIDER_TASKS_DONE" : "GHOST_TASKS_DONE"),
            _ => "",
        };
        if (message.Length == 0) return;
        isFirstPlayerCompleteAllTasksMsgShow = false;
        InGameManager.Instance?.InitConsoleMessage(message, kTasksDoneDelay, hideDelay: 4);
    }

    /// <summary>True while the task list names the last robber with open tasks, whom the player can help.</summary>
    static bool IsHelper => InGameTaskManager.Instance?.LastUnfinishedRobber is not null;

    static IEnumerable<Player> FinishedPlayers(Game room) => room.Players.Where(player => player is { IsDevil: false, AllTasksDone: true });

    /// <summary>Shows that another player has just finished all tasks, unless there is something more important to read.</summary>
    void TellWhoHasFinished(Game room)
    {
        // Where devils hide among the players, this would prove that a player isn't one.
        if (MatchTraits.Current.Hunters == HunterKind.Devils || IsHelper) return;
        var friend = FinishedPlayers(room).FirstOrDefault(player => !mFinishedIds.Contains(player.Id));
        if (friend is null) return;
        mFinishedIds.Add(friend.Id);
        if (friend.IsMe) return;
        if (InGameManager.Instance is not { IsMessageShown: false } messages) return;
        bool haveOthersFinished = room.Players.TrueForAll(player => player.IsDevil || player.IsMe || player.AllTasksDone);
        bool areOnlyMineLeft = haveOthersFinished && Me is { IsPumble: true, IsSpectator: false, AllTasksDone: false };
        string term = Game.Mode == GameMode.COPS_N_ROBBERS ? "ALL_CRIMES_DONE" : "ALL_TASKS_DONE";
        string words = areOnlyMineLeft ? ScriptLocalization.Get("ONLY_MINE_LEFT") : ScriptLocalization.Format(term, NameOf(friend));
        messages.ShowMessageAbout(friend, words);
    }

    /// <summary>Opens the screens that the room's status needs, and closes those of the last status.</summary>
    public void OnStatus(Game room)
    {
        var last = mLastStatus;
        mLastStatus = room.GameStatus;
        float secondsLeft = room.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) ?? 0;
        // Players who are already shown at the table keep their seats.
        bool isShownFirstTime = last is not (GameStatus.MEETING_DISCUSSION or GameStatus.MEETING_VOTING or GameStatus.MEETING_VOTING_RESULTS);
        switch (room.GameStatus)
        {
            case GameStatus.MATCH_INIT: Screens.GetScreen<PlayerRoleInfoUI>(ScreenId.RoleRevealScreenId)?.ShowNewRole(); break;
            case GameStatus.IN_PROGRESS: OnGameStatusInProgress(last); break;
            case GameStatus.MEETING_DISCUSSION:
                if (isShownFirstTime) BeginMeeting();
                // The room has this status twice in a row: until the discussion begins, and during it.
                bool isBeforeDiscussion = room.NextStatus == GameStatus.MEETING_DISCUSSION;
                var phase = isBeforeDiscussion ? MeetingUI.MeetingState.InitialisingDiscussion : MeetingUI.MeetingState.Discussion;
                MeetingUI.ShowPhase(room, phase, isShownFirstTime, secondsLeft);
                break;
            case GameStatus.MEETING_VOTING:
                MeetingUI.ShowPhase(room, MeetingUI.MeetingState.Voting, isShownFirstTime, secondsLeft);
                break;
            case GameStatus.MEETING_VOTING_RESULTS:
                MeetingUI.ShowPhase(room, MeetingUI.MeetingState.Results, isShownFirstTime, secondsLeft, screen => screen.UpdateVotes(room.VotingResults));
                UIManager.PreloadImages(ScreenId.EjectScreenId);
                break;
            case GameStatus.MEETING_EJECTION when last != GameStatus.MEETING_EJECTION: OnEjection(room, secondsLeft); break;
            case GameStatus.GAME_END when last != GameStatus.GAME_END: OnGameEnd(); break;
        }
        MatchTasks.Refresh?.Invoke();
    }

    /// <summary>Warns pumbles and their ghosts if one or two more deaths lose the match. Called after a meeting, when everybody has seen who is left.</summary>
    static void WarnOfEnd()
    {
        if (HuntCount.DeathsUntilLoss is not (1 or 2) || Me is not { IsPumble: true, IsSpectator: false } me) return;
        string warning = HuntCount.DeathsUntilLoss == 1 ? "NEXT_ONE_LOSES" : "NEXT_TWO_LOSE";
        InGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Get(me.IsAlive ? warning : $"GHOST_{warning}"), kEndWarningDelay, hideDelay: 5);
    }

    static void OnGameStatusInProgress(GameStatus last)
    {
        Screens.GetScreen<PlayerRoleInfoUI>(ScreenId.RoleRevealScreenId)?.CloseUI(GameStatus.IN_PROGRESS);
        if (last is not GameStatus.IN_PROGRESS)
        {
            Screens.CloseScreen(ScreenId.MeetingScreenId);
            Screens.CloseScreen(ScreenId.EjectScreenId, playAnimation: false);
            MatchPeople.ResetPlayerPositionsToInitial();
            QZ_InGameUIManager.HideInMapUI();
            // The role screen returns to the map by itself when it closes.
            if (!Screens.IsOpen(ScreenId.RoleRevealScreenId)) Game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
            // The screen is dark now, and the large images of the meeting aren't needed for a while.
            if (last == GameStatus.MEETING_EJECTION) App.Tidy();
            if (last == GameStatus.MEETING_EJECTION && Game.Mode == GameMode.MURDER_MYSTERY) WarnOfEnd();
        }
        QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.InGame);
    }

    static void BeginMeeting()
    {
        QZ_InGameUIManager.HideInMapUI();
        Screens.CloseScreen(ScreenId.SettingScreen);
        VentManager.Instance?.ResetAllVent();
        Screens.GetScreen<PlayerRoleInfoUI>(ScreenId.RoleRevealScreenId)?.CloseDialog();
    }

    void OnKilled(Game room, PlayerKilledEvent killed)
    {
        if (room.FindPlayer(killed.VictimId) is not { } victim) return;
        var killer = room.FindPlayer(killed.KillerId);
        if (killer is { IsMe: true }) QZPlayerProfileInfoManager.TotalKills++;
        if (Game.GetClassicFigure(victim.Id) is PlayerController victimFigure)
        {
            (Game.GetClassicFigure(killed.KillerId) as PlayerController)?.MoveToKill(victimFigure);
            victimFigure.Die(spawnDeadBody: true);
        }
        if (Game.Mode == GameMode.HIDE_N_SEEK) TellFind(room, victim, killer);
        if (victim.IsMe)
        {
            VentManager.Instance?.ResetAllVent();
            OnMyPlayerDeath(victim, QZPlayerDeathReason.eKilledByImposter);
            OverlayDialog.ShowOverlayFor(ScreenId.PlayerKilledPopUpId, victim, killer, killed.KillAnimationTimeout / kMsPerSecond);
            if (Game.Mode == GameMode.HIDE_N_SEEK && victim is { IsDevil: false, AllTasksDone: false })
                InGameManager.Instance?.InitConsoleMessage(QZ_UI_Screen_Strings.PUMBLE_OBJ_MESSAGE, kGhostHintDelay, hideDelay: 4);
        }
        MatchPeople.ShowGhosts();
    }

    /// <summary>
    /// Shows which player was found and in which room, and frees their hiding place. Pumbles and their ghosts also learn when only one pumble is left.
    /// </summary>
    void TellFind(Game room, Player victim, Player? seeker)
    {
        HiddenManager.Instance?.ResetHiddenScriptFor(victim);
        InGameManager.Instance?.ShowFind(seeker, victim, RoomOfDeath(victim));
        int pumblesLeft = room.Players.Count(player => player is { IsDevil: false, IsAlive: true });
        if (pumblesLeft != 1 || Me is not { IsDevil: false, IsSpectator: false } me) return;
        string last = ScriptLocalization.Get(me.IsAlive ? "SELF_LAST_PUMBLE_ALIVE" : "LAST_PUMBLE_ALIVE");
        SayNext(last);
    }

    /// <summary>Name of the room in which the player died, in capitals; empty if it was outside of all rooms.</summary>
    static string RoomOfDeath(Player victim)
    {
        if (victim.DeadAt is not { } at) return "";
        var middle = new Vector2(at.GetPosX(), at.GetPosY()) + Feet.ToMiddle;
        return MapThings.RoomAt(middle) is { } room ? QZ_UtilityClass.GetRoomName(room.eRoomId).ToUpperInvariant() : "";
    }

    /// <summary>Shows a message after the current one.</summary>
    void SayNext(string words) => Schedule(() => InGameManager.Instance?.InitConsoleMessage(words, showDelay: 0, hideDelay: 4), kNextMessageDelay);

    /// <summary>Shows a chat message in a bubble above the player, unless they are hiding or not visible.</summary>
    static void Speak(string id, string words)
    {
        if (Game.GetClassicFigure(id) is PlayerController { pCurrPlayerState: not PlayerState.HideIn } figure && figure.Node.IsActive)
            figure.ShowBubble(Label.Escape(words));
    }

    void OnCaptured(Game room, Player? robber, Player? cop)
    {
        if (robber is null || Game.GetClassicFigure(robber.Id) is not PlayerController figure) return;
        if (robber.IsMe)
        {
            QZ_InGameUIManager.HideInMapUI();
            OverlayDialog.ShowOverlayFor(ScreenId.PlayerCapturedPopUpId, robber, cop, kCaptureOverlayTime);
        }
        // The cop may have been looking at the map when the robber ran into them.
        else if (cop is { IsMe: true }) QZ_InGameUIManager.HideInMapUI();
        if (figure.mainPlayer || Scene!.People.Sees(figure.Node.WorldPosition)) QZ_SoundManager.Instance.PlayAudioClip("Knockout");
        figure.UpdatePlayerState(PlayerState.Capture);
        int freeRobbers = room.Players.Count(player => player is { IsDevil: false, IsCaptured: false });
        TellCapture(robber, cop, freeRobbers);
    }

    /// <summary>Shows a message about a capture if it matters to the local player.</summary>
    void TellCapture(Player robber, Player? cop, int freeRobbers)
    {
        if (InGameManager.Instance is not { } messages || Me is not { } me) return;
        if (me.IsDevil) TellCop(messages, robber, cop, freeRobbers);
        // The overlay has already told the captured player.
        else if (!robber.IsMe) TellOtherRobber(messages, me, robber, freeRobbers);
    }

    void TellCop(InGameManager messages, Player robber, Player? cop, int freeRobbers)
    {
        bool isOneLeft = freeRobbers == 1;
        if (cop is { IsMe: false })
        {
            messages.ShowMessageAbout(robber, ScriptLocalization.Format("COP_CAUGHT", NameOf(cop), NameOf(robber)));
            if (isOneLeft) SayNext(ScriptLocalization.Get("LAST_ROBBER_LEFT"));
            return;
        }
        // When nobody is free any more, the match ends, or goes on only for a race in the maze.
        bool isAnybodyFree = freeRobbers > 0;
        if (isOneLeft) messages.InitConsoleMessage(ScriptLocalization.Get("LAST_ROBBER_LEFT"), showDelay: 0, hideDelay: 4);
        else if (isAnybodyFree && cop is { IsMe: true }) messages.ShowMessageAbout(robber, ScriptLocalization.Format("I_CAUGHT", NameOf(robber)));
    }

    static void TellOtherRobber(InGameManager messages, Player me, Player robber, int freeRobbers)
    {
        if (freeRobbers == 1)
        {
            string warning = me.IsCaptured ? "LAST_ROBBER_LEFT" : "SELF_LAST_ROBBER_LEFT";
            messages.InitConsoleMessage(ScriptLocalization.Get(warning), showDelay: 0, hideDelay: 4);
        }
        else if (!me.IsCaptured) messages.ShowMessageAbout(robber, QZ_UI_Screen_Strings.HOLDING_CELL_TO_RESCUE_THEM);
    }

    static string NameOf(Player player) => ClassicLooks.NameOf(player, limit: 14);

    static void OnReleased(Player? robber, Player? friend)
    {
        if (robber is null || Game.GetClassicFigure(robber.Id) is not PlayerController figure) return;
        figure.UpdatePlayerState(PlayerState.Release);
        if (robber.IsMe || friend is { IsMe: true }) QZ_SoundManager.Instance.PlayAudioClip("Door_Open");
        if (Me is { IsDevil: true }) InGameManager.Instance?.InitConsoleMessage(QZ_UI_Screen_Strings.GOT_RESCUED_PROTECT_CELL, showDelay: 0, hideDelay: 4);
        else if (robber.IsMe)
        {
            string words = friend is null ? ScriptLocalization.Get("FREE_AGAIN") : ScriptLocalization.Format("FREED_BY", NameOf(friend));
            InGameManager.Instance?.ShowMessageAbout(friend, words, stays: 5);
        }
        else if (friend is { IsMe: true }) InGameManager.Instance?.ShowMessageAbout(robber, ScriptLocalization.Format("I_FREED", NameOf(robber)));
    }

    /// <summary>Called when the maze changes its status. In murder mystery everybody has to run through it, and the last player is ejected.</summary>
    static void OnMazeStateUpdate(Game room, MazeState maze)
    {
        bool isMystery = Game.Mode == GameMode.MURDER_MYSTERY;
        switch (maze.MazeStatus)
        {
            case MazeStatus.STARTING when isMystery && Me is { IsSpectator: false }:
                QZ_InGameUIManager.HideInMapUI();
                MazeInitDialogUI.ShowMazeSaboatgeScreen(QZ_UI_Screen_Strings.MAZE_SABOTAGE_INITIATED, room.TimeLeftForTimerType(TimerType.MAZE_TIMER) ?? 0);
                break;
            case MazeStatus.IN_MAZE:
                Screens.CloseScreen(ScreenId.SabotageScreenId);
                VentManager.Instance?.VentOutDueToMazeSabotage();
                QZGameAnalyticsDataHandler.Instance.TotalMazeSabotageInitiated++;
                break;
            case MazeStatus.IN_MAZE_EJECTION:
                // In murder mystery the room names the last player, who is ejected, and in the prison the first one, who is released.
                bool isNamed = maze.PlayerId == Me?.Id;
                bool haveIWon = isMystery ? !isNamed : isNamed;
                if (haveIWon) QZGameAnalyticsDataHandler.Instance.TotalMazeSabotageFixed++;
                if (!isMystery) TellWhoEscaped(room, maze);
                break;
            case MazeStatus.IN_COOLDOWN when isMystery && room.FindPlayer(maze.PlayerId) is { } last:
                Eject(last, QZPlayerDeathReason.eEjectedByMazeSabotage);
                break;
        }
    }

    /// <summary>Shows the name of the robber who has escaped through the maze. Players in the maze learn it from the maze's own message.</summary>
    static void TellWhoEscaped(Game room, MazeState maze)
    {
        if (maze.Has(Me?.Id) || room.FindPlayer(maze.PlayerId) is not { } free) return;
        InGameManager.Instance?.ShowMessageAbout(free, ScriptLocalization.Format("PLAYER_HAS_FINISHED_ESCAPED", NameOf(free)));
    }

    static void Eject(Player? ejected, QZPlayerDeathReason reason)
    {
        if (ejected is { IsMe: true }) OnMyPlayerDeath(ejected, reason);
        if (Game.GetClassicFigure(ejected?.Id) is PlayerController figure) figure.Die(spawnDeadBody: false);
        MatchPeople.ShowGhosts();
    }

    static void OnMyPlayerDeath(Player me, QZPlayerDeathReason reason)
    {
        QZGameAnalyticsDataHandler.Instance.PlayerDeathReason = reason;
        Scene!.People.SeeThroughWalls();
        QZ_InGameUIManager.HideInMapUI();
        MatchTasks.Refresh?.Invoke();
        QZ_GameEventHandler.Instance().TriggerOnPlayerDeadEvent(me.DeadReason);
    }

    static void ShowMeetingNews(PopUp.Id overlay, Player? about, Player? by, long time)
    {
        BeginMeeting();
        Game.PlayerCanvasMode = PlayerCanvasMode.eInGameUI;
        QZ_SoundManager.Instance.PlayAudioClip(overlay == ScreenId.DeadBodyReportedPopUpId ? "Whistle" : "Buzzer_Press");
        OverlayDialog.ShowOverlayFor(overlay, about, by, time / kMsPerSecond);
    }

    static void OnEjection(Game room, float secondsLeft)
    {
        var ejected = room.FindPlayer(room.Ejected);
        Eject(ejected, QZPlayerDeathReason.eEjectedDueToVotes);
        // The map appears again after the ejection, so its textures are loaded now.
        if (MapThings.Layout is { } house) MapView.Prepare(house);
        if (QZ_InGameUIManager.GetMettingUIRef() is { } table) ShowEjected(table);
        // A player who has just rejoined doesn't have the meeting open yet.
        else MeetingUI.ShowPhase(room, MeetingUI.MeetingState.Results, isShownFirstTime: true, secondsLeft, ShowEjected);

        void ShowEjected(MeetingUI meeting)
        {
            meeting.Timeout = secondsLeft;
            meeting.ShowEjectedInfo(EjectionNotice.IsTie(room.VotingResults), ejected, room.DevilsLeft, room.MeetingCalledBy);
        }
    }

    static void OnGameEnd()
    {
        // The result shows the robbers outside in the yard, without the HUD of the prison.
        if (Game is { Mode: GameMode.COPS_N_ROBBERS, Map: GameMap.PRISON, GameData.Game.Winner: Protocol.Rooms.PlayerRole.PUMBLE }) Scene!.CloseAllCanvases();
        QZ_InGameUIManager.HideInMapUI();
        VentManager.Instance?.ResetAllVent();
        foreach (var id in RoundScreens) Screens.CloseScreen(id, playAnimation: false);
        ClassicScene.ClearForResults();
        Game.PlayerCanvasMode = PlayerCanvasMode.eInGameUI;
        if (Me is { IsSpectator: false } me)
        {
            var mySide = me.IsDevil ? Protocol.Rooms.PlayerRole.DEVIL : Protocol.Rooms.PlayerRole.PUMBLE;
            // Without a winner everybody has lost.
            bool haveIWon = Game.GameData.Game?.Winner == mySide;
            GameDataAnalyticsHandler.Instance.SendMatchEndAnalyticsEvents(haveIWon);
        }
        App.Tidy();
        Screens.QueuePush(ScreenId.GameEndScreenId);
    }
}
