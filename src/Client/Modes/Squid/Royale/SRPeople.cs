using Protocol.Rooms;

namespace Client;

/// <summary>Brings those who are in onto the stage, and keeps ghosts to themselves.</summary>
public sealed class SRPeople : Component
{
    [Field] Template playerTemplate = null!;
    [Field] Stick fixedJoystick = null!, floatingJoystick = null!;
    [Field] StackedNames? mStackedNames;

    /// <summary>Air between names before another one is shown.</summary>
    const float kGap = 0.08f;

    readonly List<SRPlayerController> mCrowd = [];
    readonly List<Box> mNames = [];

    static GameManager Game => GameManager.GetInstance();
    static Player? Me => Game.GameData.GetMyPlayer();

    public SRPlayerController? mainPlayer { get; private set; }

    public SRPlayerController AddPlayer(Player player)
    {
        var figure = playerTemplate.Make(Node).Get<SRPlayerController>()!;
        (figure.Node.Name, figure.PlayerId, figure.mainPlayer) = (player.Avatar?.DisplayName ?? player.Id, player.Id, player.IsMe);
        Game.GameObjectData.SRPlayersDict[player.Id] = figure;
        if (player.IsMe) (mainPlayer, figure.joystick, figure.floatingJoystick) = (figure, fixedJoystick, floatingJoystick);
        // In front of everybody else at the same height.
        figure.Node.Z = player.IsMe ? -1 : 0;
        figure.SpawnAt(SquidRound.Current?.PlaceNow(player) ?? SILSpawnPositionScript.GetSpawnPos(player), false);
        if (player.IsSpectator || player.IsDead) figure.Die(false);
        figure.RedrawConnectionStatus();
        return figure;
    }

    public void AddMissing(Game room)
    {
        foreach (var player in room.PlayersWithMeSpectating)
            if ((player.IsMe || !player.IsSpectator) && Game.GetSRPlayerController(player.Id) is null) AddPlayer(player);
    }

    /// <summary>How many play in this match. Who has gone home is still one of them, and out.</summary>
    public static int CountOf(Game room) =>
        Math.Max(room.PlayersInclGameEnd?.Count(player => !player.IsSpectator) ?? 0, room.MatchStartUserIds?.Count ?? 0);

    /// <summary>Everybody as the room has him now.</summary>
    public void Redraw(Game room)
    {
        foreach (var figure in Game.SRFigures().ToList())
        {
            if (room.PlayersWithMeSpectating.Exists(player => player.Id == figure.PlayerId)) figure.Redraw();
            else Remove(figure.PlayerId, leavesBody: false);
        }
        AddMissing(room);
        ShowGhosts();
    }

    public static void Remove(string id, bool leavesBody)
    {
        // Who hangs on the rope goes down or up with his team, whether he still sees it or not.
        if (Game.GetSRPlayerController(id) is { IsCarried: true }
            && Game.GameData.Game is { GameStatus: GameStatus.IN_PROGRESS or GameStatus.IN_PROGRESS_CUTSCENE }) return;
        if (!Game.GameObjectData.SRPlayersDict.Remove(id, out var known) || known is not SRPlayerController figure || !figure.IsAlive()) return;
        if (leavesBody) figure.ShowDeadBodyForLeftPlayer();
        figure.Node.Destroy();
    }

    protected override void OnLateFrame()
    {
        bool isCrowded = SquidRound.Current is null or { IsCrowded: true };
        if (mStackedNames != null) mStackedNames.Enabled = !isCrowded;
        mCrowd.Clear();
        // who is named stays so, or names would come and go with each heave at the rope
        mCrowd.AddRange(Game.SRFigures().Where(figure => figure.Node.IsActive).OrderByDescending(figure => figure.IsNamed));
        mNames.Clear();
        if (isCrowded && mCrowd.Find(figure => figure.mainPlayer) is { } me) mNames.Add(me.NameBox);
        foreach (var figure in mCrowd) KeepFacesFree(figure, isCrowded);
    }

    /// <summary>In a crowd names and my arrow give way to faces, and names to each other. Mine stays.</summary>
    void KeepFacesFree(SRPlayerController figure, bool isCrowded)
    {
        bool IsOnFace(Box sign) => isCrowded && mCrowd.Exists(other => other != figure && other.FaceBox.Overlaps(sign));
        var name = figure.NameBox;
        if (!figure.IsNamed) name = new(name.X - kGap, name.Y, name.Width + 2 * kGap, name.Height);
        bool isCut = Camera.Main is { View: var view } && (name.X < view.X || name.High.X > view.High.X);
        bool isNamed = figure.mainPlayer || !isCrowded || !(isCut || IsOnFace(name) || mNames.Exists(name.Overlaps));
        if (isNamed && !figure.mainPlayer) mNames.Add(name);
        figure.FadeSigns(isNamed, !IsOnFace(figure.ArrowBox));
    }

    /// <summary>Before a round I stand out from all others; when it runs they are as large as I.</summary>
    public static void ReSetAlphaAndScaleForOtherPlayers()
    {
        bool isReady = Game.GameData.Game is { GameStatus: GameStatus.READY_TO_GO };
        foreach (var figure in Game.SRFigures())
            if (!figure.mainPlayer) figure.Step(isReady);
    }

    /// <summary>Only ghosts see ghosts.</summary>
    public static void ShowGhosts()
    {
        bool isGhost = Me is null or { IsDead: true } or { IsSpectator: true };
        foreach (var figure in Game.SRFigures())
        {
            if (figure.mainPlayer || isGhost) figure.ShowIfGhost();
            else figure.HideIfGhost();
        }
    }
}
