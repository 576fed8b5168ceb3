using System.Text.Json;
using System.Text.Json.Nodes;
using Client;
using Engine;
using Protocol.Rooms;
using Acs = Protocol.Rooms.Acs;

namespace Quorrels;

/// <summary>Sample data for the state of a match, from <c>content/samples/rooms</c>, for screens that show it.</summary>
sealed class SampleRoom
{
    const int kMsPerSecond = 1000;

    public string Mode { get; set; } = GeneralSettings.QVTDMId;
    public string Map { get; set; } = GeneralSettings.MumbaiMapId;
    /// <summary>Name of the local player. Unless it is in one of the squads, the player is a spectator.</summary>
    public string Me { get; set; } = "";
    public bool MyTeamIsBlue { get; set; } = true;
    /// <summary>Number of lives at the beginning; 0 if lives aren't limited.</summary>
    public int Lives { get; set; }
    /// <summary>Seconds until the local player respawns.</summary>
    public float Waits { get; set; }
    /// <summary>Id of the squad that has won; empty for a draw, null while the match is running.</summary>
    public string? Winner { get; set; }
    public List<Side> Squads { get; set; } = [];
    /// <summary>Mini-games of a Pool Party. The last one is being played.</summary>
    public List<string> Games { get; set; } = [];

    /// <summary>Reads the state of a sample room.</summary>
    /// <param name="json">Name of the room, or an object whose <c>like</c> is that name and whose other keys replace those of the room.</param>
    /// <param name="place">Where the data stands, for error messages.</param>
    /// <returns>A <see cref="Game"/> for a classic room, otherwise a <see cref="State"/>.</returns>
    internal static object Read(JsonElement json, string place)
    {
        var changes = json.ValueKind == JsonValueKind.Object ? JsonObject.Create(json)! : new JsonObject { ["like"] = json.GetString() };
        string name = (string?)changes["like"] ?? "";
        string file = ContentFiles.Find(name, "samples") ?? throw new DriveException($"{place}: there is no room {name}");
        var room = JsonNode.Parse(File.ReadAllText(file))!;
        foreach (var (key, value) in changes)
            if (key != "like") room[key] = value?.DeepClone();
        if (room["guests"] is not null) return SampleClassicRoom.Read(room, place);
        return ((SampleRoom)DataReader.Read(JsonSerializer.SerializeToElement(room), typeof(SampleRoom), place)!).ToState();
    }

    static Actor Add(State state, string type, string id)
    {
        var actor = new Actor { Type = type, Id = new(id) };
        StateHelper.UpdateStateWithDiff(state, new DiffState { NewActors = [actor] }, events: null);
        return actor;
    }

    static void Set(Actor actor, string type, CompData data, string? id = null) =>
        actor.Comps[type] = new() { [id ?? actor.Id] = new Comp { Type = type, Id = id ?? actor.Id, Data = data } };

    State ToState()
    {
        var state = new State();
        var game = Add(state, Types.GAME, Ids.GAME);
        Set(game, Types.GENERAL_SETTINGS, new GeneralSettings { mode = Mode, map = Map });
        Set(game, Types.FEATURES_ENABLED, new FeaturesEnabled { IsLivesEnabled = Lives > 0 });
        Set(game, Types.PUMBLE_WAR, new PumbleWarComp { SquadIds = Squads.ConvertAll(side => side.Id) });
        // The list of all players of the match. Each squad also gets its own.
        Set(game, Types.SQUAD_COMP, new Squad { Players = [.. Squads.SelectMany(side => side.Players).Select(player => player.Name)] });
        // Despite its name, `EliminatedPlayers` contains the ids of squads.
        var eliminatedSquads = Squads.Where(side => side.Players.TrueForAll(player => player.Lives < 1));
        Set(game, Types.ELIMINATED_PLAYERS, new EliminatedOrder { EliminatedPlayers = [.. eliminatedSquads.Select(side => side.Id)] });
        if (Games.Count > 0) Set(game, Types.DEVILS_PLAYGROUND, Party());
        // Despite its name, `Winners` is the ranking of all squads. For a draw, the sample puts an empty id before them, which a real match doesn't do.
        if (Winner is not null) Set(game, Types.WINNER, new WinnerComp { WinnerSquadId = Winner, Winners = [Winner, .. Losers] });
        foreach (var side in Squads) AddSquad(state, side);
        var me = state.FindOne(Types.PLAYER, Me);
        if (me is null) Set(Add(state, Types.SPECTATOR, Me), Types.AVATAR, new Acs.Avatar { Name = Me });
        else if (Waits > 0)
        {
            int time = (int)(Waits * kMsPerSecond);
            Set(me, Types.TIMER, new Acs.Timer { TimeLeft = time, TimeFull = time }, Ids.RESPAWN_TIMER);
        }
        state.ReComputeCache(Me);
        return state;
    }

