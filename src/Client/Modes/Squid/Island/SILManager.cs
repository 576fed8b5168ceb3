using System.Collections;
using Maps;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Leads everybody through a match on the island: roaming, the vote, out to the stage of a round and back.</summary>
public sealed class SILManager : Component
{
    const float kVotesShown = 2;

    /// <summary>What lies over the island while people roam.</summary>
    internal static readonly IReadOnlyList<PopUp.Id> OverMap =
    [
        ScreenId.AdminScreenPopupId, ScreenId.CameraRoomPopupId, ScreenId.MiniMapnPopupId, ScreenId.BuzzerPopupId, ScreenId.BuzzerPressedPopupId,
    ];

    [Field] SRUIManager sRUIManager = null!;
    [Field] MatchCamera mCamera = null!;
    [Field] Color m_guardJoystickColor, m_pumbleJoystickColor;
    /// <summary>What belongs to the roaming alone.</summary>
    [Field] List<Node> mIslandHud = [];
    /// <summary>Its buttons lie where a camera's picture has its own.</summary>
    [Field] Node mCorner = null!;
    /// <summary>The ground of a map covers all that can be seen, so only one may lie there.</summary>
    [Field] List<Node> mIsland = [];

    /// <summary>The status whose picture stands.</summary>
    GameStatus gsLastStatus;
    /// <summary>How many crowns were won by then: with each the same statuses come again.</summary>
    int mCrowns;
    /// <summary>The round whose stage stands.</summary>
    SquidGameType mStage;

    public static SILManager? Instance { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static Game? Room => Game.GameData.Game;
    static int Crowns => Room?.SquidIslandData?.PlayedGames?.Count ?? 0;
    static UIManager Screens => UIManager.Instance;

    protected override void OnCreated() => Instance = this;

    protected override void OnEnabled() => Game.RaiseEvent += ListenToEvents;

    protected override void OnDisabled() => Game.RaiseEvent -= ListenToEvents;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    /// <summary>My figure may be a new one.</summary>
    public void Follow()
    {
        if (Game.GetMySRPlayerController() is not { } me) return;
        mCamera.Target = me.Node;
        foreach (var stick in new[] { me.joystick, me.floatingJoystick })
            stick?.Color = me.Player is { IsDevil: true } ? m_guardJoystickColor : m_pumbleJoystickColor;
        if (me.Node.Get<SRPlayerRange>() is null) me.Node.Add<SRPlayerRange>();
    }

    /// <summary>Whoever comes in finds all as it is for the others.</summary>
    public void PlayerJoinTheMatch()
    {
        if (Room is not { } room) return;
        if (room.GameStatus is GameStatus.IN_ISLAND_INT or GameStatus.IN_ISLAND) BackToIsland();
        if (room.GameStatus is GameStatus.READY_TO_GO or GameStatus.IN_PROGRESS or GameStatus.IN_PROGRESS_CUTSCENE) CallMatchInitEvent();
        Enter(room.GameStatus);
    }

    /// <summary>After a break: nothing if the picture is right.</summary>
    public void CommingBackFromBg()
    {
        if (Room is not { } room || (room.GameStatus == gsLastStatus && Crowns == mCrowns)) return;
        bool isInRound = room.GameStatus is GameStatus.READY_TO_GO or GameStatus.IN_PROGRESS or GameStatus.IN_PROGRESS_CUTSCENE;
        if (isInRound && mStage != room.CurrentSquidGame) CallMatchInitEvent();
        if (room.GameStatus != GameStatus.MATCH_INIT) Screens.GetScreen<PlayerRoleInfoUI>(ScreenId.RoleRevealScreenId)?.CloseUI(room.GameStatus);
        ClosedVottingScreens();
        Enter(room.GameStatus);
    }

    /// <summary>Through a camera of the island, or with my own eyes again.</summary>
    public void LookFrom(MapFrame? camera)
    {
        mCamera.LookFrom(camera);
        mCorner.Active = camera is null;
        HideAndShowSquidInlandButtons(camera is null && Room?.GameStatus == GameStatus.IN_ISLAND);
    }

    void ListenToEvents(string name, CoreEvent? told)
    {
        if (SILGameSceneManager.Instance is not { startCallDone: true } || Room is not { } room) return;
        switch (told)
        {
            case GameStatusUpdatedEvent when room.GameStatus != gsLastStatus: Enter(room.GameStatus); break;
            case PlayerEmergencyCalledEvent called:
                HideInMapUI();
                BuzzerPressedPopup.Open(called.ById);
                break;
            case SquidIslandDataUpdatedEvent { Item: { } item }: SILCollectableManagerScript.Instance?.HideItemByLocationId(item.LocationId); break;
            case FullStateRefreshEvent: SILCollectableManagerScript.Instance?.RefreshItems(); break;
            case TaskCompletedEvent done: SILInGameTaskManager.Instance?.UpdateMiniGameOpenOrClosed(done.TaskId); break;
        }
    }

    void Enter(GameStatus status)
    {
        bool isFresh = gsLastStatus != GameStatus.IN_ISLAND_INT;
        (gsLastStatus, mCrowns) = (status, Crowns);
        var state = SubState.InGame;
        switch (status)
        {
            case GameStatus.IN_ISLAND: CallInIslandEvent(isFresh); break;
            case GameStatus.MEETING_VOTING:
                CallMeetingVotingEvent();
                state = SubState.Meeting;
                break;
            case GameStatus.MEETING_VOTING_RESULTS:
                CallMeetingVotingResultEvent();
                state = SubState.Meeting;
                break;
            case GameStatus.MATCH_INIT: CallMatchInitEvent(); break;
            case GameStatus.READY_TO_GO: CallReadyToGoEvent(); break;
            case GameStatus.IN_PROGRESS: CallInProgressEvent(); break;
            case GameStatus.IN_PROGRESS_CUTSCENE: TellWhoMadeIt(); break;
            case GameStatus.GAME_END:
                CallGameEndEvent();
                state = SubState.GameEnd;
                break;
        }
        HideAndShowSquidInlandButtons(status == GameStatus.IN_ISLAND);
        QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(state);
    }

    void CallInIslandEvent(bool isFresh)
    {
        Game.SetIgnoreJoystickInput(false);
        ClosedVottingScreens();
        if (isFresh)
        {
            BackToIsland();
            if (Game.GameData.GetMyPlayer() is { IsSpectator: false }) Game.SFS.SetEliminatedCurrentGame(false);
        }
        Game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        SILCollectableManagerScript.Instance?.ReDrawMapItems();
        SILInGameTaskManager.Instance?.BeginAnew();
        SILHUDTeamTaskStatus.Instance?.ReInit();
    }

    void CallMeetingVotingEvent()
    {
        HideInMapUI();
        Game.PlayerCanvasMode = PlayerCanvasMode.eInGameUI;
        SquadVotingScreen.Open();
    }

    void CallMeetingVotingResultEvent()
    {
        HideInMapUI();
        Run(ShowVotingResultsScreen());
    }

    IEnumerator ShowVotingResultsScreen()
    {
        yield return Wait.Seconds(kVotesShown);
        if (Room is { GameStatus: GameStatus.MEETING_VOTING_RESULTS }) SquadVotingResultScreen.Open();
    }

    void CallMatchInitEvent()
    {
        ClosedVottingScreens();
        if (Room is not { } room) return;
        ShowIsland(false);
        mStage = room.CurrentSquidGame;
        sRUIManager.InitGameMode(StageOf(room.CurrentSquidGame));
        ReSetPlayerPos(true);
    }

    void CallReadyToGoEvent()
    {
        ClosedVottingScreens();
        Game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        SRPeople.ReSetAlphaAndScaleForOtherPlayers();
        SRInGameManager.Instance?.ShowWelComeMSG();
    }

    void CallInProgressEvent()
    {
        ClosedVottingScreens();
        Game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        SRPeople.ReSetAlphaAndScaleForOtherPlayers();
        if (Game.GameData.GetMyPlayer() is { IsSpectator: false } && SquidRound.Current is { StartsTask: true }) Game.SFS.StartTask(Util.GetSRTaskID());
    }

    /// <summary>Whoever is in the middle of it shall know why it stops.</summary>
    static void TellWhoMadeIt()
    {
        if (Room?.FindPlayer(Room.Winners?.FirstOrDefault()) is { } winner)
            SRInGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Format("SQUAD_TAKES_GAME", IslandQuestions.NameOf(winner.PlayerRole)), 0, 3);
    }

