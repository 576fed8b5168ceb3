using System.Collections;
using System.Globalization;
using Maps;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows the maze in which people race, with its gate, its clock and who came in.</summary>
public sealed class MazeManagerScript : Component
{
    /// <summary>In the prison heads and clock stand above.</summary>
    const float kHigher = 200;

    const float kFromBelow = 10;
    const float kPerUnit = 0.11f, kLongest = 0.5f, kCheers = 1.2f, kLooksUp = 0.2f, kStops = 1.25f, kSaysEvery = 0.5f;

    [Field] MapView mMap = null!, mMazeContainer = null!;
    [Field] FieldOfView fieldOfView = null!;
    [Field] MatchCamera mCamera = null!;
    [Field] Node m_playerInfoBg = null!, mTime = null!;
    [Field] Label mMazeRaceStatMsg = null!, txtTimer = null!;

    Node? mMazeEntryGate, mStarContainer;
    MazeStatus mShown;
    Func<Vector2>? mCompany;
    double mSaysNext;

    /// <summary>The maze that is shown just now.</summary>
    public MapMaze? mazeScript { get; private set; }

    /// <summary>Seconds until the gate opens.</summary>
    public float fTime { get; private set; }
    public bool IsMazeShown => mazeScript != null;

    /// <summary>I am one of those who run.</summary>
    public static bool IsMine => Room?.MazeState?.Has(Game.GameData.GetMyPlayer()?.Id) == true;

    /// <summary>The line that I run for, as long as I do.</summary>
    public static Vector2? Exit { get; private set; }

    /// <summary>The maze in which I fly along, as a ghost of a hunt.</summary>
    public static MapMaze? Haunted { get; private set; }

    /// <summary>I am in a maze, and what could be done in the house must wait.</summary>
    public static bool HasMe => IsMine || Haunted is not null;

    static bool MayHaunt => !IsPrisonBreak && !IsMine && Game.GameData.GetMyPlayer() is { IsDead: true, IsSpectator: false };

    /// <summary>I stand before the gate or behind the line, close to all the others.</summary>
    public static bool IsInCrowd { get; private set; }

    public static bool IsRunning => IsMine && Room is { MazeState.MazeStatus: MazeStatus.IN_MAZE };

    /// <summary>My race is decided, and its words tell how.</summary>
    public static bool IsDecided => IsMine && Room is { MazeState.MazeStatus: MazeStatus.IN_MAZE_EJECTION };

    /// <summary>All the living of a hunt run through a maze, and nothing can be done in the house.</summary>
    public static bool IsHouseEmpty =>
        !IsPrisonBreak && Room is { MazeState.MazeStatus: MazeStatus.STARTING or MazeStatus.IN_MAZE or MazeStatus.IN_MAZE_EJECTION };

    /// <summary>The room has me at the end.</summary>
    static bool HasFinished => Game.GameData.GetMyPlayer() is { MazeFinishedAt: not 0 };

    static GameManager Game => GameManager.GetInstance();
    static Game? Room => Game.GameData.Game;
    static PlayerController? Figure => Game.GetMyClassicFigure() as PlayerController;
    static bool IsPrisonBreak => Game.Mode == GameMode.COPS_N_ROBBERS;

    protected override void OnFirstFrame()
    {
        if (!IsPrisonBreak) m_playerInfoBg.Parent!.Rect!.Position += new Vector2(0, kHigher);
    }

    protected override void OnEnabled() => Game.RaiseEvent += OnGameEvent;

    protected override void OnDisabled()
    {
        Game.RaiseEvent -= OnGameEvent;
        Haunted = null;
        Exit = null;
        IsInCrowd = false;
    }

    void OnGameEvent(string name, CoreEvent? told)
    {
        if (told is GameStatusUpdatedEvent && Room is not { GameStatus: GameStatus.IN_PROGRESS }) HideMaze();
        if (told is PlayerMazeCompletedEvent arrival && IsMazeShown && Game.GetClassicFigure(arrival.Id) is PlayerController racer)
            Run(PlayerReachedMazeEndPoint(racer));
    }