    /// <summary>Ids of the squads that have not won, the best one first.</summary>
    IEnumerable<string> Losers => Squads.Where(side => side.Id != Winner).OrderByDescending(side => side.Players.Sum(player => player.Score))
        .Select(side => side.Id);

    DevilsPlayground Party() => new()
    {
        CurrentMiniGame = Games[^1],
        CurrentMiniGameIndex = Games.Count - 1,
        // Once a squad has won, the squads are sorted by rank.
        SquadIds = string.IsNullOrEmpty(Winner) ? Squads.ConvertAll(side => side.Id) : [Winner, .. Losers],
        miniGameList = Games,
        ScoreMultipliers = [.. Games.Select(_ => 1)],
    };

    void AddSquad(State state, Side side)
    {
        var squad = Add(state, Types.SQUAD, side.Id);
        List<string> members = side.Players.ConvertAll(player => player.Name);
        Set(squad, Types.SQUAD_COMP, new Squad { Players = members, ColorName = side.Colour, AnimalName = side.Animal });
        Set(squad, Types.SCORE, new ScoreComp { Score = side.Players.Sum(player => player.Score) });
        Set(squad, Types.TEAM_DEATH_MATCH_DETAILS, new PumbleWarTDMDetails { isMyTeamBlue = MyTeamIsBlue });
        foreach (var player in side.Players)
        {
            var actor = Add(state, Types.PLAYER, player.Name);
            Set(actor, Types.PLAYER_IDS, new PlayerIds { SEId = player.Name, SquadId = side.Id });
            Set(actor, Types.AVATAR, new Acs.Avatar { Name = player.Name });
            Set(actor, Types.HERO, new Hero { heroAvatarId = player.Hero });
            Set(actor, Types.SCORE, new ScoreComp { Score = player.Score });
            // Besides the total, each mini-game has a score of its own. Set would replace the total.
            foreach (string game in Games)
                actor.Comps[Types.SCORE][game] = new Comp { Type = Types.SCORE, Id = game, Data = new ScoreComp { Score = player.Score / Games.Count } };
            // A Pool Party has no kills, assists and deaths.
            if (Games.Count == 0)
                Set(actor, Types.PLAYER_STATS, new PlayerStats { totalKill = player.Kills, totalAssist = player.Assists, totalDeath = player.Falls });
            Set(actor, Types.LIVE, new Lives { numberOfLives = player.Lives, maxLives = Lives });
            Set(actor, Types.PLAYER_ISMVP, new PlayerMVP { isMVP = player.Best });
            if (player.Lives < 1) Set(actor, Types.ELIMINATED, new EliminatedComp { Eliminated = true });
        }
    }

    public sealed class Side
    {
        public string Id { get; set; } = "";
        public string Animal { get; set; } = "";
        public string Colour { get; set; } = "";
        public List<Fighter> Players { get; set; } = [];
    }

    public sealed class Fighter
    {
        public string Name { get; set; } = "";
        /// <summary>Id of the hero with its level, such as IGS-3-5.</summary>
        public string Hero { get; set; } = "";
        public int Score { get; set; }
        public int Kills { get; set; }
        public int Assists { get; set; }
        public int Falls { get; set; }
        public int Lives { get; set; } = 1;
        public bool Best { get; set; }
    }
}
