using System.Collections;
using Maps;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Runs a match on the island: lets the players roam, and opens the votes and the stages of the rounds.</summary>
public sealed class SILManager : Component
{
    const float kShowVotesTime = 2;

    /// <summary>The panels that can be open while players roam the island.</summary>
    internal static readonly IReadOnlyList<PopUp.Id> OverMap =
    [
        ScreenId.AdminScreenPopupId, ScreenId.CameraRoomPopupId, ScreenId.MiniMapnPopupId, ScreenId.BuzzerPopupId, ScreenId.BuzzerPressedPopupId,
    ];

    [Field] SRUIManager sRUIManager = null!;
    [Field] MatchCamera mCamera = null!;
    [Field] Color m_guardJoystickColor, m_pumbleJoystickColor;
    /// <summary>The parts of the HUD that are visible only while players roam.</summary>
    [Field] List<Node> mIslandHud = [];
    /// <summary>The corner of the HUD that is hidden while the player looks through a security camera, whose screen has buttons there.</summary>
    [Field] Node mCorner = null!;
    /// <summary>The island's map. It is hidden during a round, since its endless ground would cover the stage.</summary>
    [Field] List<Node> mIsland = [];

    /// <summary>The room's status that the scene shows.</summary>
    GameStatus gsLastStatus;
    /// <summary>
    /// Number of crowns that the squads together had won when the shown status began. If it has changed, the same status belongs to a later round.
    /// </summary>
    int mCrowns;
    /// <summary>The round whose stage is shown.</summary>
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

    /// <summary>
    /// Makes the camera follow the local player's figure, colours the joysticks by role, and lets the player use what is in reach. Called again
    /// whenever the figure may be new.
    /// </summary>
    public void Follow()
    {
        if (Game.GetMySRPlayerController() is not { } me) return;
        mCamera.Target = me.Node;
        var stickColor = me.Player is { IsDevil: true } ? m_guardJoystickColor : m_pumbleJoystickColor;
        me.joystick?.Color = stickColor;
        me.floatingJoystick?.Color = stickColor;
        if (me.Node.Get<SRPlayerRange>() is null) me.Node.Add<SRPlayerRange>();
    }

    /// <summary>Shows the state of the match after the scene has loaded.</summary>
    public void PlayerJoinTheMatch()
    {
        if (Room is not { } room) return;
        // Enter doesn't put the players on the island during the reveal.
        if (room.GameStatus == GameStatus.IN_ISLAND_INT) BackToIsland();
        if (NeedsOpenStage(room.GameStatus)) CallMatchInitEvent();
        Enter(room.GameStatus);
    }

    /// <summary>Brings the match up to date after the room has sent its full state, unless the scene shows the current status already.</summary>
    public void CommingBackFromBg()
    {
        if (Room is not { } room) return;
        if (room.GameStatus == gsLastStatus && Crowns == mCrowns) return;
        if (NeedsOpenStage(room.GameStatus) && mStage != room.CurrentSquidGame) CallMatchInitEvent();
        // During MATCH_INIT, the screen that revealed the roles introduces the round, so it stays open.
        if (room.GameStatus != GameStatus.MATCH_INIT) Screens.GetScreen<PlayerRoleInfoUI>(ScreenId.RoleRevealScreenId)?.CloseUI(room.GameStatus);
        ClosedVottingScreens();
        Enter(room.GameStatus);
    }

    /// <summary>Whether a round has got so far that its stage must be open already. With MATCH_INIT, <see cref="Enter"/> opens it.</summary>
    static bool NeedsOpenStage(GameStatus status) => status is GameStatus.READY_TO_GO or GameStatus.IN_PROGRESS or GameStatus.IN_PROGRESS_CUTSCENE;

    /// <summary>Shows what a security camera sees; null returns to the player's own view.</summary>
    public void LookFrom(MapFrame? camera)
    {
        mCamera.LookFrom(camera);
        mCorner.Active = camera is null;
        HideAndShowSquidInlandButtons(camera is null && Room?.GameStatus == GameStatus.IN_ISLAND);
    }

    void ListenToEvents(string name, CoreEvent? gameEvent)
    {
        if (SILGameSceneManager.Instance is not { startCallDone: true } || Room is not { } room) return;
        switch (gameEvent)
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
        bool isAfterReveal = gsLastStatus == GameStatus.IN_ISLAND_INT;
        gsLastStatus = status;
        mCrowns = Crowns;
        var state = SubState.InGame;
        switch (status)
        {
            case GameStatus.IN_ISLAND: CallInIslandEvent(isAfterReveal); break;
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
            case GameStatus.IN_PROGRESS_CUTSCENE: TellWinner(); break;
            case GameStatus.GAME_END:
                CallGameEndEvent();
                state = SubState.GameEnd;
                break;
        }
        HideAndShowSquidInlandButtons(status == GameStatus.IN_ISLAND);
        QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(state);
    }