    /// <summary>By what the room says now: whoever comes back into a race finds its maze.</summary>
    void Take(Game room, MazeState state)
    {
        mShown = state.MazeStatus;
        // where we shall be in a moment
        if (mShown == MazeStatus.STARTING) Array.ForEach(mMap.Layout?.Mazes ?? [], MapView.Prepare);
        if (mShown == MazeStatus.IN_MAZE_EJECTION && mMap.Layout is { } house) MapView.Prepare(house);
        if (mShown == MazeStatus.IN_MAZE && (IsMine || MayHaunt || Game.GameData.GetMyPlayer() is { IsSpectator: true })) SetPlayerPosToInitialMaze();
        else if (mShown == MazeStatus.IN_MAZE_EJECTION && IsMazeShown && IsPrisonBreak) Run(CopAndRobberMazeEnd(state.PlayerId, state.ForPlayers ?? []));
        else if (mShown == MazeStatus.IN_MAZE_EJECTION && IsMazeShown) ShowMsgWhoPlayerFishedRace(room.FindPlayer(state.PlayerId));
        else if (IsMazeShown) EndMazeUpdateUI();
        else if (Game.GameData.GetMyPlayer() is { IsDead: true }) SetMazeRaceStatusMessage(IsHouseEmpty ? ScriptLocalization.Get("GHOST_ALONE") : "");
        // whoever got out wears his own clothes again
        if (IsPrisonBreak && mShown == MazeStatus.IN_COOLDOWN)
            foreach (var figure in MatchPeople.All) figure.UpdateHero();
    }

