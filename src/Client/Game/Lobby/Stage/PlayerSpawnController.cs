using Protocol.Rooms;
using QZ.Game;

namespace Client;

/// <summary>Keeps a figure in the lobby for each player in the room.</summary>
public sealed class PlayerSpawnController : BaseGameSessionEventListener
{
    const float kInitDelay = 0.75f;

    [Field] Template acsPlayerPrefab = null!;
    [Field] SpawnPointGenerator spawnPointGenerator = null!;

    IGameSessionManager? sessionManager;
    Vector2[] lobbySpawnPoints = [];
    string sPrevEvent = "";
    bool IsInitPos;

    public bool IsInitalized => sessionManager != null;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    static Dictionary<string, AcsLobbyPlayerController> Figures => Game.GameObjectData.PlayersDict;

    protected override void OnEnabled()
    {
        EventManager.AddEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
        EventManager.AddEventListener<ActorAddedEventArgs>(OnActorAdded);
        EventManager.AddEventListener<ActorRemovedEventArgs>(OnActorRemoved);
        EventManager.AddEventListener<ErrorDataArgs>(OnError);
        sPrevEvent = Room.GeneralSettings()?.eventId ?? "";
        spawnPointGenerator.SetCallBack(RefreshPos);
    }

    protected override void OnDisabled()
    {
        EventManager.RemoveEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
        EventManager.RemoveEventListener<ActorAddedEventArgs>(OnActorAdded);
        EventManager.RemoveEventListener<ActorRemovedEventArgs>(OnActorRemoved);
        EventManager.RemoveEventListener<ErrorDataArgs>(OnError);
    }

    protected override void OnFirstFrame() => Schedule(InitPlayers, kInitDelay);

    protected override void OnDestroyed() => CheckAndRemoveListeners();

    protected override void AddListeners() => sessionManager!.OnAnimationChanged += OnAnimationChanged;

    protected override void RemoveListeners()
    {
        if (sessionManager != null) sessionManager.OnAnimationChanged -= OnAnimationChanged;
    }

    public void Init(IGameSessionManager manager, Node? lobby)
    {
        if (!this.IsAlive()) return;
        sessionManager = manager;
        Reset();
        CheckAndAddListeners();
        if (lobby != null) SetSpawnPoints(lobby);
    }

    public void Reset() => sessionManager?.ClearGameObjectDataPlayers();

    public void SetSpawnPoints(Node? lobby)
    {
        spawnPointGenerator.SetSpawnPoints(lobby);
        lobbySpawnPoints = spawnPointGenerator.GetSpawnPoints();
        SetupPlayers(player => player.IsMe());
    }

    public void RefreshPos(bool isLoaded) => ReSpawnPlayer();

    public void OnPlayerJoined(string playerId)
    {
        SetupPlayers(player => player.Id.Text == playerId);
        if (Room.MyPlayer()?.Id.Text == playerId) sessionManager?.TakeMainPlayer();
    }

    public void OnPlayerLeft(string playerId)
    {
        SetupPlayers(spawnPredicate: _ => false);
        // A player who becomes a spectator also leaves as a player, and gets another figure.
        if (Room.MyPlayer()?.Id.Text == playerId) sessionManager?.TakeMainPlayer();
    }

    void InitPlayers()
    {
        if (sessionManager == null || Room == null) return;
        // A lobby without any figures is still loading, or the player is leaving it.
        if (Figures.Count > 0)
        {
            var withoutFigure = Room.PlayersWithMeSpectating().Where(player => !Figures.ContainsKey(player.Id)).ToList();
            foreach (var player in withoutFigure) OnPlayerJoined(player.Id);
        }
        ReSpawnPlayer();
    }

    /// <summary>Removes outdated figures and creates missing ones.</summary>
    /// <param name="spawnPredicate">Whether the new figure of a player drops in at the spawn point, instead of standing where the player is now.</param>
    public void SetupPlayers(Func<Actor, bool> spawnPredicate)
    {
        if (sessionManager == null) return;
        var players = Room.PlayersWithMeSpectating();
        // Removes players who left, and those who changed between watching and playing: they need another figure.
        var watches = players.ToDictionary(player => player.Id.Text, player => player.IsSpectator());
        foreach (var (id, figure) in Figures.ToList())
        {
            bool wasWatching = figure.Seat < 0;
            bool isUpToDate = watches.TryGetValue(id, out bool isWatching) && isWatching == wasWatching;
            if (isUpToDate) continue;
            if (figure.IsAlive()) figure.Vanish();
            Figures.Remove(id);
        }
        foreach (var player in players)
            if (!Figures.ContainsKey(player.Id)) SpawnPlayer(player, spawnPredicate(player));
        Game.SetLobbyStateOnChat();
    }

