/*
 * Maps the players of a match to spawn points that stand below named nodes of the scene.
 * SetPlayerSpawnList reads the squads from the room and fills the dictionaries for the current
 * mode, one per team or one for the battle royale. GetSpawnPos, IsInTeam1 and IsInTeam2 call it
 * themselves. The other lookups by player only read the dictionaries, so they give their default
 * values until one of those calls has succeeded.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Assigns a spawn point to each player of the match.</summary>
public sealed class CTFSpawnPositionScript : Component
{
    static readonly Vector2 sFallback = new(20, 20);

    [Field] Node? Ghost_Outter_Collision;

    readonly Dictionary<string, Vector2> dicPosTeam1 = [], dicPosTeam2 = [], dicPosBR = [];
    readonly Dictionary<string, SpawnLocationBR> SpawnNameBR = [];
    readonly Dictionary<string, SpawnLocationSquadBR> SpawnNameSquadBR = [];
    bool isInitPos;

    public static CTFSpawnPositionScript? Instance { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    Vector2 SpectatorSpawnPos => Node.Find("SpectatorSpawnPos")?.WorldPosition ?? Vector2.Zero;

    public void SetPlayerSpawnList()
    {
        if (isInitPos) return;
        var squads = GetSquadPlayerList(GetSquadIds());
        // The flag stays false here, so the next call tries again once the room has its squads.
        if (squads.Count == 0)
        {
            Log.Once("No Squad playes found");
            return;
        }
        // The order of SquadIds decides the sides: the first squad found becomes team 1, the
        // second team 2.
        if (Game.Mode == GameMode.QUORREL) MapTeams([.. squads.Values]);
        else if (Game.Mode == GameMode.BATTLE_ROYALE) MapRoyale(squads.Values.SelectMany(players => players));
        // From now on the mapping is fixed. A player who is added to a squad later gets no entry,
        // and the lookups return their defaults for them.
        isInitPos = true;
    }

    public List<string> GetSquadIds() => Room.Game().FindOne<PumbleWarComp>(Types.PUMBLE_WAR)?.SquadIds ?? [];

    public Dictionary<string, List<string>> GetSquadPlayerList(IEnumerable<string> squadIds)
    {
        var found = new Dictionary<string, List<string>>();
        foreach (string id in squadIds)
            if (Room.FindOne(Types.SQUAD, id).FindOne<Squad>(Types.SQUAD_COMP) is { } squad) found[id] = squad.Players;
        return found;
    }

    public Vector2 GetSpawnPos(Actor? player)
    {
        SetPlayerSpawnList();
        return Game.Mode switch
        {
            GameMode.QUORREL => GetSpawnPosForTeamMatch(player),
            GameMode.BATTLE_ROYALE => GetSpawnPosForBR(player),
            _ => sFallback,
        };
    }

    public Vector2 GetSpawnPosForTeamMatch(Actor? player)
    {
        if (player is null || player.IsSpectator()) return RandomSpectatorPlace();
        // A player in neither team gets sFallback, whereas GetSpawnPosForBR gives an unmapped
        // player a random spectator place.
        return dicPosTeam1.TryGetValue(player.Id, out var place) ? place : dicPosTeam2.GetValueOrDefault(player.Id, sFallback);
    }

    public Vector2 GetSpawnPosForBR(Actor? player)
    {
        if (player is null || player.IsSpectator()) return RandomSpectatorPlace();
        return dicPosBR.TryGetValue(player.Id, out var place) ? place : RandomSpectatorPlace();
    }

    public Vector2 GetSpectatorSpawnPos() => SpectatorSpawnPos;
    /// <summary>The place that the camera shows before the match. Despite the name, it belongs to no team.</summary>
    public Vector2 GetOppTeamBasePos() => SpectatorSpawnPos;

    public Vector2 GetMyTeamBasePos()
    {
        Actor? me = Room.MyPlayer();
        if (me.IsSpectator()) return SpectatorSpawnPos;
        // The side comes from the squad id and not from the dictionaries, so this works before the
        // players are mapped. It agrees with MapTeams only while the blue squad is the second one
        // in SquadIds.
        string mySpawnPoints = me.PlayerIds()?.SquadId == Ids.SQUADB ? "SpawnPosTeam2" : "SpawnPosTeam1";
        return Node.Find(mySpawnPoints)?.WorldPosition ?? Vector2.Zero;
    }

    public bool IsInTeam1(Actor player)
    {
        SetPlayerSpawnList();
        return Game.Mode == GameMode.QUORREL && !player.IsSpectator() && dicPosTeam1.ContainsKey(player.Id);
    }

    /// <summary>Whether the player is in the second team, which is the blue one. In a battle royale, only the local player counts as blue.</summary>
    public bool IsInTeam2(Actor player)
    {
        SetPlayerSpawnList();
        if (player.IsSpectator()) return false;
        return Game.Mode switch
        {
            GameMode.QUORREL => dicPosTeam2.ContainsKey(player.Id),
            GameMode.BATTLE_ROYALE => player.IsMe(),
            _ => false,
        };
    }

    /// <summary>
    /// MapRoyale fills only one of the two name dictionaries, depending on Game.IsSquadBRGameMode.
    /// The lookup has to suit the mode: in a squad battle royale, this one returns BusStop for each
    /// player.
    /// </summary>
    public SpawnLocationBR GetSpawnLocation(Actor player) => SpawnNameBR.GetValueOrDefault(player.Id, SpawnLocationBR.BusStop);
    public SpawnLocationSquadBR GetSquadBRSpawnLocation(Actor player) => SpawnNameSquadBR.GetValueOrDefault(player.Id, SpawnLocationSquadBR.IndiaGate);
    public string GetSpawnLocationName(Actor player) => ScriptLocalization.Get(GetSpawnLocation(player).ToString());
    public string GetSquadBRSpawnLocationName(Actor player) => ScriptLocalization.Get(GetSquadBRSpawnLocation(player).ToString());

    public void EnableGhostCollision()
    {
        if (Ghost_Outter_Collision.IsAlive()) Ghost_Outter_Collision.Active = true;
    }

    protected override void OnCreated()
    {
        Instance = this;
        Ghost_Outter_Collision ??= Node.Find(nameof(Ghost_Outter_Collision));
        // Stays off until EnableGhostCollision, which CharacterBuilder calls when the local player
        // is a spectator.
        if (Ghost_Outter_Collision.IsAlive()) Ghost_Outter_Collision.Active = false;
    }

    protected override void OnDestroyed()
    {
        // If a newer instance has already registered itself, it must stay registered.
        if (Instance == this) Instance = null;
    }

    void MapTeams(List<List<string>> squads)
    {
        if (squads.Count > 0) AssignSpots(squads[0], "SpawnPosTeam1", dicPosTeam1);
        if (squads.Count > 1) AssignSpots(squads[1], "SpawnPosTeam2", dicPosTeam2);
    }

    void AssignSpots(List<string> players, string side, Dictionary<string, Vector2> places)
    {
        places.Clear();
        // Zip stops at the shorter list: with three players and two spots, the third player gets
        // no entry.
        foreach (var (player, spot) in players.Zip(Spots(side))) places[player] = spot.WorldPosition;
    }

    void MapRoyale(IEnumerable<string> players)
    {
        var spots = Spots("SpawnPos_BR");
        // Without a spot, the remainder below would divide by zero. The players stay unmapped and
        // get random spectator places.
        if (spots.Length == 0)
        {
            Log.Write("Please add spawnPoints in SpawnPos_BR");
            return;
        }
        bool isSquadMode = Game.IsSquadBRGameMode();
        foreach (var (number, player) in players.Index())
        {
            // Spots are reused when there are more players than spots: with 4 spots, the player
            // with number 4 gets spot 0 again.
            var at = spots[number % spots.Length].WorldPosition;
            dicPosBR[player] = at;
            var inMap = Node.ToLocal(at);
            if (isSquadMode) SpawnNameSquadBR[player] = LandingPlaces.OfSquad(inMap);
            else SpawnNameBR[player] = LandingPlaces.OfPlayer(inMap);
        }
    }

    Node[] Spots(string name) => Node.Find(name)?.Below ?? [];

    /// <summary>A random place for a spectator: some way to the left of the map's origin, or near the origin itself.</summary>
    static Vector2 RandomSpectatorPlace()
    {
        const int kLeft = -1, kMiddle = 0;
        float distance = Util.GetRandomNumber(3f, 5f);
        // The upper limit is exclusive.
        int side = Util.GetRandomNumber(kLeft, kMiddle + 1);
        // The two sides are equally likely to be drawn. A distance of 4.2 gives an x of -4.2 on
        // the left, and 0 in the middle, where the distance has no effect.
        float x = side == kLeft ? -distance : 0;
        float y = Util.GetRandomNumber(-1.5f, 1.5f);
        return new(x, y);
    }
}