    /// <summary>Whoever was held on the trapdoor may run.</summary>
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
        float ran = (room.TimeLeftStartForTimerType(TimerType.MAZE_TIMER) ?? 0) - (room.TimeLeftForTimerType(TimerType.MAZE_TIMER) ?? 0);
        fTime = (float)Game.MazeRules.Gates - ran;
        if (fTime <= 0) OpenGate();
        Haunted = MayHaunt ? maze : null;
        if (Haunted is not null && Figure is { Guide: null } ghost) ghost.Guide = mCompany = new MazeCompany(ghost).Steer;
        if (!HasMe) return;
        QZ_InGameUIManager.HideInMapUI();
        InGameManager.Instance?.UpdateRoomName("", -1);
        fieldOfView.Walls = maze.Obstacles;
        mCamera.Width = maze.Size;
        PutWordsBelow();
        SetMazeRaceStatusMessage(
            ScriptLocalization.Get(Haunted is not null ? "GHOST_WATCHES" : IsPrisonBreak ? "BE_THE_FIRST_ONE_TO_ESCAPE_FREE" : "PLAYER_FINISHES_LAST_EJECTED"));
        GoWhereTheRoomHasMe();
        if (HasFinished) Figure?.ignoreJoystickMovement = true;
    }

    void MakeGate(MapMaze maze)
    {
        mStarContainer = new("Stars", mMazeContainer.Node);
        foreach (var star in maze.Stars) Draw(new("Star", mStarContainer) { Position = star.At }, star.Art!);
        if (maze.Gate is not { Solid: { } solid } gate) return;
        mMazeEntryGate = new Node("Gate", mMazeContainer.Node) { Position = gate.At, Layer = "Low", Tag = "World" };
        var box = mMazeEntryGate.Add<BoxCollider>();
        (box.Offset, box.Size) = (solid.Middle - gate.At, solid.Size);
        Draw(new("Look", mMazeEntryGate), gate.Art!);
    }

    static void Draw(Node node, string art)
    {
        node.Scale = new(ActionableObject.kPictureScale);
        var look = node.Add<Image>();
        var picture = Content.Get<Sprite>(art);
        (look.Sprite, look.SortLayer) = (picture?.Part("body") ?? picture, "Characters");
    }

    /// <summary>Above they would lie on the arrow, and on the line when that is near.</summary>
    void PutWordsBelow()
    {
        var words = m_playerInfoBg.Parent!.Rect!;
        words.AnchorMin = words.AnchorMax = words.Pivot = new(0.5f, 0);
        words.Position = new(0, kFromBelow);
    }

    static void GoWhereTheRoomHasMe()
    {
        if (Game.GameData.GetMyPlayer()?.Position is { } at) Figure?.SpawnAt(new(at.GetPosX(), at.GetPosY()), false);
    }

    protected override void OnFrame()
    {
        if (GameSceneManager.Instance is { startCallDone: true } && Room is { MazeState: { } state } room && state.MazeStatus != mShown) Take(room, state);
        // its ground has no end, and would cover the house of whoever watches something else
        if (mazeScript is { } maze) mMazeContainer.Node.Active = HasMe || (Figure is { } watcher && maze.Bounds.Contains(watcher.Node.WorldPosition));
        IsInCrowd = IsMazeShown && IsMine && (fTime > 0 || HasFinished);
        mTime.Active = IsMazeShown && mMazeContainer.Node.Active && mShown == MazeStatus.IN_MAZE;
        if (!mTime.Active) return;
        if (fTime > 0 && (fTime -= Clock.Delta) <= 0) OpenGate();
        float left = fTime > 0 ? fTime : Room?.TimeLeftForTimerType(TimerType.MAZE_TIMER) ?? 0;
        txtTimer.Text = string.Create(
            CultureInfo.InvariantCulture, $"{ScriptLocalization.Get(fTime > 0 ? "MAZE_STARTS_IN" : "MAZE_ENDS_IN")} : {(int)MathF.Ceiling(left)}s")
            + (fTime > 0 || IsPrisonBreak ? "" : PumbleCompleted());
        Exit = HasFinished || !IsMine ? null : mazeScript!.Finish.Middle;
        if (Exit is null || Figure is not { } me || !mazeScript!.Finish.Contains(me.Node.WorldPosition)) return;
        // over a bad line the room may not have me here yet, and a word that it did not believe must not be my last
        if (Clock.Now < mSaysNext) return;
        mSaysNext = Clock.Now + kSaysEvery;
        Game.SFS.FinishMaze();
    }

    /// <summary>How many are safe already.</summary>
    static string PumbleCompleted()
    {
        if (Room?.MazeState is not { MazeStatus: MazeStatus.IN_MAZE, ForPlayers: { } racers }) return "";
        var running = Room.Players.FindAll(player => player.IsAlive && racers.Contains(player.Id));
        return string.Create(CultureInfo.InvariantCulture,
            $"\n{QZ_UI_Screen_Strings.PUMBLE_S_COMPLETED} : {running.Count(player => player.MazeFinishedAt != 0)}/{running.Count}");
    }

    void OpenGate()
    {
        mMazeEntryGate?.Destroy();
        mMazeEntryGate = null;
        mStarContainer?.Active = false;
        QZ_SoundManager.Instance.PlayAudioClip("Door_Open");
    }

    /// <summary>The last steps he does by himself; there he is glad, and waits for the others.</summary>
    IEnumerator PlayerReachedMazeEndPoint(PlayerController pController)
    {
        float time = 0;
        if (pController.Player?.Position is { } at)
        {
            var end = new Vector2(at.GetPosX(), at.GetPosY());
            time = MathF.Min(Vector2.Distance(end, pController.Node.WorldPosition) * kPerUnit, kLongest);
            pController.ignoreJoystickMovement = pController.ignoreSetNewAnim = true;
            pController.UpdatePlayerState(PlayerState.Walk);
            pController.Face(end.X > pController.Node.WorldPosition.X ? Direction.RIGHT : Direction.LEFT);
            if (pController.mainPlayer) pController.Node.FlyTo(end.X, end.Y, time);
            pController.petController?.PlayHappyAnim(isLong: true);
        }
        yield return Wait.Seconds(time);
        // it may be decided by now, and he cheers already
        if (pController.pCurrPlayerState is not PlayerState.MazeWin) pController.PlayMazeInAnimOnes();
        yield return Wait.Seconds(kCheers);
        pController.ignoreSetNewAnim = false;
        // devils go on watching who is late
        if (pController is { mainPlayer: true, Player.IsPumble: true }) mCamera.Width = 0;
    }

    void ShowMsgWhoPlayerFishedRace(Player? victim)
    {
        mStarContainer?.Active = true;
        if (IsPrisonBreak)
        {
            SetMazeRaceStatusMessage(victim is null ? "" : victim.IsMe ? QZ_UI_Screen_Strings.YOU_HAVE_FINISHED_ESCAPED
                : ScriptLocalization.Format("PLAYER_HAS_FINISHED_ESCAPED", ClassicLooks.NameOf(victim, 14)));
            return;
        }
        string role = victim is not null && Room is { GameSettings.EjectReveal: true } ? " " + EjectScreen.Colored(EjectionNotice.WhoWas(victim)) : "";
        SetMazeRaceStatusMessage(victim is null ? "" : victim.IsMe ? QZ_UI_Screen_Strings.YOU_FINISHED_LAST
            : ScriptLocalization.Format("PLAYER_FINISHED_LAST", ClassicLooks.NameOf(victim, 14)) + role);
        foreach (var racer in Racers)
            if (racer.PlayerId != victim?.Id) racer.UpdatePlayerState(PlayerState.MazeWin);
        if (victim != null) Run(MazeWinAndLostAnim(victim.Id));
    }

    /// <summary>In the prison the first one is out. All stop, and in a moment they see who it was; where they go then the room knows.</summary>
    IEnumerator CopAndRobberMazeEnd(string sReleasePlrId, List<string> listplrId)
    {
        if (IsMine) Figure?.ignoreJoystickMovement = true;
        yield return Wait.Seconds(kStops);
        if (!IsMazeShown) yield break;
        mCamera.Width = 0;
        ShowMsgWhoPlayerFishedRace(Room?.FindPlayer(sReleasePlrId));
        foreach (string id in listplrId)
            (Game.GetClassicFigure(id) as PlayerController)?.UpdatePlayerState(id == sReleasePlrId ? PlayerState.MazeWin : PlayerState.mazeLose);
    }

    static IEnumerable<PlayerController> Racers => MatchPeople.All.Where(figure => Room?.MazeState?.Has(figure.PlayerId) == true);

    static IEnumerator MazeWinAndLostAnim(string sEjectPlayerId)
    {
        yield return Wait.Seconds(kLooksUp);
        (Game.GetClassicFigure(sEjectPlayerId) as PlayerController)?.UpdatePlayerState(PlayerState.mazeLose);
    }

    void SetMazeRaceStatusMessage(string message)
    {
        m_playerInfoBg.Active = message.Length > 0;
        mMazeRaceStatMsg.Text = message;
    }

    /// <summary>All go back to where the room wants them.</summary>
    void EndMazeUpdateUI()
    {
        HideMaze();
        foreach (var figure in MatchPeople.All)
        {
            figure.ignoreJoystickMovement = false;
            if (figure.pCurrPlayerState is PlayerState.MazeWin or PlayerState.mazeLose) figure.UpdatePlayerState(PlayerState.Idle);
        }
        GoWhereTheRoomHasMe();
    }

    public void HideMaze()
    {
        SetMazeRaceStatusMessage("");
        if (!IsMazeShown) return;
        mazeScript = Haunted = null;
        Exit = null;
        if (Figure is { } me && me.Guide == mCompany) me.Guide = null;
        mMazeEntryGate?.Destroy();
        mStarContainer?.Destroy();
        mMazeEntryGate = mStarContainer = null;
        mMazeContainer.Show(null);
        fieldOfView.Walls = null;
        mCamera.Width = 0;
    }
}
