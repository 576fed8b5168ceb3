using System.Collections;
using Protocol.Rooms;
using QZ.Core;
using QZ_MiniTasks;
using Tarsel.Analytics;
using PlayerRole = Protocol.Rooms.PlayerRole;

namespace Client;

/// <summary>Runs the scene of a match on the island, from the reveal of the squads to the result.</summary>
public sealed class SILGameSceneManager : SquidScene
{
    const float kOverlayTime = 1, kMaxLoadTime = 15, kResultsDelay = 3;

    [Field] SILManager mFlow = null!;
    [Field] GameResourceLoader mResources = null!;

    Routine? mResults;

    public static SILGameSceneManager? Instance { get; private set; }

    public SILManager Flow => mFlow;

    bool HasLoaded => SRUIManager.IsReady && mResources.HasInstantiatedResources;

    protected override void OnCreated()
    {
        Instance = this;
        base.OnCreated();
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override IEnumerator Begin()
    {
        UIManager.Instance.PopLoadingScreen();
        double until = Clock.AppNow + kMaxLoadTime;
        // The loaded map sets the layout in its first frame.
        yield return Wait.Until(() => (HasLoaded && MapThings.Layout != null) || Clock.AppNow > until);
        if (!CheckStartOrLeave(HasLoaded) || Room is not { } room) yield break;
        mResources.soundObject!.Get<MapSounds>()!.Make(MapThings.Layout!);
        // Shows nothing, but closes any loading screen that is still open after this time.
        UIManager.Instance.PushBlackOverlayScreen(value: false, duration: kOverlayTime);
        InitGame(room);
        startCallDone = true;
        gameManager.SFS.SendToGameRoom(RoomSendCommands.GAME_INIT, new());
        IslandEvents.SendMatchStartedEvents();
    }

    protected override void OnGameEndResponseReceived(GameEndResponse response) => IslandEvents.SendMatchEndAnalyticsEvents();

    void InitGame(Game room)
    {
        mPeople.AddMissing(room);
        mFlow.Follow();
        // Spectators see the reveal even if they come later, since it tells them that they are spectators. It doesn't interrupt a round.
        bool seesReveal = room.GameStatus == GameStatus.IN_ISLAND_INT || Me is { IsSpectator: true };
        bool isInRound = room.CurrentSquidGame != SquidGameType.NONE;
        if (seesReveal && !isInRound) UIManager.Instance.QueuePush(ScreenId.RoleRevealScreenId);
        mFlow.PlayerJoinTheMatch();
        ShowMissedResults(room);
    }

    /// <summary>Brings the whole scene up to date after the room has sent its full state. Closes an open mini-game.</summary>
    internal void ReInitGame(Game room)
    {
        mPeople.Redraw(room);
        mFlow.Follow();
        mFlow.CommingBackFromBg();
        QZ_MiniTasksManager.mInstance?.ForceCloseTheMiniTask();
        ShowMissedResults(room);
    }

    /// <summary>Shows the result of a round or the match that ended while the player was away.</summary>
    void ShowMissedResults(Game room)
    {
        if (room.GameStatus == GameStatus.IN_PROGRESS_RESULT) mResults = Run(ShowGameResultsScreen(room));
        else if (room.GameStatus == GameStatus.GAME_END) EndGame(room);
    }

    protected override void ListenToEvents(string name, CoreEvent? gameEvent)
    {
        if (!startCallDone || Room is not { } room) return;
        switch (gameEvent)
        {
            case GameStatusUpdatedEvent changed:
                if (room.GameStatus != GameStatus.MATCH_INIT) CloseReveal(room);
                if (changed.LastStatus != room.GameStatus) OnStatusChanged(room);
                break;
            case FullStateRefreshEvent:
                ReInitGame(room);
                UIManager.Instance.PopLoadingScreen();
                break;
            case PlayerLeftEvent left: SRPeople.Remove(left.Id, leavesBody: false); break;
            default: HandleSharedEvent(room, gameEvent); break;
        }
    }

    void OnStatusChanged(Game room)
    {
        switch (room.GameStatus)
        {
            case GameStatus.MATCH_INIT: UIManager.Instance.QueuePush(ScreenId.RoleRevealScreenId); break;
            // The vote has chosen the next round.
            case GameStatus.MEETING_VOTING_RESULTS: IslandEvents.SendMatchRoundStartedvent(); break;
            case GameStatus.IN_PROGRESS_RESULT:
                IslandEvents.SendMatchRoundSummaryEvent();
                mResults = Run(ShowGameResultsScreen(room));
                break;
            case GameStatus.IN_ISLAND when Me is { IsSpectator: false }:
                SRInGameManager.Instance?.InitConsoleMessage(QZ_UI_Screen_Strings.COMPLETE_ALL_TASKS_AS_A_TEAM, showDelay: 1, hideDelay: 5);
                break;
            case GameStatus.GAME_END: EndGame(room); break;
        }
    }

    static void CloseReveal(Game room) => UIManager.Instance.GetScreen<PlayerRoleInfoUI>(ScreenId.RoleRevealScreenId)?.CloseUI(room.GameStatus);

    /// <summary>Shows which squad has won the round, then the crowns of both squads.</summary>
    IEnumerator ShowGameResultsScreen(Game room)
    {
        if (room.SquidIslandData?.PlayedGames?.Find(played => played.Game == room.CurrentSquidGame) is not { } played) yield break;
        SILGameWinnerPopUp.Open(played.WonBy, room.CurrentSquidGame);
        yield return Wait.Seconds(kResultsDelay);
        if (Room is { GameStatus: GameStatus.IN_PROGRESS_RESULT }) SquadGameResultsScreen.Open(played.WonBy);
    }

    void EndGame(Game room)
    {
        if (gameEnded) return;
        gameEnded = true;
        Stop(mResults);
        gameManager.ProfileManager.IsAbandoned = false;
        UIManager.Instance.GetScreen<PlayerRoleInfoUI>(ScreenId.RoleRevealScreenId)?.CloseDialog();
        mFlow.ClosedVottingScreens();
        ClearForResults();
        ShowGameEndScreen(room);
    }

    static void ShowGameEndScreen(Game room)
    {
        if (room.Winner is { } winner and not PlayerRole.NONE) SquadGameEndScreen.Open(winner);
    }
}