    /// <param name="isAfterReveal">True at the start of the match, when the players are on the island already.</param>
    void CallInIslandEvent(bool isAfterReveal)
    {
        Game.SetIgnoreJoystickInput(false);
        ClosedVottingScreens();
        if (!isAfterReveal)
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
        yield return Wait.Seconds(kShowVotesTime);
        if (Room is { GameStatus: GameStatus.MEETING_VOTING_RESULTS }) SquadVotingResultScreen.Open();
    }

    /// <summary>Opens the stage of the current round, and puts everybody there.</summary>
    void CallMatchInitEvent()
    {
        ClosedVottingScreens();
        if (Room is not { } room) return;
        ShowIsland(false);
        mStage = room.CurrentSquidGame;
        sRUIManager.InitGameMode(StageOf(room.CurrentSquidGame));
        ReSetPlayerPos(isGoIn: true);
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

    /// <summary>Shows which squad has won the round. For players who were still playing, this explains why the round has stopped.</summary>
    static void TellWinner()
    {
        if (Room?.FindPlayer(Room.Winners?.FirstOrDefault()) is not { } winner) return;
        string message = ScriptLocalization.Format("SQUAD_TAKES_GAME", IslandQueries.NameOf(winner.PlayerRole));
        SRInGameManager.Instance?.InitConsoleMessage(message, showDelay: 0, hideDelay: 3);
    }

    void CallGameEndEvent() => BackToIsland();

    /// <summary>Hides the stage of the round, and puts everybody back on the island.</summary>
    void BackToIsland()
    {
        sRUIManager.HideGameMode();
        mStage = SquidGameType.NONE;
        ShowIsland(true);
        ReSetPlayerPos(isGoIn: false);
    }

    void ShowIsland(bool isShown)
    {
        mCamera.Enabled = isShown;
        foreach (var part in mIsland) part.Active = isShown;
    }

    /// <summary>Puts all figures in their places, and removes those of players who have left.</summary>
    /// <param name="isGoIn">True for the places on the stage of the round, false for those on the island.</param>
    static void ReSetPlayerPos(bool isGoIn)
    {
        foreach (var figure in Game.SRFigures().ToList())
        {
            var player = figure.Player;
            if (player is null || player.InGameStatus == PlayerInGameStatus.LEFT)
            {
                SRPeople.Remove(figure.PlayerId, leavesBody: false);
                continue;
            }
            figure.ResetLook();
            if (isGoIn && SquidRound.Current is { } round) ReAddPlayer(figure, player, round);
            else figure.SpawnAt(PositionOf(player), withAnimation: false);
            figure.DisplayName();
        }
    }

    /// <summary>The player's current position while players roam, else the spawn point.</summary>
    static Vector2 PositionOf(Player player)
    {
        bool isRoaming = Room is { GameStatus: GameStatus.IN_ISLAND };
        return isRoaming && player.Position is { } at ? new(at.GetPosX(), at.GetPosY()) : SILSpawnPositionScript.GetSpawnPos(player);
    }

    /// <summary>Puts a player on the stage of the round. Spectators are placed in its middle.</summary>
    static void ReAddPlayer(SRPlayerController figure, Player player, SquidRound round)
    {
        if (player is { IsMe: true, IsSpectator: false }) round.Spots.MarkSpawnPoint(player);
        var place = player.IsSpectator ? round.Node.WorldPosition : round.CurrentPosition(player);
        figure.SpawnAt(place, withAnimation: false);
        if (player is { IsMe: true, IsSpectator: true }) round.Spots.EnableGhostCollision();
    }

    void HideAndShowSquidInlandButtons(bool isShown)
    {
        foreach (var part in mIslandHud) part.Active = isShown;
    }

    /// <summary>Closes the island's panels and mini-games when something more urgent happens.</summary>
    public static void HideInMapUI()
    {
        foreach (var id in OverMap) Screens.CloseScreen(id);
        QZ_DefaultAlertDialog.Close(MatchQuitting.kQuestion);
        SILInGameTaskManager.Instance?.CloseGame();
        QZPopUpManager.Instance?.HideEmoteWheel();
    }

    /// <summary>Closes votes and results, and the island's panels and mini-games.</summary>
    public void ClosedVottingScreens()
    {
        Screens.CloseScreen(ScreenId.SquadVotingResultScreenId, playAnimation: false);
        Screens.CloseScreen(ScreenId.SquadVotingScreenId, playAnimation: false);
        Screens.CloseScreen(ScreenId.SquadGameResultScreenId, playAnimation: false);
        Screens.CloseScreen(ScreenId.SquidGameWinnerPopUpId, playAnimation: false);
        HideInMapUI();
    }

    static Vector2 StageOf(SquidGameType round) => MapThings.Layout?.Stages.FirstOrDefault(stage => stage.Name == SRUIManager.NameOf(round))?.At ?? default;
}
