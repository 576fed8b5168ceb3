/*
 * Runs the maze race for the local player, driven by the maze status that the room reports.
 * OnGameEvent reacts to each change of that status by showing the maze, announcing who finished,
 * or leaving. While the maze is shown, OnFrame counts down, opens the gate and reports the finish
 * to the room. ShowMaze sets mazeScript and HideMaze clears it, and the other steps rely on it to
 * know whether a maze is on screen.
 */
using System.Globalization;
using Maps;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows the maze in which I race, with its gate, its clock and who was first.</summary>
public sealed class MazeManagerScript : Component
{
    const float kGate = 5.1f;

    [Field] MapView mMap = null!, mMazeContainer = null!;
    [Field] FieldOfView fieldOfView = null!;
    [Field] MatchCamera mCamera = null!;
    [Field] Node m_playerInfoBg = null!;
    [Field] Label mMazeRaceStatMsg = null!, txtTimer = null!;

    MapMaze? mazeScript;
    Node? mMazeEntryGate;
    /// <summary>
    /// Last status handled, even if the local player has no part in the maze. Further events with
    /// the same status are ignored.
    /// </summary>
    MazeStatus mShown;
    bool mHasFinished;

    /// <summary>Seconds until the gate opens.</summary>
    public float fTime { get; private set; }
    public bool IsMazeShown => mazeScript != null;

    static GameManager Game => GameManager.GetInstance();
    static Game? Room => Game.GameData.Game;
    static PlayerController? Figure => Game.GetMyClassicFigure() as PlayerController;
    /// <summary>
    /// False as well while the room, its maze state or the list of players is missing, since null
    /// doesn't equal true.
    /// </summary>
    static bool IsMine => Room?.MazeState is { } state && state.ForPlayers?.Contains(Game.GameData.GetMyPlayer()?.Id ?? "") == true;

    protected override void OnEnabled() => Game.RaiseEvent += OnGameEvent;

    protected override void OnDisabled() => Game.RaiseEvent -= OnGameEvent;

    void OnGameEvent(string name, CoreEvent? told)
    {
        // Once the game is no longer in progress, the maze only disappears. The figure isn't
        // moved, unlike in Leave.
        if (told is GameStatusUpdatedEvent && Room is not { GameStatus: GameStatus.IN_PROGRESS }) HideMaze();
        if (told is not (MazeStateUpdatedEvent or FullStateRefreshEvent) || Room?.MazeState is not { } state || state.MazeStatus == mShown) return;
        mShown = state.MazeStatus;
        if (mShown == MazeStatus.IN_MAZE && IsMine) ShowMaze(state.MazeIndex);
        else if (mShown == MazeStatus.IN_MAZE_EJECTION && IsMazeShown) ShowMsgWhoPlayerFishedRace(Room.FindPlayer(state.PlayerId));
        else if (IsMazeShown) Leave();
    }

    public void ShowMaze(int index)
    {
        // An index outside the list gives null, and then the screen stays as it is.
        if (mMap.Layout?.Mazes.ElementAtOrDefault(index) is not { } maze) return;
        QZ_InGameUIManager.HideInMapUI();
        mazeScript = maze;
        mHasFinished = false;
        fTime = kGate;
        mMazeContainer.Show(maze);
        fieldOfView.Walls = maze.Obstacles;
        mCamera.Width = maze.Size;
        SetMazeRaceStatusMessage(ScriptLocalization.Get("BE_THE_FIRST_ONE_TO_ESCAPE_FREE"));
        // Without a solid gate nothing blocks the way, but the countdown still runs and the finish
        // counts only after it.
        if (maze.Gate is { Solid: { } solid } gate)
        {
            mMazeEntryGate = new Node("Gate", mMazeContainer.Node) { Position = gate.At, Layer = "Low", Tag = "World" };
            // The collider's offset is relative to the node. With the gate at (10, 4) and the
            // middle of its solid area at (10, 5), it is (0, 1).
            var box = mMazeEntryGate.Add<BoxCollider>();
            (box.Offset, box.Size) = (solid.Middle - gate.At, solid.Size);
            var look = new Node("Look", mMazeEntryGate) { Scale = new(ActionableObject.kPictureScale) }.Add<Image>();
            var picture = Content.Get<Sprite>(gate.Art!);
            (look.Sprite, look.SortLayer) = (picture?.Part("body") ?? picture, "Characters");
        }
        GoWhereTheRoomHasMe();
    }

    static void GoWhereTheRoomHasMe()
    {
        if (Game.GameData.GetMyPlayer()?.Position is { } at) Figure?.SpawnAt(new(at.GetPosX(), at.GetPosY()), false);
    }

    protected override void OnFrame()
    {
        txtTimer.Node.Active = IsMazeShown && mShown == MazeStatus.IN_MAZE;
        if (!txtTimer.Node.Active) return;
        // Opens the gate only in the frame in which the countdown crosses zero. With 0.01 s left,
        // a frame of 0.02 s gives -0.01, and later frames fail the first check.
        if (fTime > 0 && (fTime -= Clock.Delta) <= 0) OpenGate();
        // After the countdown, the clock shows the room's timer. Rounding up keeps "1s" visible
        // until the time has run out.
        float left = fTime > 0 ? fTime : Room?.TimeLeftForTimerType(TimerType.MAZE_TIMER) ?? 0;
        txtTimer.Text = string.Create(
            CultureInfo.InvariantCulture, $"{ScriptLocalization.Get(fTime > 0 ? "MAZE_STARTS_IN" : "MAZE_ENDS_IN")} : {(int)MathF.Ceiling(left)}s");
        if (mHasFinished || fTime > 0 || Figure is not { } me || !mazeScript!.Finish.Contains(me.Node.WorldPosition)) return;
        // Set before the request, which would otherwise go out in every frame that the figure
        // stays in the finish area.
        mHasFinished = true;
        Game.SFS.FinishMaze();
    }

    void OpenGate()
    {
        mMazeEntryGate?.Destroy();
        mMazeEntryGate = null;
        QZ_SoundManager.Instance.PlayAudioClip("Door_Open");
    }

    /// <summary>
    /// Without a known finisher the message is empty, which hides its background, and the local
    /// figure still takes the losing state.
    /// </summary>
    void ShowMsgWhoPlayerFishedRace(Player? victim)
    {
        SetMazeRaceStatusMessage(victim is null ? "" : victim.IsMe ? ScriptLocalization.Get("YOU_HAVE_FINISHED_ESCAPED")
            : ScriptLocalization.Format("PLAYER_HAS_FINISHED_ESCAPED", ClassicLooks.NameOf(victim, 14)));
        Figure?.UpdatePlayerState(victim is { IsMe: true } ? PlayerState.MazeWin : PlayerState.mazeLose);
    }

    void SetMazeRaceStatusMessage(string message)
    {
        m_playerInfoBg.Active = message.Length > 0;
        mMazeRaceStatMsg.Text = message;
    }

    void Leave()
    {
        HideMaze();
        GoWhereTheRoomHasMe();
    }

    public void HideMaze()
    {
        // Lets callers hide the maze at any time, without touching walls or camera when none is
        // shown.
        if (!IsMazeShown) return;
        mazeScript = null;
        mMazeEntryGate?.Destroy();
        mMazeEntryGate = null;
        mMazeContainer.Show(null);
        fieldOfView.Walls = null;
        mCamera.Width = 0;
        SetMazeRaceStatusMessage("");
    }
}
