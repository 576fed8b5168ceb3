using Maps;
using Protocol.Rooms;

namespace Client;

/// <summary>Brings everybody into the house, and keeps ghosts to themselves.</summary>
public sealed class MatchPeople : Component
{
    /// <summary>The layer of those whom I see only where I look.</summary>
    internal const string kBehindWalls = "BehindMask";

    [Field] Template mPlayer = null!;
    [Field] FieldOfView fieldOfView = null!;
    [Field] MapView mMap = null!;
    [Field] MatchCamera mCamera = null!;
    [Field] Stick fixedJoystick = null!, floatingJoystick = null!;

    static GameManager Game => GameManager.GetInstance();
    static Player? Me => Game.GameData.GetMyPlayer();

    public static bool IsSeeker => Game.Mode == GameMode.HIDE_N_SEEK && Me is { IsDevil: true, IsDead: false };
    public static IEnumerable<PlayerController> All => Game.GameObjectData.ClassicFigures.Values.OfType<PlayerController>().Where(figure => figure.IsAlive());

    public PlayerController? mainPlayer { get; private set; }

    public PlayerController AddPlayer(Player player)
    {
        var figure = mPlayer.Make(Node).Get<PlayerController>()!;
        (figure.Node.Name, figure.PlayerId, figure.mainPlayer) = (player.Avatar?.DisplayName ?? player.Id, player.Id, player.IsMe);
        Game.GameObjectData.ClassicFigures[player.Id] = figure;
        if (player.IsMe) figure.SetMaskInteractionNone();
        else figure.SetMaskInteractionVisibleInsideMask();
        figure.SpawnAt(PlaceOf(player), withAnimation: player.IsDevil && Game.Mode == GameMode.HIDE_N_SEEK);
        if (player.IsMe) LookWith(figure);
        if (player.IsSpectator || player.IsDead) figure.Die(player.DeadAt != null);
        figure.RedrawConnectionStatus();
        return figure;
    }

    /// <summary>Of those who only watch I see nobody but myself.</summary>
    public void AddMissing(Game room)
    {
        foreach (var player in room.PlayersWithMeSpectating)
            if ((player.IsMe || !player.IsSpectator) && Game.GetClassicFigure(player.Id) is null) AddPlayer(player);
    }

    /// <summary>Everybody as the room has him now; who is missing comes in, who left is gone.</summary>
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

    /// <summary>Who was killed and has left since still lies there to be found; but he may be back to watch.</summary>
    void AddBodiesOfThoseWhoLeft(Game room)
    {
        foreach (var victim in room.LeftPlayers ?? [])
        {
            if (victim.DeadAt is null || room.FindPlayer(victim.Id) != victim || Game.GameObjectData.DeadbodyDict.ContainsKey(victim.Id)) continue;
            AddPlayer(victim);
            Remove(victim.Id);
        }
    }

    /// <summary>Somebody is gone; where he was killed his body stays to be found.</summary>
    public void Remove(string id)
    {
        if (!Game.GameObjectData.ClassicFigures.Remove(id, out var figure) || !figure.IsAlive()) return;
        if (Game.GameData.GetPlayerById(id) is not { DeadAt: not null }) (figure as PlayerController)?.RemoveBody();
        figure.Node.Destroy();
    }

    /// <summary>Through a camera of the house, or with my own eyes again.</summary>
    public void LookFrom(MapFrame? camera)
    {
        fieldOfView.Place = camera?.At;
        mCamera.LookFrom(camera);
    }

    public bool Sees(Vector2 place) => fieldOfView.Sees(place);

    /// <summary>Back round the table: everybody stands on his spot, and the bodies that the room has cleared away are gone.</summary>
    public static void ResetPlayerPositionsToInitial()
    {
        VentManager.Instance?.ResetAllVent();
        foreach (var figure in All)
        {
            figure.ignoreJoystickMovement = false;
            if (figure.Player is { } player) figure.PutBack(PlaceOf(player));
        }
        Game.GameObjectData.ClearupNeededDeadBodies();
    }

    /// <summary>Ghosts see ghosts, and seekers meet those whom they have caught, though not through walls.</summary>
    public static void ShowGhosts()
    {
        bool seesThem = Me is null or { IsDead: true } or { IsSpectator: true } || IsSeeker;
        foreach (var figure in All) figure.Node.Active = figure.mainPlayer || !figure.IsGhoat || (seesThem && figure.Player is { IsSpectator: false });
    }

    /// <summary>From now on I see through walls.</summary>
    public void OpenMyEyes()
    {
        fieldOfView.SetLayerNothing();
        mCamera.IsForGhost = true;
        ShowGhosts();
    }

    static Vector2 PlaceOf(Player player) => player.Position is { } at ? new(at.GetPosX(), at.GetPosY()) : SpawnPositionScript.GetSpawnPos(player);

    void LookWith(PlayerController figure)
    {
        mainPlayer = figure;
        (figure.joystick, figure.floatingJoystick) = (fixedJoystick, floatingJoystick);
        figure.Node.Add<PlayerRange>();
        (figure.fieldOfView, mMap.Me, mCamera.Target) = (fieldOfView, figure.Node, figure.Node);
        mCamera.Node.WorldPosition = figure.Node.WorldPosition;
    }
}
