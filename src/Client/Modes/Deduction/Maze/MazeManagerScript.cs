using System.Collections;
using System.Globalization;
using Maps;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows the maze in which players race, with its gate, the time and the results.</summary>
public sealed class MazeManagerScript : Component
{
    /// <summary>Canvas units by which the messages are higher in murder mystery, where there is no bar with player icons above them.</summary>
    const float kRaisedBy = 200;

    const int kNameLength = 14;
    const float kBottomMargin = 10;
    const float kFinishTimePerUnit = 0.11f, kMaxFinishTime = 0.5f, kCheerTime = 1.2f, kLoseDelay = 0.2f, kResultDelay = 1.25f, kReportInterval = 0.5f;

    [Field] MapView mMap = null!, mMazeContainer = null!;
    [Field] FieldOfView fieldOfView = null!;
    [Field] MatchCamera mCamera = null!;
    [Field] Node m_playerInfoBg = null!, mTime = null!;
    [Field] Label mMazeRaceStatMsg = null!, txtTimer = null!;

    Node? mMazeEntryGate;

    /// <summary>Decoration around the start, which is hidden during the race.</summary>
    Node? mStarContainer;
    MazeStatus mShownStatus;
    Func<Vector2>? mGhostGuide;
    double mNextReport;

    /// <summary>The maze that is shown; null for none.</summary>
    public MapMaze? mazeScript { get; private set; }

    /// <summary>Seconds until the gate opens.</summary>
    public float fTime { get; private set; }
    public bool IsMazeShown => mazeScript != null;

    /// <summary>True while the local player takes part in a race.</summary>
    public static bool IsInRace => Room?.MazeState?.Has(Game.GameData.GetMyPlayer()?.Id) == true;

    /// <summary>The finish that the local player still has to reach; null if there is none.</summary>
    public static Vector2? Exit { get; private set; }

    /// <summary>The maze in which the local player flies along as a ghost in murder mystery; else null.</summary>
    public static MapMaze? GhostMaze { get; private set; }

    /// <summary>True while the local player is in a maze, as a runner or as a ghost.</summary>
    public static bool IsInMaze => IsInRace || GhostMaze is not null;

    static bool CanHaunt => !IsPrisonBreak && !IsInRace && Game.GameData.GetMyPlayer() is { IsDead: true, IsSpectator: false };

    /// <summary>True while the local player waits before the gate or behind the finish, where players stand close together.</summary>
    public static bool IsInCrowd { get; private set; }

    public static bool IsRunning => IsInRace && Room is { MazeState.MazeStatus: MazeStatus.IN_MAZE };

    /// <summary>True while the result of the local player's race is shown.</summary>
    public static bool IsResultShown => IsInRace && Room is { MazeState.MazeStatus: MazeStatus.IN_MAZE_EJECTION };

    /// <summary>True in murder mystery while all living players are in a maze or about to enter it. Nothing can be done in the house then.</summary>
    public static bool IsHouseEmpty =>
        !IsPrisonBreak && Room is { MazeState.MazeStatus: MazeStatus.STARTING or MazeStatus.IN_MAZE or MazeStatus.IN_MAZE_EJECTION };

    /// <summary>True if the room knows that the local player has finished.</summary>
    static bool HasFinished => Game.GameData.GetMyPlayer() is { MazeFinishedAt: not 0 };

    static GameManager Game => GameManager.GetInstance();
    static Game? Room => Game.GameData.Game;
    static PlayerController? Figure => Game.GetMyClassicFigure() as PlayerController;
    static bool IsPrisonBreak => Game.Mode == GameMode.COPS_N_ROBBERS;

    protected override void OnFirstFrame()
    {
        if (!IsPrisonBreak) m_playerInfoBg.Parent!.Rect!.Position += new Vector2(0, kRaisedBy);
    }

    protected override void OnEnabled() => Game.RaiseEvent += OnGameEvent;