    void CallGameEndEvent() => BackToIsland();

    /// <summary>Everybody at the place where he begins, and as he always looks.</summary>
    void BackToIsland()
    {
        sRUIManager.HideGameMode();
        mStage = SquidGameType.NONE;
        ShowIsland(true);
        ReSetPlayerPos(false);
    }

    void ShowIsland(bool isShown)
    {
        mCamera.Enabled = isShown;
        foreach (var part in mIsland) part.Active = isShown;
    }

    static void ReSetPlayerPos(bool isGoIn)
    {
        foreach (var figure in Game.SRFigures().ToList())
        {
            if (figure.Player is not { InGameStatus: not PlayerInGameStatus.LEFT } player)
            {
                SRPeople.Remove(figure.PlayerId, leavesBody: false);
                continue;
            }
            figure.ComeFresh();
            if (isGoIn && SquidRound.Current is { } round) ReAddPlayer(figure, player, round);
            else figure.SpawnAt(PlaceNow(player), false);
            figure.DisplayName();
        }
    }

    /// <summary>Whoever comes in while all roam finds everybody, himself too, where he has got to.</summary>
    static Vector2 PlaceNow(Player player) => Room is { GameStatus: GameStatus.IN_ISLAND } && player.Position is { } at
        ? new(at.GetPosX(), at.GetPosY()) : SILSpawnPositionScript.GetSpawnPos(player);

    /// <summary>Who only watches floats over the middle of the stage.</summary>
    static void ReAddPlayer(SRPlayerController figure, Player player, SquidRound round)
    {
        figure.SpawnAt(player.IsSpectator ? round.Node.WorldPosition : round.PlaceNow(player), false);
        if (player is { IsMe: true, IsSpectator: true }) round.Spots.EnableGhostCollision();
    }

    void HideAndShowSquidInlandButtons(bool isShown)
    {
        foreach (var part in mIslandHud) part.Active = isShown;
    }

    /// <summary>Something more urgent happens than what I look at.</summary>
    public static void HideInMapUI()
    {
        foreach (var id in OverMap) Screens.CloseScreen(id);
        QZ_DefaultAlertDialog.Close(MatchQuitting.kQuestion);
        SILInGameTaskManager.Instance?.CloseGame();
        QZPopUpManager.Instance?.HideEmoteWheel();
    }

    /// <summary>Votes and results of what is over.</summary>
    public void ClosedVottingScreens()
    {
        foreach (var id in new[] { ScreenId.SquadVotingResultScreenId, ScreenId.SquadVotingScreenId, ScreenId.SquadGameResultScreenId,
            ScreenId.SquidGameWinnerPopUpId })
            Screens.CloseScreen(id, false);
        HideInMapUI();
    }

    static Vector2 StageOf(SquidGameType round) => MapThings.Layout?.Stages.FirstOrDefault(stage => stage.Name == SRUIManager.NameOf(round))?.At ?? default;
}
