using Maps;
using Protocol.Rooms;
using QZ.Core;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>Turns what the room tells into what I see.</summary>
public sealed class MatchNews : Component
{
    const float kSecond = 1000;
    const float kCaptureShows = 2.5f, kDoneAfter = 2, kGhostHelps = 3.2f, kHeardAfter = 1, kWarnsAfter = 1;

    /// <summary>What opens and closes while a round lasts.</summary>
    internal static readonly IReadOnlyList<PopUp.Id> RoundScreens =
    [
        ScreenId.RoleRevealScreenId, ScreenId.MeetingScreenId, ScreenId.EjectScreenId, ScreenId.PlayerKilledPopUpId,
        ScreenId.DeadBodyReportedPopUpId, ScreenId.EmergencyMettingCalledPopUpId, ScreenId.PlayerCapturedPopUpId,
    ];

    /// <summary>Who has done all his tasks, as far as I have been told.</summary>
    readonly HashSet<string> mThrough = [];
    GameStatus mShown;
    bool isFirstPlayerCompleteAllTasksMsgShow = true, mKnowsOfEars;

    static GameManager Game => GameManager.GetInstance();
    static Player? Me => Game.GameData.GetMyPlayer();
    static GameSceneManager? Scene => GameSceneManager.Instance;
    static UIManager Screens => UIManager.Instance;

    protected override void OnEnabled() => Game.RaiseEvent += OnGameEvent;

    protected override void OnDisabled() => Game.RaiseEvent -= OnGameEvent;

    void OnGameEvent(string name, CoreEvent? told)
    {
        if (Scene is not { startCallDone: true } || Game.GameData.Game is not { } room) return;
        switch (told)
        {
            case GameStatusUpdatedEvent: OnStatus(room); break;
            case FullStateRefreshEvent:
                Scene.ReInitGame();
                mThrough.UnionWith(Through(room).Select(player => player.Id));
                break;
            case PlayerKilledEvent killed: OnKilled(room, killed); break;
            case PlayerReportedBodyEvent report:
                ShowMeetingNews(ScreenId.DeadBodyReportedPopUpId, room.FindPlayer(report.BodyId), room.FindPlayer(report.ReporterId),
                    report.BodyReportedAnimationTimeout);
                break;
            case PlayerEmergencyCalledEvent call:
                ShowMeetingNews(ScreenId.EmergencyMettingCalledPopUpId, room.FindPlayer(call.ById), null, call.EmergencyAnimationTimeout);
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
                // the others stay as they are: in a cupboard, in chains or on their way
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
            case TaskCompletedEvent crime when Me is { IsDevil: true } && MatchTraits.Current.Hunters != HunterKind.Devils:
                InGameTaskManager.Instance?.TellCrime(crime.TaskId);
                break;
            case TaskCompletedEvent done:
                UpdateTaskCompletedCount(done.TaskType);
                UpdateTaskBarAndTaskDoneTick();
                WarnOfEars();
                break;
            case TaskbarUpdatedEvent:
                UpdateTaskBarAndTaskDoneTick();
                TellWhoIsThrough(room);
                break;
            case TaskFailedEvent or MyPlayerAutoCompleteStatusUpdatedEvent: UpdateTaskBarAndTaskDoneTick(); break;
            case AnimationDataEvent { AnimationData: { Type: AnimationType.EMOTE } emote }:
                Game.GetClassicFigure(emote.PlayerId)?.ShowEmote($"{emote.ReactionEmojiId}", emote.PumbleType);
                break;
        }
    }

    static void UpdateTaskCompletedCount(TaskType taskType)
    {
        if (taskType is TaskType.SHORT or TaskType.LONG or TaskType.COMMON && Me is { IsDevil: false } me) QZPlayerProfileInfoManager.CountTask(me.IsAlive);
    }

