using Maps;
using Protocol.Rooms;

namespace Client;

/// <summary>Creates and removes the figures of a hidden-role match, and shows or hides the ghosts.</summary>
public sealed class MatchPeople : Component
{
    /// <summary>The layer of figures that are visible only in the local player's field of view.</summary>
    internal const string kBehindWalls = "BehindMask";

    [Field] Template mPlayer = null!;
    [Field] FieldOfView fieldOfView = null!;
    [Field] MapView mMap = null!;
    [Field] MatchCamera mCamera = null!;
    [Field] Stick fixedJoystick = null!, floatingJoystick = null!;

    static GameManager Game => GameManager.GetInstance();
    static Player? Me => Game.GameData.GetMyPlayer();

    /// <summary>True while the local player is a living seeker in hide-and-seek.</summary>
    public static bool IsSeeker => Game.Mode == GameMode.HIDE_N_SEEK && Me is { IsDevil: true, IsDead: false };
    public static IEnumerable<PlayerController> All => Game.GameObjectData.ClassicFigures.Values.OfType<PlayerController>().Where(figure => figure.IsAlive());

    public PlayerController? mainPlayer { get; private set; }

    public PlayerController AddPlayer(Player player)
    {
        var figure = mPlayer.Make(Node).Get<PlayerController>()!;
        figure.Node.Name = player.Avatar?.DisplayName ?? player.Id;
        figure.PlayerId = player.Id;
        figure.mainPlayer = player.IsMe;
        Game.GameObjectData.ClassicFigures[player.Id] = figure;
        if (player.IsMe) figure.SetMaskInteractionNone();
        else figure.SetMaskInteractionVisibleInsideMask();
        figure.SpawnAt(PositionOf(player), withAnimation: player.IsDevil && Game.Mode == GameMode.HIDE_N_SEEK);
        if (player.IsMe) SetMainPlayer(figure);
        // Spectators fly around like ghosts.
        if (player.IsSpectator || player.IsDead) figure.Die(spawnDeadBody: player.DeadAt != null);
        figure.RedrawConnectionStatus();
        return figure;
    }

    /// <summary>Creates the figures that are missing. Spectators have none, except for the local player.</summary>
    public void AddMissing(Game room)
    {
        foreach (var player in room.PlayersWithMeSpectating)
        {
            bool needsFigure = player.IsMe || !player.IsSpectator;
            if (needsFigure && Game.GetClassicFigure(player.Id) is null) AddPlayer(player);
        }
    }

    /// <summary>Updates all figures and dead bodies from the room's data, creates missing ones, and removes those that aren't needed any more.</summary>
    public void Redraw()
    {
        if (Game.GameData.Game is not { } room) return;
        foreach (var figure in All.ToList())
        {
            if (room.PlayersWithMeSpectating.Exists(player => player.Id == figure.PlayerId)) figure.Redraw();
            else Remove(figure.PlayerId);
        }
        AddMissing(room);
        AddBodiesOfThoseWhoLeft(room);
        Game.GameObjectData.ClearupNeededDeadBodies();
        ShowGhosts();
    }

    /// <summary>Adds the bodies of killed players who have left since, as they can still be found. Players who are back as spectators are skipped.</summary>
    void AddBodiesOfThoseWhoLeft(Game room)
    {
        foreach (var victim in room.LeftPlayers ?? [])
        {
            // FindPlayer prefers players who are present to those who have left.
            bool isBack = room.FindPlayer(victim.Id) != victim;
            if (victim.DeadAt is null || isBack || Game.GameObjectData.DeadbodyDict.ContainsKey(victim.Id)) continue;
            // The figure of a killed player leaves the body behind when it is removed.
            AddPlayer(victim);
            Remove(victim.Id);
        }
    }

    /// <summary>Removes the figure of a player who has left. The body of a killed player stays, so that it can be found.</summary>
    public void Remove(string id)
    {
        if (!Game.GameObjectData.ClassicFigures.Remove(id, out var figure) || !figure.IsAlive()) return;
        bool wasKilled = Game.GameData.GetPlayerById(id)?.DeadAt is not null;
        if (!wasKilled) (figure as PlayerController)?.RemoveBody();
        figure.Node.Destroy();
    }

    /// <summary>Shows what a security camera sees; null returns to the player's own view.</summary>
    public void LookFrom(MapFrame? camera)
    {
        fieldOfView.CameraPosition = camera?.At;
        mCamera.LookFrom(camera);
    }

    public bool Sees(Vector2 place) => fieldOfView.Sees(place);

    /// <summary>
    /// Puts everybody where the room has them and lets them walk, e.g. after a meeting. Also takes the local player out of the vents, and removes the bodies
    /// that the room has cleared away.
    /// </summary>
    public static void ResetPlayerPositionsToInitial()
    {
        VentManager.Instance?.ResetAllVent();
        foreach (var figure in All)
        {
            figure.ignoreJoystickMovement = false;
            if (figure.Player is { } player) figure.PutBack(PositionOf(player));
        }
        Game.GameObjectData.ClearupNeededDeadBodies();
    }

    /// <summary>Shows the ghosts if the local player is a ghost, a spectator or a seeker, or isn't in the room's data. Hides them otherwise.</summary>
    public static void ShowGhosts()
    {
        bool seesThem = Me is null or { IsDead: true } or { IsSpectator: true } || IsSeeker;
        foreach (var figure in All)
        {
            bool isVisibleGhost = seesThem && figure.Player is { IsSpectator: false };
            figure.Node.Active = figure.mainPlayer || !figure.IsGhoat || isVisibleGhost;
        }
    }

    /// <summary>Lets the local player, who has died or only watches, see through walls from now on. Shows them the ghosts, too.</summary>
    public void SeeThroughWalls()
    {
        fieldOfView.SetLayerNothing();
        mCamera.IsForGhost = true;
        ShowGhosts();
    }

    static Vector2 PositionOf(Player player) => player.Position is { } at ? new(at.GetPosX(), at.GetPosY()) : SpawnPositionScript.GetSpawnPos(player);

    void SetMainPlayer(PlayerController figure)
    {
        mainPlayer = figure;
        figure.joystick = fixedJoystick;
        figure.floatingJoystick = floatingJoystick;
        figure.Node.Add<PlayerRange>();
        figure.fieldOfView = fieldOfView;
        mMap.Me = figure.Node;
        mCamera.Target = figure.Node;
        mCamera.Node.WorldPosition = figure.Node.WorldPosition;
    }
}