    protected override void OnDisabled()
    {
        Game.RaiseEvent -= OnGameEvent;
        GhostMaze = null;
        Exit = null;
        IsInCrowd = false;
    }

    void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is GameStatusUpdatedEvent && Room is not { GameStatus: GameStatus.IN_PROGRESS }) HideMaze();
        if (gameEvent is PlayerMazeCompletedEvent arrival && IsMazeShown && Game.GetClassicFigure(arrival.Id) is PlayerController racer)
            Run(PlayerReachedMazeEndPoint(racer));
    }

    /// <summary>
    /// Brings the scene up to date with a new status of the maze: opens the maze, shows the result or hides the maze. This also takes a player who rejoins
    /// during a race into the maze.
    /// </summary>
    void ShowStatus(Game room, MazeState state)
    {
        mShownStatus = state.MazeStatus;
        // Prepares the map that is shown next.
        if (mShownStatus == MazeStatus.STARTING) Array.ForEach(mMap.Layout?.Mazes ?? [], MapView.Prepare);
        if (mShownStatus == MazeStatus.IN_MAZE_EJECTION && mMap.Layout is { } house) MapView.Prepare(house);
        bool seesMaze = IsInRace || CanHaunt || Game.GameData.GetMyPlayer() is { IsSpectator: true };
        if (mShownStatus == MazeStatus.IN_MAZE && seesMaze) SetPlayerPosToInitialMaze();
        else if (IsMazeShown) ShowEndOfRace(room, state);
        else if (Game.GameData.GetMyPlayer() is { IsDead: true }) TellGhostAboutHouse();
        // A robber who has got out changes clothes.
        if (IsPrisonBreak && mShownStatus == MazeStatus.IN_COOLDOWN)
            foreach (var figure in MatchPeople.All) figure.UpdateHero();
    }

    /// <summary>Shows the result if the race has just been decided. In any later status, hides the maze.</summary>
    void ShowEndOfRace(Game room, MazeState state)
    {
        if (mShownStatus == MazeStatus.IN_MAZE_EJECTION) ShowRaceResult(room, state);
        else EndMazeUpdateUI();
    }

    void ShowRaceResult(Game room, MazeState state)
    {
        if (IsPrisonBreak) Run(CopAndRobberMazeEnd(state.PlayerId, state.ForPlayers ?? []));
        else EndMysteryRace(last: room.FindPlayer(state.PlayerId));
    }

    /// <summary>Ends a race in murder mystery: the last player is ejected, and the others cheer.</summary>
    /// <param name="last">The player who is ejected; null for none.</param>
    void EndMysteryRace(Player? last)
    {
        ShowMsgWhoPlayerFishedRace(last);
        foreach (var racer in Racers)
            if (racer.PlayerId != last?.Id) racer.UpdatePlayerState(PlayerState.MazeWin);
        if (last != null) Run(MazeWinAndLostAnim(last.Id));
    }

    /// <summary>While the house is empty, tells ghosts in murder mystery why. Otherwise, hides that message.</summary>
    void TellGhostAboutHouse() => SetMazeRaceStatusMessage(IsHouseEmpty ? ScriptLocalization.Get("GHOST_ALONE") : "");

    /// <summary>Shows the maze. If the local player is in it, moves them to their position there and lets them walk until they have finished.</summary>
    void SetPlayerPosToInitialMaze()
    {
        Figure?.ignoreJoystickMovement = false;
        ShowMaze();
    }

    void ShowMaze()
    {
        if (Room is not { MazeState: { } state } room || mMap.Layout?.Mazes.ElementAtOrDefault(state.MazeIndex) is not { } maze) return;
        mazeScript = maze;
        mMazeContainer.Node.Active = true;
        mMazeContainer.Show(maze);
        MakeGate(maze);
        float totalTime = room.TimeLeftStartForTimerType(TimerType.MAZE_TIMER) ?? 0;
        float elapsed = totalTime - (room.TimeLeftForTimerType(TimerType.MAZE_TIMER) ?? 0);
        fTime = (float)Game.MazeRules.Gates - elapsed;
        if (fTime <= 0) OpenGate();
        GhostMaze = CanHaunt ? maze : null;
        if (GhostMaze is not null && Figure is { Guide: null } ghost)
        {
            mGhostGuide = new GhostFollower(ghost).Steer;
            ghost.Guide = mGhostGuide;
        }
        // Spectators can look into the maze, but aren't in it.
        if (IsInMaze) EnterMaze(maze);
    }

    /// <summary>Moves the local player into the maze, and fits view and messages to it.</summary>
    void EnterMaze(MapMaze maze)
    {
        QZ_InGameUIManager.HideInMapUI();
        InGameManager.Instance?.UpdateRoomName(name: "", InGameManager.kNoRoom);
        fieldOfView.Walls = maze.Obstacles;
        // The size of a maze is half the height that the camera shows there.
        mCamera.HalfHeight = maze.Size;
        MoveMessagesDown();
        string rule = IsPrisonBreak ? "BE_THE_FIRST_ONE_TO_ESCAPE_FREE" : "PLAYER_FINISHES_LAST_EJECTED";
        SetMazeRaceStatusMessage(ScriptLocalization.Get(GhostMaze is null ? rule : "GHOST_WATCHES"));
        MoveToRoomPosition();
        if (HasFinished) Figure?.ignoreJoystickMovement = true;
    }

    void MakeGate(MapMaze maze)
    {
        mStarContainer = new("Stars", mMazeContainer.Node);
        foreach (var star in maze.Stars) Draw(new("Star", mStarContainer) { Position = star.At }, star.Art!);
        if (maze.Gate is not { Solid: { } solid } gate) return;
        mMazeEntryGate = new Node("Gate", mMazeContainer.Node) { Position = gate.At, Layer = "Low", Tag = "World" };
        var box = mMazeEntryGate.Add<BoxCollider>();
        box.Offset = solid.Middle - gate.At;
        box.Size = solid.Size;
        Draw(new("Look", mMazeEntryGate), gate.Art!);
    }

    static void Draw(Node node, string art)
    {
        node.Scale = new(ActionableObject.kPictureScale);
        var look = node.Add<Image>();
        var picture = Content.Get<Sprite>(art);
        look.Sprite = picture?.Part("body") ?? picture;
        look.SortLayer = "Characters";
    }

    /// <summary>Moves the messages to the lower edge. At the top they would cover the arrow, or the finish when it is near.</summary>
    void MoveMessagesDown()
    {
        var words = m_playerInfoBg.Parent!.Rect!;
        words.AnchorMin = words.AnchorMax = words.Pivot = new(0.5f, 0);
        words.Position = new(0, kBottomMargin);
    }

    static void MoveToRoomPosition()
    {
        if (Game.GameData.GetMyPlayer()?.Position is { } at) Figure?.SpawnAt(new(at.GetPosX(), at.GetPosY()), withAnimation: false);
    }

    protected override void OnFrame()
    {
        if (GameSceneManager.Instance is { startCallDone: true } && Room is { MazeState: { } state } room && state.MazeStatus != mShownStatus)
            ShowStatus(room, state);
        // The ground of the maze is endless, and would cover the house for spectators who look at something else.
        if (mazeScript is { } maze)
        {
            bool looksIntoMaze = Figure is { } figure && maze.Bounds.Contains(figure.Node.WorldPosition);
            mMazeContainer.Node.Active = IsInMaze || looksIntoMaze;
        }
        bool isWaiting = fTime > 0 || HasFinished;
        IsInCrowd = IsMazeShown && IsInRace && isWaiting;
        bool isRaceInView = IsMazeShown && mMazeContainer.Node.Active && mShownStatus == MazeStatus.IN_MAZE;
        mTime.Active = isRaceInView;
        if (!isRaceInView) return;
        CountDownToGate();
        ShowTimeLeft();
        var finish = mazeScript!.Finish;
        bool mustReachFinish = IsInRace && !HasFinished;
        Exit = mustReachFinish ? finish.Middle : null;
        if (mustReachFinish && Figure is { } me && finish.Contains(me.Node.WorldPosition)) ReportArrival();
    }

    /// <summary>Reports that the local player has reached the finish.</summary>
    void ReportArrival()
    {
        // On a bad connection, the room may not know yet that the player is at the finish, and then ignores the report. So the report is repeated.
        if (Clock.Now < mNextReport) return;
        mNextReport = Clock.Now + kReportInterval;
        Game.SFS.FinishMaze();
    }

    void CountDownToGate()
    {
        if (fTime <= 0) return;
        fTime -= Clock.Delta;
        if (fTime <= 0) OpenGate();
    }

    /// <summary>Shows the seconds until the gate opens, then those until the race ends. In murder mystery also shows how many players have finished.</summary>
    void ShowTimeLeft()
    {
        bool isShut = fTime > 0;
        float raceTimeLeft = Room?.TimeLeftForTimerType(TimerType.MAZE_TIMER) ?? 0;
        float left = isShut ? fTime : raceTimeLeft;
        string caption = ScriptLocalization.Get(isShut ? "MAZE_STARTS_IN" : "MAZE_ENDS_IN");
        string progress = isShut || IsPrisonBreak ? "" : PumbleCompleted();
        txtTimer.Text = string.Create(CultureInfo.InvariantCulture, $"{caption} : {(int)MathF.Ceiling(left)}s{progress}");
    }

    /// <summary>Text that tells how many players have finished.</summary>
    static string PumbleCompleted()
    {
        if (Room?.MazeState is not { MazeStatus: MazeStatus.IN_MAZE, ForPlayers: { } racers }) return "";
        var alive = Room.Players.FindAll(player => player.IsAlive && racers.Contains(player.Id));
        int finished = alive.Count(player => player.MazeFinishedAt != 0);
        return string.Create(CultureInfo.InvariantCulture, $"\n{QZ_UI_Screen_Strings.PUMBLE_S_COMPLETED} : {finished}/{alive.Count}");
    }

    void OpenGate()
    {
        mMazeEntryGate?.Destroy();
        mMazeEntryGate = null;
        mStarContainer?.Active = false;
        QZ_SoundManager.Instance.PlayAudioClip("Door_Open");
    }

    /// <summary>Shows how a player who has finished takes their place behind the finish, and cheers.</summary>
    IEnumerator PlayerReachedMazeEndPoint(PlayerController pController)
    {
        float time = 0;
        if (pController.Player?.Position is { } at)
        {
            var end = new Vector2(at.GetPosX(), at.GetPosY());
            time = MathF.Min(Vector2.Distance(end, pController.Node.WorldPosition) * kFinishTimePerUnit, kMaxFinishTime);
            // From now on this routine chooses the animations. The controls are at rest, so the figure would seem to stand while it moves.
            pController.ignoreJoystickMovement = pController.ignoreSetNewAnim = true;
            pController.UpdatePlayerState(PlayerState.Walk);
            pController.Face(end.X > pController.Node.WorldPosition.X ? Direction.RIGHT : Direction.LEFT);
            // Figures of other players walk to their position in the room by themselves.
            if (pController.mainPlayer) pController.Node.FlyTo(end.X, end.Y, time);
            pController.petController?.PlayHappyAnim(isLong: true);
        }
        yield return Wait.Seconds(time);
        // The race may be decided by now, with the winners cheering already.
        if (pController.pCurrPlayerState is not PlayerState.MazeWin) pController.PlayMazeInAnimOnes();
        yield return Wait.Seconds(kCheerTime);
        pController.ignoreSetNewAnim = false;
        // Devils keep the wider view, to see who is late.
        if (pController is { mainPlayer: true, Player.IsPumble: true }) mCamera.HalfHeight = null;
    }

    /// <summary>Shows the message about the player who has decided the race: the winner in the prison, the last one in murder mystery.</summary>
    /// <param name="player">Null for none, which hides the message.</param>
    void ShowMsgWhoPlayerFishedRace(Player? player)
    {
        mStarContainer?.Active = true;
        string result = "";
        if (player is not null) result = IsPrisonBreak ? EscapeText(player) : EjectionText(player);
        SetMazeRaceStatusMessage(result);
    }

    static string EscapeText(Player winner)
    {
        if (winner.IsMe) return QZ_UI_Screen_Strings.YOU_HAVE_FINISHED_ESCAPED;
        return ScriptLocalization.Format("PLAYER_HAS_FINISHED_ESCAPED", ClassicLooks.NameOf(winner, kNameLength));
    }

    static string EjectionText(Player last)
    {
        if (last.IsMe) return QZ_UI_Screen_Strings.YOU_FINISHED_LAST;
        string role = Room is { GameSettings.EjectReveal: true } ? " " + EjectScreen.Colored(EjectionNotice.WhoWas(last)) : "";
        return ScriptLocalization.Format("PLAYER_FINISHED_LAST", ClassicLooks.NameOf(last, kNameLength)) + role;
    }

    /// <summary>Ends a race in the prison. The racers can't walk any more, and the result follows after a moment.</summary>
    IEnumerator CopAndRobberMazeEnd(string sReleasePlrId, List<string> listplrId)
    {
        if (IsInRace) Figure?.ignoreJoystickMovement = true;
        yield return Wait.Seconds(kResultDelay);
        if (!IsMazeShown) yield break;
        mCamera.HalfHeight = null;
        ShowMsgWhoPlayerFishedRace(Room?.FindPlayer(sReleasePlrId));
        foreach (string id in listplrId)
            (Game.GetClassicFigure(id) as PlayerController)?.UpdatePlayerState(id == sReleasePlrId ? PlayerState.MazeWin : PlayerState.mazeLose);
    }

    static IEnumerable<PlayerController> Racers => MatchPeople.All.Where(figure => Room?.MazeState?.Has(figure.PlayerId) == true);

    static IEnumerator MazeWinAndLostAnim(string sEjectPlayerId)
    {
        yield return Wait.Seconds(kLoseDelay);
        (Game.GetClassicFigure(sEjectPlayerId) as PlayerController)?.UpdatePlayerState(PlayerState.mazeLose);
    }

    void SetMazeRaceStatusMessage(string message)
    {
        m_playerInfoBg.Active = message.Length > 0;
        mMazeRaceStatMsg.Text = message;
    }

    /// <summary>Hides the maze, lets everybody move again, and moves the local player to the position that the room has for them.</summary>
    void EndMazeUpdateUI()
    {
        HideMaze();
        foreach (var figure in MatchPeople.All)
        {
            figure.ignoreJoystickMovement = false;
            if (figure.pCurrPlayerState is PlayerState.MazeWin or PlayerState.mazeLose) figure.UpdatePlayerState(PlayerState.Idle);
        }
        MoveToRoomPosition();
    }

    public void HideMaze()
    {
        SetMazeRaceStatusMessage("");
        if (!IsMazeShown) return;
        mazeScript = GhostMaze = null;
        Exit = null;
        if (Figure is { } me && me.Guide == mGhostGuide) me.Guide = null;
        mMazeEntryGate?.Destroy();
        mStarContainer?.Destroy();
        mMazeEntryGate = mStarContainer = null;
        mMazeContainer.Show(null);
        // From now on the walls of the map count again.
        fieldOfView.Walls = null;
        mCamera.HalfHeight = null;
    }
}