    void SpawnPlayer(Actor player, bool spawn)
    {
        var position = GetSpawnPosition(player, spawn);
        var figure = acsPlayerPrefab.Make(Node).Get<AcsLobbyPlayerController>()!;
        figure.Node.Name = player.Avatar()?.DisplayName ?? player.Id;
        figure.Node.WorldPosition = position;
        figure.PlayerId = player.Id;
        figure.targetPos = position;
        figure.mainPlayer = player.IsMe();
        figure.positionUnknown = player.Position() is null;
        figure.pSubState = SubState.Lobby;
        int seat = player.PositionIndex()?.Index ?? 0;
        figure.Seat = player.IsSpectator() ? -1 : seat;
        figure.RedrawConnectionStatus();
        if (spawn || player.IsBot()) figure.SpawnAt(position, withAnimation: true);
        sessionManager!.AddPlayerToGameObjectData(player.Id, figure);
    }

    /// <summary>
    /// Position for a new figure: the spawn point, or where the player is now if <paramref name="spawn"/> is false. Bots, and players who haven't sent a
    /// position yet, always get their spawn point. Spectators have none, and stand at (0, 0).
    /// </summary>
    public Vector2 GetSpawnPosition(Actor player, bool spawn)
    {
        if (player.IsSpectator()) return default;
        int index = player.PositionIndex()?.Index ?? 0;
        bool wasHere = !spawn && !player.IsBot();
        // A player who hasn't sent a position yet is at (0, 0).
        if (wasHere && player.Position() is { } at && (at.x, at.y) != (0, 0)) return new Vector2(at.x, at.y) / AcsLobbyPlayerController.kPositionScale;
        return lobbySpawnPoints.Length == 0 ? default : lobbySpawnPoints[index % lobbySpawnPoints.Length];
    }

    /// <summary>The spawn point with this index. If there are fewer, a random one other than the last.</summary>
    public Vector2 GetSpawnPositionByIndex(int index)
    {
        if (lobbySpawnPoints.Length == 0) return default;
        if (index < lobbySpawnPoints.Length) return lobbySpawnPoints[index];
        int any = App.Random.Next(0, Math.Max(1, lobbySpawnPoints.Length - 1));
        return lobbySpawnPoints[any];
    }

    /// <summary>Puts all players back to their spawn points. After the first call, does so only if the room's event has changed.</summary>
    public void ReSpawnPlayer()
    {
        string eventId = Room.GeneralSettings()?.eventId ?? "";
        if (eventId == sPrevEvent && IsInitPos) return;
        IsInitPos = true;
        sPrevEvent = eventId;
        // The generator calls this method before SetSpawnPoints has stored the points of a new lobby.
        lobbySpawnPoints = spawnPointGenerator.GetSpawnPoints();
        foreach (var player in Room.Players())
        {
            if (Game.GetPlayerController(player.Id) is not { } figure) continue;
            var spawnPoint = GetSpawnPositionByIndex(player.PositionIndex()?.Index ?? 0);
            figure.Node.WorldPosition = spawnPoint;
            figure.targetPos = spawnPoint;
        }
    }

    void OnActorAdded(ActorAddedEventArgs e)
    {
        if (e.ActorAdded.Type == Types.PLAYER) OnPlayerJoined(e.ActorAdded.Id);
    }

    void OnActorRemoved(ActorRemovedEventArgs e)
    {
        if (e.ActorRemoved.Type == Types.PLAYER) OnPlayerLeft(e.ActorRemoved.Id);
    }

    void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        switch (e.CompUpdated.Type)
        {
            case Types.HERO:
                Game.GetPlayerController(e.actorId)?.UpdateHero();
                break;
            case Types.AVATAR:
                Game.GetPlayerController(e.actorId)?.DisplayName();
                break;
            case Types.GENERAL_SETTINGS:
                // Names show the colours of the teams, which another mode may not have.
                foreach (var figure in Figures.Values)
                    if (figure.IsAlive()) figure.DisplayName();
                break;
        }
    }

    /// <summary>Called when the host has chosen an event with too few seats for the players in the lobby. The server reports no other error this way.</summary>
    void OnError(ErrorDataArgs e) => QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get("LOBBY HAS TOO MANY PLAYERS FOR SELECTED MODE"));

    void OnAnimationChanged(AnimationData animation)
    {
        if (animation.Type == AnimationType.EMOTE) Game.GetPlayerController(animation.PlayerId)?.ShowEmote($"{animation.ReactionEmojiId}");
    }
}
