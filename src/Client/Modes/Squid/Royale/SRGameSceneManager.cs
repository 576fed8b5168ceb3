/*
 * Waits for the stage of a round, creates the figures, reports to the server and then keeps the
 * scene in step with the room. Begin does the start once and sets startCallDone, which lets
 * ListenToEvents handle more than the start of a new round. A status change runs OnStatusChanged
 * for what happens once and then OnStatusUpdated, while a full state goes through ReInitGame,
 * which redraws everything and calls only OnStatusUpdated. A new round isn't reset in place:
 * LoadNextRound loads the scene again.
 */
using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>Runs the scene of a match in the playground, which is loaded anew for each round.</summary>
public sealed class SRGameSceneManager : SquidScene
{
    const string kScene = "QZ_SRGameScene";
    const float kOverlayTime = 1, kMaxLoadTime = 15, kEndDelay = 2.1f, kEndDelayAfterRejoin = 0.3f;

    [Field] RoundEliminations mEliminations = null!;
    [Field] SRUIManager mStages = null!;
    [Field] Sound WinSound = null!;

    /// <summary>Number of the round that this scene shows.</summary>
    int mRound;

    public static SRGameSceneManager? Instance { get; private set; }

    /// <summary>
    /// Filled once in Begin and not updated afterwards, so players who die or leave during the
    /// round stay in it.
    /// </summary>
    public List<Player> PlayersWhoEnteredIntoRound { get; private set; } = [];
    public RoundEliminations Eliminations => mEliminations;

    protected override void OnCreated()
    {
        Instance = this;
        base.OnCreated();
    }

    protected override void OnDestroyed()
    {
        // The next scene's manager may have registered itself already, and clearing the field then
        // would lose it.
        if (Instance == this) Instance = null;
    }

    protected override IEnumerator Begin()
    {
        UIManager.Instance.PopLoadingScreen();
        // Limits the wait to 15 seconds. If there is still no stage by then, CheckStartOrLeave
        // gets false, and its result decides whether the start goes on.
        double until = Clock.AppNow + kMaxLoadTime;
        yield return Wait.Until(() => SRUIManager.IsReady || Clock.AppNow > until);
        if (!CheckStartOrLeave(SRUIManager.IsReady) || Room is not { } room) yield break;
        // Kept so that a later full state can reveal that the room has moved on to another round.
        mRound = room.CurrentSquidGameRound;
        mStages.InitGameMode(v3CameraPos: Vector2.Zero);
        App.Tidy(); // The previous scene has been unloaded, and nothing is visible yet.
        QZ_SoundManager.Instance.StopAudioClip(QZ_AudioSourceFor.eBgMusicSource); // Ends the lobby's music. Every stage has its own.
        // Shows nothing, but closes any loading screen that is still open after this time.
        UIManager.Instance.PushBlackOverlayScreen(value: false, duration: kOverlayTime);
        // Must come before InitGame, which may open the result screen with this list if the player
        // joins during IN_PROGRESS_RESULT.
        PlayersWhoEnteredIntoRound = room.Players.FindAll(player => player is { IsSpectator: false, IsAlive: true });
        InitGame(room);
        // Events dropped until now aren't missed, since InitGame has just drawn the room's current
        // state.
        startCallDone = true;
        gameManager.SFS.SendToGameRoom(RoomSendCommands.GAME_INIT, new());
        PlaygroundEvents.SendMatchStartedEvents();
    }

    protected override void OnGameEndResponseReceived(GameEndResponse response) => PlaygroundEvents.SendMatchEndAnalyticsEvents();

    void InitGame(Game room)
    {
        mPeople.AddMissing(room);
        // Spectators see the reveal whenever they come, since it tells them that they are spectators.
        if (room.GameStatus == GameStatus.MATCH_INIT || Me is { IsSpectator: true }) UIManager.Instance.QueuePush(ScreenId.RoleRevealScreenId);
        else gameManager.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        ReInitGame();
    }

    /// <summary>Brings the whole scene up to date with the room.</summary>
    void ReInitGame()
    {
        if (Room is not { } room) return;
        mPeople.Redraw(room);
        // Repeats the elimination of a local player who died in this round, but without an
        // overlay.
        if (Me is { IsDead: true, IsEliminatedFromLastGame: false }) mEliminations.OnMyPlayerDeath(overlay: null, time: 0);
        if (room.GameStatus == GameStatus.GAME_END) gameManager.GameData.GetAllPlayersInclGameEnd().ForEach(mEliminations.ShowDeadBodyAfterGameEnd);
        SRPeople.ReSetAlphaAndScaleForOtherPlayers();
        // A full state can arrive while the result screen is already open, which must not open it
        // again.
        if (room.GameStatus == GameStatus.IN_PROGRESS_RESULT && !UIManager.Instance.IsOpen(ScreenId.EventInProgressResultScreenId))
            ShowInProgressStatusUI(room);
        OnStatusUpdated(room, isFullRefresh: true);
    }