    /// <summary>Who has been at work for the first time learns that seekers come after the noise.</summary>
    void WarnOfEars()
    {
        if (mKnowsOfEars || Game.Mode != GameMode.HIDE_N_SEEK || Me is not { IsPumble: true, IsAlive: true }) return;
        mKnowsOfEars = true;
        InGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Get("HIDER_HEARD"), kHeardAfter, 4);
    }

    /// <summary>Where the roles are open, who has done all of his hears once what is left for him.</summary>
    void UpdateTaskBarAndTaskDoneTick()
    {
        MatchTasks.Refresh?.Invoke();
        if (!isFirstPlayerCompleteAllTasksMsgShow || Me is not { IsPumble: true, IsCaptured: false, AllTasksDone: true } me || IsHelper) return;
        string left = Game.Mode switch
        {
            GameMode.COPS_N_ROBBERS => QZ_UI_Screen_Strings.YOU_HAVE_FINISHED_ALL_TASK,
            GameMode.HIDE_N_SEEK => ScriptLocalization.Get(me.IsAlive ? "HIDER_TASKS_DONE" : "GHOST_TASKS_DONE"),
            _ => "",
        };
        if (left.Length == 0) return;
        isFirstPlayerCompleteAllTasksMsgShow = false;
        InGameManager.Instance?.InitConsoleMessage(left, kDoneAfter, 4);
    }

    /// <summary>A line that stays tells me for whom I can do what.</summary>
    static bool IsHelper => InGameTaskManager.Instance?.AllHangsOn is not null;

    static IEnumerable<Player> Through(Game room) => room.Players.Where(player => player is { IsDevil: false, AllTasksDone: true });

    /// <summary>His head in the bar above has just got a tick.</summary>
    void TellWhoIsThrough(Game room)
    {
        if (MatchTraits.Current.Hunters == HunterKind.Devils || IsHelper) return;
        if (Through(room).FirstOrDefault(player => mThrough.Add(player.Id)) is not { IsMe: false } friend) return;
        string words = ScriptLocalization.Format(Game.Mode == GameMode.COPS_N_ROBBERS ? "ALL_CRIMES_DONE" : "ALL_TASKS_DONE", NameOf(friend));
        if (Me is { IsPumble: true, IsSpectator: false, AllTasksDone: false }
            && room.Players.TrueForAll(player => player.IsDevil || player.IsMe || player.AllTasksDone))
            words = ScriptLocalization.Get("ONLY_MINE_LEFT");
        if (InGameManager.Instance is { IsSpeaking: false } line) line.TellOf(friend, words);
    }

    /// <summary>Opens what a status needs, and shuts what the last one had opened.</summary>
    public void OnStatus(Game room)
    {
        var last = mShown;
        mShown = room.GameStatus;
        float left = room.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) ?? 0;
        bool isSoon = room.NextStatus == GameStatus.MEETING_DISCUSSION;
        // whoever sits at the table already keeps his seat
        bool isFirst = last is not (GameStatus.MEETING_DISCUSSION or GameStatus.MEETING_VOTING or GameStatus.MEETING_VOTING_RESULTS);
        switch (room.GameStatus)
        {
            case GameStatus.MATCH_INIT: Screens.GetScreen<PlayerRoleInfoUI>(ScreenId.RoleRevealScreenId)?.ShowNewRole(); break;
            case GameStatus.IN_PROGRESS: OnGameStatusInProgress(last); break;
            case GameStatus.MEETING_DISCUSSION:
                if (isFirst) BeginMeeting();
                MeetingUI.ShowMeetingUI(room, start: isSoon, isVotingResults: false, isFirst, left);
                break;
            case GameStatus.MEETING_VOTING:
                MeetingUI.ShowMeetingUI(room, start: true, isVotingResults: true, isFirst, left);
                break;
            case GameStatus.MEETING_VOTING_RESULTS:
                MeetingUI.ShowMeetingUI(room, start: false, isVotingResults: true, isFirst, left, screen => screen.UpdateVotes(room.VotingResults));
                UIManager.ReadPictures(ScreenId.EjectScreenId);
                break;
            case GameStatus.MEETING_EJECTION when last != GameStatus.MEETING_EJECTION: OnEjection(room, left); break;
            case GameStatus.GAME_END when last != GameStatus.GAME_END: OnGameEnd(); break;
        }
        MatchTasks.Refresh?.Invoke();
    }

    /// <summary>After the table, where all have seen who is left; a ghost learns that he still counts.</summary>
    static void WarnOfEnd()
    {
        if (HuntCount.UntilLost is not (1 or 2) || Me is not { IsPumble: true, IsSpectator: false } me) return;
        string warning = HuntCount.UntilLost == 1 ? "NEXT_ONE_LOSES" : "NEXT_TWO_LOSE";
        InGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Get(me.IsAlive ? warning : $"GHOST_{warning}"), kWarnsAfter, 5);
    }

    static void OnGameStatusInProgress(GameStatus last)
    {
        Screens.GetScreen<PlayerRoleInfoUI>(ScreenId.RoleRevealScreenId)?.CloseUI(GameStatus.IN_PROGRESS);
        if (last is not GameStatus.IN_PROGRESS)
        {
            Screens.CloseScreen(ScreenId.MeetingScreenId);
            Screens.CloseScreen(ScreenId.EjectScreenId, false);
            MatchPeople.ResetPlayerPositionsToInitial();
            QZ_InGameUIManager.HideInMapUI();
            if (!Screens.IsOpen(ScreenId.RoleRevealScreenId)) Game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
            // it is dark just now, and the great pictures of the table are not needed for a while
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
        if (room.FindPlayer(killed.KillerId) is { IsMe: true }) QZPlayerProfileInfoManager.TotalKills++;
        var figure = Game.GetClassicFigure(victim.Id) as PlayerController;
        var killer = Game.GetClassicFigure(killed.KillerId) as PlayerController;
        if (figure != null)
        {
            killer?.MoveToKill(figure);
            figure.Die(true);
        }
        if (Game.Mode == GameMode.HIDE_N_SEEK) TellFind(room, victim, room.FindPlayer(killed.KillerId));
        if (victim.IsMe)
        {
            VentManager.Instance?.ResetAllVent();
            OnMyPlayerDeath(victim, QZPlayerDeathReason.eKilledByImposter);
            OverlayDialog.ShowOverlayFor(ScreenId.PlayerKilledPopUpId, victim, room.FindPlayer(killed.KillerId), killed.KillAnimationTimeout / kSecond);
            if (Game.Mode == GameMode.HIDE_N_SEEK && victim is { IsDevil: false, AllTasksDone: false })
                InGameManager.Instance?.InitConsoleMessage(QZ_UI_Screen_Strings.PUMBLE_OBJ_MESSAGE, kGhostHelps, 4);
        }
        MatchPeople.ShowGhosts();
    }

    /// <summary>Everybody hears who was found, and where.</summary>
    void TellFind(Game room, Player victim, Player? seeker)
    {
        HiddenManager.Instance?.ResetHiddenScriptFor(victim);
        string where = victim.DeadAt is { } at && MapThings.RoomAt(new Vector2(at.GetPosX(), at.GetPosY()) + Feet.ToMiddle) is { } place
            ? QZ_UtilityClass.GetRoomName(place.eRoomId).ToUpperInvariant() : "";
        InGameManager.Instance?.TellFind(seeker, victim, where);
        if (Me is not { IsDevil: false, IsSpectator: false } me || room.Players.Count(player => player is { IsDevil: false, IsAlive: true }) != 1) return;
        string last = ScriptLocalization.Get(me.IsAlive ? "SELF_LAST_PUMBLE_ALIVE" : "LAST_PUMBLE_ALIVE");
        SayNext(last);
    }

    /// <summary>After the news that stand there now.</summary>
    void SayNext(string words) => Schedule(() => InGameManager.Instance?.InitConsoleMessage(words, 0, 4), 5);

    /// <summary>What somebody says whom I see stands over his head.</summary>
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
            OverlayDialog.ShowOverlayFor(ScreenId.PlayerCapturedPopUpId, robber, cop, kCaptureShows);
        }
        // he ran into my arms while I looked at the map
        else if (cop is { IsMe: true }) QZ_InGameUIManager.HideInMapUI();
        if (figure.mainPlayer || Scene!.People.Sees(figure.Node.WorldPosition)) QZ_SoundManager.Instance.PlayAudioClip("Knockout");
        figure.UpdatePlayerState(PlayerState.Capture);
        TellCapture(robber, cop, room.Players.Count(player => player is { IsDevil: false, IsCaptured: false }));
    }

    /// <summary>Cops hear who did it, robbers what they can do now. Who sits in a cell hears only of the last one left.</summary>
    void TellCapture(Player robber, Player? cop, int free)
    {
        if (InGameManager.Instance is not { } line || Me is not { } me) return;
        if (me.IsDevil && cop is { IsMe: false })
        {
            line.TellOf(robber, ScriptLocalization.Format("COP_CAUGHT", NameOf(cop), NameOf(robber)));
            if (free == 1) SayNext(ScriptLocalization.Get("LAST_ROBBER_LEFT"));
            return;
        }
        // the great picture has told me
        if (robber.IsMe) return;
        bool isAtLarge = me is { IsDevil: false, IsCaptured: false };
        if (free == 1) line.InitConsoleMessage(ScriptLocalization.Get(isAtLarge ? "SELF_LAST_ROBBER_LEFT" : "LAST_ROBBER_LEFT"), 0, 4);
        else if (isAtLarge) line.TellOf(robber, QZ_UI_Screen_Strings.HOLDING_CELL_TO_RESCUE_THEM);
        else if (free > 0 && cop is { IsMe: true }) line.TellOf(robber, ScriptLocalization.Format("I_CAUGHT", NameOf(robber)));
    }

    static string NameOf(Player player) => ClassicLooks.NameOf(player, 14);

    static void OnReleased(Player? robber, Player? friend)
    {
        if (robber is null || Game.GetClassicFigure(robber.Id) is not PlayerController figure) return;
        figure.UpdatePlayerState(PlayerState.Release);
        if (robber.IsMe || friend is { IsMe: true }) QZ_SoundManager.Instance.PlayAudioClip("Door_Open");
        if (Me is { IsDevil: true }) InGameManager.Instance?.InitConsoleMessage(QZ_UI_Screen_Strings.GOT_RESCUED_PROTECT_CELL, 0, 4);
        else if (robber.IsMe) InGameManager.Instance?.TellOf(
            friend, friend is null ? ScriptLocalization.Get("FREE_AGAIN") : ScriptLocalization.Format("FREED_BY", NameOf(friend)), 5);
        else if (friend is { IsMe: true }) InGameManager.Instance?.TellOf(robber, ScriptLocalization.Format("I_FREED", NameOf(robber)));
    }

    /// <summary>In a devil hunt the maze takes everybody, and whoever comes last is out.</summary>
    static void OnMazeStateUpdate(Game room, MazeState maze)
    {
        bool isHunt = Game.Mode == GameMode.MURDER_MYSTERY;
        if (maze.MazeStatus == MazeStatus.IN_MAZE)
        {
            Screens.CloseScreen(ScreenId.SabotageScreenId);
            VentManager.Instance?.VentOutDueToMazeSabotage();
            QZGameAnalyticsDataHandler.Instance.TotalMazeSabotageInitiated++;
        }
        // a hunt throws out the last, a prison lets the first one go
        if (maze.MazeStatus == MazeStatus.IN_MAZE_EJECTION && (maze.PlayerId == Me?.Id) != isHunt) QZGameAnalyticsDataHandler.Instance.TotalMazeSabotageFixed++;
        // who does not run himself hears who got out
        if (!isHunt && maze.MazeStatus == MazeStatus.IN_MAZE_EJECTION && !maze.Has(Me?.Id) && room.FindPlayer(maze.PlayerId) is { } free)
            InGameManager.Instance?.TellOf(free, ScriptLocalization.Format("PLAYER_HAS_FINISHED_ESCAPED", NameOf(free)));
        if (!isHunt) return;
        if (maze.MazeStatus == MazeStatus.STARTING && Me is { IsSpectator: false })
        {
            QZ_InGameUIManager.HideInMapUI();
            MazeInitDialogUI.ShowMazeSaboatgeScreen(QZ_UI_Screen_Strings.MAZE_SABOTAGE_INITIATED, room.TimeLeftForTimerType(TimerType.MAZE_TIMER) ?? 0);
        }
        if (maze.MazeStatus == MazeStatus.IN_COOLDOWN && room.FindPlayer(maze.PlayerId) is { } last) SeeOff(last, QZPlayerDeathReason.eEjectedByMazeSabotage);
    }

    static void SeeOff(Player? ejected, QZPlayerDeathReason reason)
    {
        if (ejected is { IsMe: true }) OnMyPlayerDeath(ejected, reason);
        if (Game.GetClassicFigure(ejected?.Id) is PlayerController figure) figure.Die(false);
        MatchPeople.ShowGhosts();
    }

    static void OnMyPlayerDeath(Player me, QZPlayerDeathReason reason)
    {
        QZGameAnalyticsDataHandler.Instance.PlayerDeathReason = reason;
        Scene!.People.OpenMyEyes();
        QZ_InGameUIManager.HideInMapUI();
        MatchTasks.Refresh?.Invoke();
        QZ_GameEventHandler.Instance().TriggerOnPlayerDeadEvent(me.DeadReason);
    }

    static void ShowMeetingNews(PopUp.Id overlay, Player? about, Player? by, long time)
    {
        BeginMeeting();
        Game.PlayerCanvasMode = PlayerCanvasMode.eInGameUI;
        QZ_SoundManager.Instance.PlayAudioClip(overlay == ScreenId.DeadBodyReportedPopUpId ? "Whistle" : "Buzzer_Press");
        OverlayDialog.ShowOverlayFor(overlay, about, by, time / kSecond);
    }

    static void OnEjection(Game room, float left)
    {
        var ejected = room.FindPlayer(room.Ejected);
        SeeOff(ejected, QZPlayerDeathReason.eEjectedDueToVotes);
        if (MapThings.Layout is { } house) MapView.Prepare(house);
        if (QZ_InGameUIManager.GetMettingUIRef() is { } table) SayWhoGoes(table);
        // who comes back just now was not at the table
        else MeetingUI.ShowMeetingUI(room, start: false, isVotingResults: true, isShownFirstTime: true, left, SayWhoGoes);

        void SayWhoGoes(MeetingUI meeting)
        {
            meeting.Timeout = left;
            meeting.ShowEjectedInfo(EjectionNotice.IsTie(room.VotingResults), ejected, room.DevilsLeft, room.MeetingCalledBy);
        }
    }

    static void OnGameEnd()
    {
        // they step out into the yard, and nothing of the prison may hang over it
        if (Game is { Mode: GameMode.COPS_N_ROBBERS, Map: GameMap.PRISON, GameData.Game.Winner: Protocol.Rooms.PlayerRole.PUMBLE }) Scene!.CloseAllCanvases();
        QZ_InGameUIManager.HideInMapUI();
        VentManager.Instance?.ResetAllVent();
        foreach (var id in RoundScreens) Screens.CloseScreen(id, false);
        ClassicScene.ClearForResults();
        Game.PlayerCanvasMode = PlayerCanvasMode.eInGameUI;
        // without a winner all have lost
        if (Me is { IsSpectator: false } me) GameDataAnalyticsHandler.Instance.SendMatchEndAnalyticsEvents(
            Game.GameData.Game?.Winner == (me.IsDevil ? Protocol.Rooms.PlayerRole.DEVIL : Protocol.Rooms.PlayerRole.PUMBLE));
        App.Tidy();
        Screens.QueuePush(ScreenId.GameEndScreenId);
    }
}
