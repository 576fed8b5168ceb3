using System.Text.Json;
using System.Text.Json.Nodes;
using Client;
using Engine;
using Protocol.Rooms;
using Acs = Protocol.Rooms.Acs;

namespace Quorrels;

/// <summary>A match that stands still, for the screens that read their room: one of <c>content/samples/rooms</c>.</summary>
sealed class SampleRoom
{
    const int kMilliseconds = 1000;

    public string Mode { get; set; } = GeneralSettings.QVTDMId;
    public string Map { get; set; } = GeneralSettings.MumbaiMapId;
    /// <summary>The name of a player; anybody else only watches.</summary>
    public string Me { get; set; } = "";
    public bool MyTeamIsBlue { get; set; } = true;
    /// <summary>What everybody began with; 0: they are not counted.</summary>
    public int Lives { get; set; }
    /// <summary>Seconds until I am back in the fight.</summary>
    public float Waits { get; set; }
    /// <summary>A squad; empty for a draw, absent while they fight.</summary>
    public string? Winner { get; set; }
    public List<Side> Squads { get; set; } = [];
    /// <summary>Those of a party; the last one is played.</summary>
    public List<string> Games { get; set; } = [];

    /// <summary>A room by its name, or one that is <c>like</c> it but for the other keys.</summary>
    internal static object Read(JsonElement json, string place)
    {
        var changes = json.ValueKind == JsonValueKind.Object ? JsonObject.Create(json)! : new JsonObject { ["like"] = json.GetString() };
        string name = (string?)changes["like"] ?? "";
        var room = JsonNode.Parse(File.ReadAllText(ContentFiles.Find(name, "samples") ?? throw new DriveException($"{place}: there is no room {name}")))!;
        foreach (var (key, value) in changes)
            if (key != "like") room[key] = value?.DeepClone();
        if (room["guests"] is not null) return SampleGuests.Read(room, place);
        return ((SampleRoom)DataReader.Read(JsonSerializer.SerializeToElement(room), typeof(SampleRoom), place)!).ToState();
    }

    static Actor Add(State state, string type, string id)
    {
        var actor = new Actor { Type = type, Id = new(id) };
        StateHelper.UpdateStateWithDiff(state, new DiffState { NewActors = [actor] }, null);
        return actor;
    }

    static void Give(Actor actor, string type, CompData data, string? id = null) =>
        actor.Comps[type] = new() { [id ?? actor.Id] = new Comp { Type = type, Id = id ?? actor.Id, Data = data } };

    State ToState()
    {
        var state = new State();
        var game = Add(state, Types.GAME, Ids.GAME);
        Give(game, Types.GENERAL_SETTINGS, new GeneralSettings { mode = Mode, map = Map });
        Give(game, Types.FEATURES_ENABLED, new FeaturesEnabled { IsLivesEnabled = Lives > 0 });
        Give(game, Types.PUMBLE_WAR, new PumbleWarComp { SquadIds = Squads.ConvertAll(side => side.Id) });
        Give(game, Types.SQUAD_COMP, new Squad { Players = [.. Squads.SelectMany(side => side.Players).Select(player => player.Name)] });
        Give(game, Types.ELIMINATED_PLAYERS,
            new EliminatedOrder { EliminatedPlayers = [.. Squads.Where(side => side.Players.TrueForAll(player => player.Lives < 1)).Select(side => side.Id)] });
        if (Games.Count > 0) Give(game, Types.DEVILS_PLAYGROUND, Party());
        if (Winner is not null) Give(game, Types.WINNER, new WinnerComp { WinnerSquadId = Winner, Winners = [Winner, .. Losers] });
        foreach (var side in Squads) AddSquad(state, side);
        if (state.FindOne(Types.PLAYER, Me) is not { } me) Give(Add(state, Types.SPECTATOR, Me), Types.AVATAR, new Acs.Avatar { Name = Me });
        else if (Waits > 0)
            Give(me, Types.TIMER, new Acs.Timer { TimeLeft = (int)(Waits * kMilliseconds), TimeFull = (int)(Waits * kMilliseconds) }, Ids.RESPAWN_TIMER);
        state.ReComputeCache(Me);
        return state;
    }

    /// <summary>The best of them first.</summary>
    IEnumerable<string> Losers => Squads.Where(side => side.Id != Winner).OrderByDescending(side => side.Players.Sum(player => player.Score))
        .Select(side => side.Id);

    DevilsPlayground Party() => new()
    {
        CurrentMiniGame = Games[^1],
        CurrentMiniGameIndex = Games.Count - 1,
        // once it is over they stand in their order
        SquadIds = string.IsNullOrEmpty(Winner) ? Squads.ConvertAll(side => side.Id) : [Winner, .. Losers],
        miniGameList = Games,
        ScoreMultipliers = [.. Games.Select(_ => 1)],
    };

    void AddSquad(State state, Side side)
    {
        var squad = Add(state, Types.SQUAD, side.Id);
        List<string> members = side.Players.ConvertAll(player => player.Name);
        Give(squad, Types.SQUAD_COMP, new Squad { Players = members, ColorName = side.Colour, AnimalName = side.Animal });
        Give(squad, Types.SCORE, new ScoreComp { Score = side.Players.Sum(player => player.Score) });
        Give(squad, Types.TEAM_DEATH_MATCH_DETAILS, new PumbleWarTDMDetails { isMyTeamBlue = MyTeamIsBlue });
        foreach (var player in side.Players)
        {
            var actor = Add(state, Types.PLAYER, player.Name);
            Give(actor, Types.PLAYER_IDS, new PlayerIds { SEId = player.Name, SquadId = side.Id });
            Give(actor, Types.AVATAR, new Acs.Avatar { Name = player.Name });
            Give(actor, Types.HERO, new Hero { heroAvatarId = player.Hero });
            Give(actor, Types.SCORE, new ScoreComp { Score = player.Score });
            foreach (string game in Games)
                actor.Comps[Types.SCORE][game] = new Comp { Type = Types.SCORE, Id = game, Data = new ScoreComp { Score = player.Score / Games.Count } };
            // nobody counts them at a party
            if (Games.Count == 0)
                Give(actor, Types.PLAYER_STATS, new PlayerStats { totalKill = player.Kills, totalAssist = player.Assists, totalDeath = player.Falls });
            Give(actor, Types.LIVE, new Lives { numberOfLives = player.Lives, maxLives = Lives });
            Give(actor, Types.PLAYER_ISMVP, new PlayerMVP { isMVP = player.Best });
            if (player.Lives < 1) Give(actor, Types.ELIMINATED, new EliminatedComp { Eliminated = true });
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
        /// <summary>With his level: IGS-3-5.</summary>
        public string Hero { get; set; } = "";
        public int Score { get; set; }
        public int Kills { get; set; }
        public int Assists { get; set; }
        public int Falls { get; set; }
        public int Lives { get; set; } = 1;
        public bool Best { get; set; }
    }
}
