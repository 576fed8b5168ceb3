using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>
/// The hatch of the maze in the holding cell: shows the status of the maze, and reports when the local player steps on the hatch or leaves it.
/// </summary>
public sealed class CopRobberMazeScript : Component
{
    const float kArrowDistance = 3, kArrowTime = 1.5f, kCheckInterval = 0.2f, kTextMargin = 20;
    /// <summary>Sort order of the outline: in front of the hatch itself, and behind its handle and texts.</summary>
    const int kOutlineSortOrder = 5001;
    static readonly Color sRed = new(1, 0, 0), sYellow = new(1, 1, 0), sGreen = new(0, 1, 0);

    [Field] Image sRndrMaze = null!, sprtArrow = null!, sprRndMazeHandle = null!;
    [Field] Label textPlayerCount = null!, textMazeTimer = null!, textMazeCooldown = null!;

    readonly List<Image> arrSprRndMazeOutterLine = [];
    Maps.MapMazeDoor? mDoor;
    MazeStatus lastHandledMazeStatus;
    Vector2 v3ArrowPos;
    float mCheckDelay;

    static GameManager Game => GameManager.GetInstance();
    static Game? Room => Game.GameData.Game;
    static Player? Me => Game.GameData.GetMyPlayer();
    static MazeStatus Status => Room?.MazeState?.MazeStatus ?? MazeStatus.DISABLED;

    /// <summary>True while the local player has to stay on the hatch, as the maze is about to start.</summary>
    public static bool MustStayOnHatch => Status == MazeStatus.STARTING && Me is { IsCaptured: true, InMazeActivation: true };

    /// <summary>Position of the hatch while the local player can use it to get out; else null.</summary>
    public static Vector2? WayOut => Status == MazeStatus.AVAILABLE && Me is { IsCaptured: true } ? MapThings.Layout?.MazeDoor?.At : null;

    /// <summary>
    /// Position of the hatch while the local player can use it but doesn't see it; else null. The help arrow points there. At a visible hatch it would cover
    /// the texts.
    /// </summary>
    public static Vector2? UnseenWayOut
    {
        get
        {
            if (WayOut is not { } hatch || Camera.Main is not { } camera) return null;
            bool isOnScreen = camera.ToView(hatch) is { X: > 0 and < 1, Y: > 0 and < 1 };
            bool isSeen = isOnScreen && !CoversArrows.IsCovered(camera.ToScreen(hatch), kTextMargin);
            return isSeen ? null : hatch;
        }
    }

    /// <summary>Whether a panel would cover the hatch while the local player is captured and waits to use it.</summary>
    public static bool IsHatchCoveredBy(Box panel)
    {
        bool isWaiting = Status != MazeStatus.DISABLED && Me is { IsCaptured: true } && !MazeManagerScript.IsInRace;
        if (!isWaiting || MapThings.Layout?.MazeDoor is not { Box: var door } || Camera.Main is not { } camera) return false;
        return camera.BoxOnScreen(new(door.X, door.Y, door.Width, door.Height)).Overlaps(panel);
    }

    static float TimeLeft => Room?.TimeLeftForTimerType(TimerType.MAZE_TIMER) ?? 0;
    static int SecondsLeft => (int)TimeLeft;

    static int RobbersNeeded => Math.Max(1, Room?.GameSettings?.MinPlayersForMaze ?? 1);

    protected override void OnFirstFrame()
    {
        mDoor = Node.GetAbove<MapView>()?.Layout?.MazeDoor;
        if (mDoor is null || Game.Mode != GameMode.COPS_N_ROBBERS)
        {
            Node.Active = false;
            return;
        }
        Node.Position = mDoor.At;
        foreach (string line in mDoor.Outline)
        {
            var image = new Node(line, Node).Add<Image>();
            image.Sprite = Content.Get<Sprite>(line);
            image.SortLayer = "Flat";
            image.SortOrder = kOutlineSortOrder;
            image.Node.Scale = new(ActionableObject.kPictureScale);
            arrSprRndMazeOutterLine.Add(image);
        }
        Place(sprRndMazeHandle, mDoor.Handle);
        Place(sprtArrow, mDoor.Arrow);
        v3ArrowPos = sprtArrow.Node.Position;
        textPlayerCount.Node.WorldPosition = mDoor.Texts["count"];
        textMazeTimer.Node.WorldPosition = mDoor.Texts["clock"];
        textMazeCooldown.Node.WorldPosition = mDoor.Texts["caption"];
        MazeStateUpdatedEvent();
    }