    protected override void ListenToEvents(string name, CoreEvent? gameEvent)
    {
        if (Room is not { } room) return;
        // An event whose last status equals the room's current one is no change, and ends up in
        // HandleSharedEvent.
        bool hasNewStatus = gameEvent is GameStatusUpdatedEvent { LastStatus: var last } && last != room.GameStatus;
        // Checked before startCallDone, so that a new round is loaded even if this scene is still
        // starting.
        if (hasNewStatus && room.GameStatus == GameStatus.MATCH_INIT)
        {
            LoadNextRound();
            return;
        }
        if (!startCallDone) return;
        switch (gameEvent)
        {
            case GameStatusUpdatedEvent when hasNewStatus:
                OnStatusChanged(room);
                OnStatusUpdated(room, isFullRefresh: false);
                break;
            // The next round has begun while the player was away.
            case FullStateRefreshEvent when room.CurrentSquidGameRound > 0 && room.CurrentSquidGameRound != mRound:
                // With mRound at 2 and the room at 3, for example, a redraw would put the new
                // round's state on the old stage, so the scene is loaded again.
                UIManager.Instance.CloseScreen(ScreenId.EventInProgressResultScreenId, playAnimation: false);
                LoadNextRound();
                break;
            case FullStateRefreshEvent:
                ReInitGame();
                UIManager.Instance.PopLoadingScreen();
                break;
            case PlayerLeftEvent left:
                // False also if the room no longer knows the player, in which case no body is
                // left.
                bool wasInRound = room.FindPlayer(left.Id) is { IsEliminatedFromLastGame: false };
                SRPeople.Remove(left.Id, leavesBody: wasInRound && SquidRound.Current is { LeavesBodies: true });
                break;
            default: HandleSharedEvent(room, gameEvent); break;
        }
    }

    void LoadNextRound()
    {
        // Makes this scene ignore the room's other events while it waits to be replaced.
        startCallDone = false;
        UIManager.Instance.PushBlackOverlayScreen(value: true, duration: kMaxOverlayTime);
        Scenes.Load(kScene);
    }

    /// <summary>Called when a new status begins.</summary>
    void OnStatusChanged(Game room)
    {
        // Reached only by a real change of status, so a player who comes back in the middle of a
        // round doesn't start the task or send the summary again from here.
        switch (room.GameStatus)
        {
            case GameStatus.READY_TO_GO: SRInGameManager.Instance?.ShowWelComeMSG(); break;
            case GameStatus.IN_PROGRESS when Me is { IsSpectator: false, IsAlive: true } && SquidRound.Current is { StartsTask: true }:
                gameManager.SFS.StartTask(Util.GetSRTaskID());
                break;
            case GameStatus.IN_PROGRESS_CUTSCENE: PlaygroundEvents.SendMatchRoundSummaryEvent(); break;
            case GameStatus.IN_PROGRESS_RESULT: ShowInProgressStatusUI(room); break;
        }
        SRPeople.ReSetAlphaAndScaleForOtherPlayers();
    }

    /// <summary>Updates the screens for the current status. Also called after a full state, since the player may have missed the change.</summary>
    void OnStatusUpdated(Game room, bool isFullRefresh)
    {
        if (room.GameStatus != GameStatus.MATCH_INIT) UIManager.Instance.GetScreen<PlayerRoleInfoUI>(ScreenId.RoleRevealScreenId)?.CloseUI(room.GameStatus);
        if (room.GameStatus == GameStatus.IN_PROGRESS) QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.InGame);
        // Both a status event and a later full state can report GAME_END. The flag lets only the
        // first one start the final sequence.
        if (room.GameStatus != GameStatus.GAME_END || gameEnded) return;
        gameEnded = true;
        gameManager.ProfileManager.IsAbandoned = false;
        Run(GameEndUIInitialiseUI(isFullRefresh));
    }

    IEnumerator GameEndUIInitialiseUI(bool isCameBackAfterGameEnd)
    {
        QZ_SoundManager.Instance.PlayAudioClip(WinSound);
        // Waits 0.3 seconds if a full state brought the news, and 2.1 seconds if the match ended
        // before the player's eyes.
        yield return Wait.Seconds(isCameBackAfterGameEnd ? kEndDelayAfterRejoin : kEndDelay);
        UIManager.Instance.CloseScreen(ScreenId.EventInProgressResultScreenId, playAnimation: false);
        ClearForResults();
        UIManager.Instance.QueuePush(ScreenId.GameEndScreenId);
    }

    /// <summary>Shows the result screen as if some players had got through. For developers who work on that screen.</summary>
    public void ShowInProgressUIAnimation()
    {
        if (Room?.MatchPlayers() is not { } players) return;
        // Of 7 players, the first 3 are taken, and the local player is then removed if among them,
        // which leaves 2 or 3 winners.
        var winners = Util.Shuffle(players.Take(players.Count / 2).Where(player => !player.IsMe).Select(player => player.Id));
        QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.Meeting);
        SREventInProgressResultScreen.Open(winners, players);
    }

    void ShowInProgressStatusUI(Game room)
    {
        gameManager.PlayerCanvasMode = PlayerCanvasMode.eInGameUI;
        QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.Meeting);
        // Passes the list from the start of the round, so that the screen also gets those who have
        // left since.
        SREventInProgressResultScreen.Open(room.Winners, PlayersWhoEnteredIntoRound);
    }
}
