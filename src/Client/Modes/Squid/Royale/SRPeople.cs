using Protocol.Rooms;

namespace Client;

/// <summary>Creates and removes the figures of the playground and the island, and decides which ghosts and names are visible.</summary>
public sealed class SRPeople : Component
{
    [Field] Template playerTemplate = null!;
    [Field] Stick fixedJoystick = null!, floatingJoystick = null!;
    [Field] StackedNames? mStackedNames;

    /// <summary>Free space that a hidden name needs on both sides before it is shown again, in units of the world.</summary>
    const float kNameGap = 0.08f;

    readonly List<SRPlayerController> mFigures = [];
    readonly List<Box> mShownNames = [];

    static GameManager Game => GameManager.GetInstance();
    static Player? Me => Game.GameData.GetMyPlayer();

    public SRPlayerController? mainPlayer { get; private set; }

    public SRPlayerController AddPlayer(Player player)
    {
        var figure = playerTemplate.Make(Node).Get<SRPlayerController>()!;
        figure.Node.Name = player.Avatar?.DisplayName ?? player.Id;
        figure.PlayerId = player.Id;
        figure.mainPlayer = player.IsMe;
        Game.GameObjectData.SRPlayersDict[player.Id] = figure;
        if (player.IsMe)
        {
            mainPlayer = figure;
            figure.joystick = fixedJoystick;
            figure.floatingJoystick = floatingJoystick;
        }
        // Draws the local player in front of the others.
        figure.Node.Z = player.IsMe ? -1 : 0;
        if (player.IsMe) SquidRound.Current?.Spots.MarkSpawnPoint(player);
        figure.SpawnAt(SquidRound.Current?.CurrentPosition(player) ?? SILSpawnPositionScript.GetSpawnPos(player), withAnimation: false);
        // Spectators fly around like ghosts.
        if (player.IsSpectator || player.IsDead) figure.Die(spawnDeadBody: false);
        figure.RedrawConnectionStatus();
        return figure;
    }

    /// <summary>Creates the figures that are missing. Spectators have none, except for the local player.</summary>
    public void AddMissing(Game room)
    {
        foreach (var player in room.PlayersWithMeSpectating)
        {
            bool needsFigure = player.IsMe || !player.IsSpectator;
            if (needsFigure && Game.GetSRPlayerController(player.Id) is null) AddPlayer(player);
        }
    }

    /// <summary>Number of players who began the match, including those who have left.</summary>
    public static int CountOf(Game room) =>
        // The list of those who began comes only with the room's full state. Until then, the present players count.
        Math.Max(room.PlayersInclGameEnd?.Count(player => !player.IsSpectator) ?? 0, room.MatchStartUserIds?.Count ?? 0);

    /// <summary>Updates all figures from the room's data, creates missing ones, and removes those of players who have left.</summary>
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

    /// <summary>Removes a player's figure, except from the rope in a running tug of war.</summary>
    /// <param name="leavesBody">True to leave the player's dead body behind.</param>
    public static void Remove(string id, bool leavesBody)
    {
        // In the tug of war, the figure of a player who has left stays on the rope until the last pull is over.
        bool isOnRope = Game.GetSRPlayerController(id) is { IsCarried: true };
        bool isRoundRunning = Game.GameData.Game is { GameStatus: GameStatus.IN_PROGRESS or GameStatus.IN_PROGRESS_CUTSCENE };
        if (isOnRope && isRoundRunning) return;

        Game.GameObjectData.SRPlayersDict.Remove(id, out var removed);
        if (removed is not SRPlayerController figure || !figure.IsAlive()) return;
        if (leavesBody) figure.ShowDeadBodyForLeftPlayer();
        figure.Node.Destroy();
    }

    protected override void OnLateFrame()
    {
        // Players who roam the island outside a round may stand close together, too.
        bool isCrowded = SquidRound.Current is null or { IsCrowded: true };
        if (mStackedNames != null) mStackedNames.Enabled = !isCrowded;
        mFigures.Clear();
        // Figures whose names are shown come first and keep them. Otherwise names would come and go with each pull at the rope.
        mFigures.AddRange(Game.SRFigures().Where(figure => figure.Node.IsActive).OrderByDescending(figure => figure.IsNamed));
        mShownNames.Clear();
        // The local player's name is always shown, so all others make room for it.
        if (isCrowded && mFigures.Find(figure => figure.mainPlayer) is { } me) mShownNames.Add(me.NameBox);
        foreach (var figure in mFigures) KeepFacesFree(figure, isCrowded);
    }

    /// <summary>
    /// In a crowd, hides another player's name if it would cover a face or a name, or be cut off at the edge of the screen. Also hides a figure's arrow if
    /// it would cover a face.
    /// </summary>
    void KeepFacesFree(SRPlayerController figure, bool isCrowded)
    {
        if (!isCrowded)
        {
            figure.FadeSigns(showsName: true, showsArrow: true);
            return;
        }
        // The local player's name is always shown. OnLateFrame has added it to the shown names already.
        bool showsName = true;
        if (!figure.mainPlayer)
        {
            var name = SpaceForName(figure);
            showsName = IsFree(name, figure);
            if (showsName) mShownNames.Add(name);
        }
        figure.FadeSigns(showsName, showsArrow: !CoversFace(figure.ArrowBox, figure));
    }

    static Box SpaceForName(SRPlayerController figure)
    {
        var name = figure.NameBox;
        return figure.IsNamed ? name : new(name.X - kNameGap, name.Y, name.Width + 2 * kNameGap, name.Height);
    }

    /// <summary>Whether a figure's name can be shown without being cut off or covering another face or name.</summary>
    bool IsFree(Box name, SRPlayerController figure)
    {
        bool isCut = Camera.Main is { View: var view } && (name.X < view.X || name.High.X > view.High.X);
        return !isCut && !CoversFace(name, figure) && !mShownNames.Exists(name.Overlaps);
    }

    /// <summary>Whether a figure's name or arrow covers the face of another figure.</summary>
    bool CoversFace(Box sign, SRPlayerController figure) => mFigures.Exists(other => other != figure && other.FaceBox.Overlaps(sign));

    /// <summary>Before a round, makes the other figures small and pale, so that the local player stands out. At other times, resets them.</summary>
    public static void ReSetAlphaAndScaleForOtherPlayers()
    {
        bool isReady = Game.GameData.Game is { GameStatus: GameStatus.READY_TO_GO };
        foreach (var figure in Game.SRFigures())
            if (!figure.mainPlayer) figure.SetWaitingLook(isReady);
    }

    /// <summary>Shows the ghosts of the current round to other ghosts and spectators, and hides all ghosts from everybody else.</summary>
    public static void ShowGhosts()
    {
        bool seesGhosts = Me is null or { IsDead: true } or { IsSpectator: true };
        foreach (var figure in Game.SRFigures())
        {
            if (figure.mainPlayer || seesGhosts) figure.ShowIfGhost();
            else figure.HideIfGhost();
        }
    }
}