    static void Place(Image image, Maps.MapPicture? picture)
    {
        if (picture is null) return;
        image.Sprite = Content.Get<Sprite>(picture.Art!);
        image.Node.WorldPosition = picture.At;
        image.Node.Scale = new(ActionableObject.kPictureScale);
    }

    protected override void OnEnabled() => Game.RaiseEvent += OnGameEvent;

    protected override void OnDisabled() => Game.RaiseEvent -= OnGameEvent;

    void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        if (mDoor is null) return;
        switch (gameEvent)
        {
            case Client.MazeStateUpdatedEvent or GameStatusUpdatedEvent or FullStateRefreshEvent: MazeStateUpdatedEvent(); break;
            case PlayerMazeActivationEvent: SetPlayerStandingOnMaze(); break;
            case CapturedEvent or ReleasedEvent:
                ShowArrow();
                SetPlayerStandingOnMaze();
                break;
        }
    }

    /// <summary>Shows the status of the maze, if it has changed.</summary>
    void MazeStateUpdatedEvent()
    {
        if (Status == lastHandledMazeStatus) return;
        lastHandledMazeStatus = Status;
        textPlayerCount.Node.Active = Status is MazeStatus.AVAILABLE or MazeStatus.STARTING;
        (string art, Color color, string caption) = Status switch
        {
            MazeStatus.STARTING => (mDoor!.SprMazeStartStat, sGreen, QZ_UI_Screen_Strings.READY_TO_GO),
            MazeStatus.IN_MAZE => (mDoor!.SprMazeInMazeStat, sGreen, QZ_UI_Screen_Strings.ROBBERS_IN_MAZE),
            MazeStatus.IN_MAZE_EJECTION => (mDoor!.SprMazeInMazeStat, sGreen, TwoLines("MAZE", "COMPLETED")),
            MazeStatus.AVAILABLE => (mDoor!.SprMazeActive, sYellow, TwoLines("MAZE", "AVAILABLE").ToUpperInvariant()),
            _ => (mDoor!.SprMazeInActive, sRed, QZ_UI_Screen_Strings.COOLDOWN),
        };
        sRndrMaze.Sprite = Content.Get<Sprite>(art);
        sRndrMaze.Node.Scale = new(ActionableObject.kPictureScale);
        textMazeCooldown.Text = caption;
        sprRndMazeHandle.Color = color;
        foreach (var line in arrSprRndMazeOutterLine) line.Color = color;
        ShowArrow();
        SetPlayerStandingOnMaze();
        // Scaled instead of deactivated, since the hatch must still receive events.
        Node.Scale = Status == MazeStatus.DISABLED ? Vector2.Zero : Vector2.One;

        static string TwoLines(string first, string second) => $"{ScriptLocalization.Get(first)}\n{ScriptLocalization.Get(second)}";
    }

    /// <summary>Hides texts of the hatch that would lie below panels or the player's name.</summary>
    protected override void OnLateFrame()
    {
        if (Camera.Main is not { } camera) return;
        var myName = Game.GetMyClassicFigure()?.NameLabel.Bounds ?? default;
        foreach (var text in (ReadOnlySpan<Label>)[textPlayerCount, textMazeTimer, textMazeCooldown])
        {
            bool isCovered = CoversArrows.IsCovered(camera.ToScreen(text.Node.WorldPosition), kTextMargin) || text.Bounds.Overlaps(myName);
            text.Alpha = isCovered ? 0 : 1;
        }
    }

    protected override void OnFrame()
    {
        textMazeTimer.Text = TimeLeft > 0 && Status != MazeStatus.AVAILABLE ? string.Create(CultureInfo.InvariantCulture, $"{SecondsLeft}s") : "";
        mCheckDelay -= Clock.Delta;
        if (mCheckDelay > 0 || mDoor is null) return;
        mCheckDelay = kCheckInterval;
        CapturedReleasedEvent();
        ReportStepOnHatch(mDoor.Box);
    }

    /// <summary>Reports to the room if the captured local player has stepped on the hatch or left it.</summary>
    static void ReportStepOnHatch(Maps.MapBox hatch)
    {
        if (Status != MazeStatus.AVAILABLE || Me is not { IsCaptured: true } me || Game.GetMyClassicFigure() is not { } figure) return;
        bool isOnHatch = hatch.Contains(figure.Node.WorldPosition);
        bool isKnownToRoom = isOnHatch == me.InMazeActivation;
        if (isKnownToRoom) return;
        if (!isOnHatch) Game.SFS.LeaveMaze();
        // In the prison, this request only reports that the player stands on the hatch. Once enough robbers do, no more are needed.
        else if (GetPlayerStandingOnMaze() < RobbersNeeded) Game.SFS.StartMaze();
    }

    public static int GetPlayerStandingOnMaze() => Room?.Players.Count(player => player is { IsCaptured: true, InMazeActivation: true }) ?? 0;

    public void SetPlayerStandingOnMaze() => textPlayerCount.Text = $"{GetPlayerStandingOnMaze()}/{RobbersNeeded}";

    /// <summary>
    /// Updates the message that is shown whenever there is no temporary one. Despite its name, the method is called several times a second, since the message
    /// may contain a countdown.
    /// </summary>
    static void CapturedReleasedEvent() => InGameManager.Instance?.StandingMessage = StandingMessage();

    /// <summary>Text that tells a captured robber how to get out, or a free one how to help the last robber with crimes left; else empty.</summary>
    static string StandingMessage()
    {
        if (Me is { IsCaptured: true }) return MustStayOnHatch || MazeManagerScript.IsInRace ? "" : HintForCaptured();
        return InGameTaskManager.Instance?.LastUnfinishedRobber is { } friend ? InGameTaskManager.AdviceFor(friend) : "";
    }

    static string HintForCaptured()
    {
        if (Status == MazeStatus.IN_COOLDOWN && SecondsLeft > 0) return ScriptLocalization.Format("CAUGHT_WAIT_SECONDS", SecondsLeft);
        if (Status != MazeStatus.AVAILABLE) return ScriptLocalization.Get("CAUGHT_WAIT");
        int caught = Room!.Players.Count(player => player.IsCaptured);
        return caught < RobbersNeeded ? $"<color=#FF5A6E>{caught}</color>/{RobbersNeeded} {QZ_UI_Screen_Strings.CAPTURED_INMATES_TO_START_ESCAPE}"
            : QZ_UI_Screen_Strings.ESCAP_AVAILABLE_STEP_ON_DOOR;
    }

    /// <summary>Shows the arrow above the hatch while the local player can use the hatch.</summary>
    void ShowArrow()
    {
        bool isWanted = WayOut is not null;
        if (isWanted == sprtArrow.Node.Active) return;
        if (isWanted) StartArrowTween();
        else StopArrowTween();
    }

    void StartArrowTween()
    {
        StopArrowTween();
        sprtArrow.Node.Active = true;
        sprtArrow.Node.MoveTo(v3ArrowPos.X, v3ArrowPos.Y - kArrowDistance, kArrowTime).Loop(times: -1);
        sprtArrow.FadeTo(0, kArrowTime).Loop(times: -1);
    }

    void StopArrowTween()
    {
        Tween.StopAll(sprtArrow.Node);
        sprtArrow.Alpha = 1;
        sprtArrow.Node.Position = v3ArrowPos;
        sprtArrow.Node.Active = false;
    }
}
