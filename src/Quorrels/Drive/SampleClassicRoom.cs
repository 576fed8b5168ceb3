using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Task = Protocol.Rooms.Classic.Task;

namespace Quorrels;

/// <summary>Sample data for the state of a classic room, for screens that show it.</summary>
sealed class SampleClassicRoom
{
    const int kFirstShortId = 1000134;

    public GameMode Mode { get; set; } = GameMode.MURDER_MYSTERY;
    public GameMap Map { get; set; } = GameMap.MANSION;
    public GameStatus Status { get; set; } = GameStatus.IN_PROGRESS;
    /// <summary>Name of the local player. If no guest has this name, the player is a spectator.</summary>
    public string Me { get; set; } = "";
    /// <summary>Id of the event that is played; empty if there is none.</summary>
    public string Event { get; set; } = "";
    /// <summary>Name of the player who has called the meeting.</summary>
    public string Caller { get; set; } = "";
    public string Ejected { get; set; } = "";
    public PlayerRole Winner { get; set; }
    /// <summary>Names of the winners in a game without teams.</summary>
    public List<string> Winners { get; set; } = [];
    public GameHighlight Highlight { get; set; }
    /// <summary>Seconds until the next status of the room.</summary>
    public float Left { get; set; } = 20;
    /// <summary>On the island: number of crowns to play for.</summary>
    public int Crowns { get; set; }
    /// <summary>On the island: the squads that have won the crowns so far.</summary>
    public List<PlayerRole> Won { get; set; } = [];
    /// <summary>The game that is being played in the Playground or on the island.</summary>
    public SquidGameType Round { get; set; }
    /// <summary>Ids of the sabotages that devils can choose.</summary>
    public List<string> Sabotages { get; set; } = [];
    /// <summary>Settings of the room. Mode, map and number of players are overwritten.</summary>
    public GameSettings Rules { get; set; } = new() { IsPublic = true, PlayerSpeed = 1, PumbleVision = 1, DevilVision = 1.5f, EjectReveal = true };
    public List<Guest> Guests { get; set; } = [];

    /// <param name="place">Where the data stands, for error messages.</param>
    internal static Game Read(JsonNode room, string place) =>
        ((SampleClassicRoom)DataReader.Read(JsonSerializer.SerializeToElement(room), typeof(SampleClassicRoom), place)!).ToGame();

    Game ToGame()
    {
        Rules.Mode = Mode;
        Rules.Map = Map;
        Rules.MaxPlayers = 12;
        var game = new Game
        {
            GameStatus = Status,
            Sabotages = Sabotages.ConvertAll(id => new Task { Id = id }),
            EventId = Event,
            RefreshRate = 10,
            MeetingCalledBy = Caller,
            Ejected = Ejected.Length > 0 ? Ejected : null,
            Winner = Winner,
            Winners = Winners.Count > 0 ? Winners : null,
            CurrentSquidGame = Round,
            Highlight = Highlight,
            DevilsLeft = Guests.Count(guest => guest is { Role: PlayerRole.DEVIL, Dead: false }),
            MazeState = new() { MazeStatus = MazeStatus.AVAILABLE },
            GameSettings = Rules,
            PlayersInclGameEnd = Guests.ConvertAll(ToPlayer),
            MatchStartUserIds = [.. Enumerable.Range(1, Guests.Count)], // All guests, by the numbers that ToPlayer gives them.
            Timers = new() { [TimerType.STATUS_CHANGE_IN] = new() { TimerType = TimerType.STATUS_CHANGE_IN, TimeLeftInSec = Left, TimeLeftStartInSec = Left } },
        };
        var votes = Guests.Where(guest => guest.Vote.Length > 0).GroupBy(guest => guest.Vote, guest => guest.Name);
        game.VotingResults = [.. votes.Select(voters => new PlayerVotingResult { ToPlayerId = voters.Key, ByPlayers = [.. voters], Count = voters.Count() })];
        if (Crowns > 0) game.SquidIslandData = Island();
        if (game.FindPlayer(Me) is null) game.PlayersInclGameEnd.Add(ToSpectator(Me));
        return game;
    }

    SquidIslandData Island() => new()
    {
        MaxRounds = Crowns,
        VoteBy = PlayerRole.PUMBLE,
        PlayedGames = Won.ConvertAll(squad => new SquidIslandGameData { Game = Round, WonBy = squad }),
        GamesForVote = [.. Enum.GetValues<SquidGameType>().Where(IsVotedOn).Select(ToChoice)],
        PumbleTasks = [new Task { Id = "si.mg.stc", Enabled = true, IsDone = true }],
        GuardTasks = [new Task { Id = "si.mg.pdr", Enabled = true }],
    };

    static bool IsVotedOn(SquidGameType round) => round is >= SquidGameType.RED_LIGHT_GREEN_LIGHT and <= SquidGameType.GLASS_BRIDGE;

    SquidIslandGameData ToChoice(SquidGameType round) => new() { Game = round, Votes = round == Round ? [Me] : [] };

    static Player ToSpectator(string name) =>
        new() { Id = name, IsMe = true, IsSpectator = true, InGameStatus = PlayerInGameStatus.SPECTATING, Avatar = new() { DisplayName = name } };

    Player ToPlayer(Guest guest) => new()
    {
        Id = guest.Name,
        SfsUserId = Guests.IndexOf(guest) + 1,
        ShortId = $"P{kFirstShortId + Guests.IndexOf(guest)}",
        SfsPlayerId = Guests.IndexOf(guest) + 1,
        SpawnIndex = Guests.IndexOf(guest),
        Avatar = new() { DisplayName = guest.Name, Color = guest.Color, Hat = guest.Hat, Pet = guest.Pet },
        Hero = new() { heroAvatarId = guest.Hero },
        PlayerGame = new() { Stats = new() { [SFSPlayerGame.LVL_IN_STATS] = guest.Level - 1 } }, // The first level is stored as 0.
        PlayerRole = guest.Role,
        IsDead = guest.Dead || guest.OutIn > 0,
        BattleRoyaleData = new() { DeadInRound = guest.OutIn },
        IsMe = guest.Name == Me,
        InGameStatus = Status == GameStatus.GAME_END ? PlayerInGameStatus.IN_GAME_END : PlayerInGameStatus.IN_GAME,
        EmergencyMeetingsLeft = 1,
        Tasks = guest.Tasks.ConvertAll(id => new Task { Id = id, Enabled = true }),
    };

    public sealed class Guest
    {
        public string Name { get; set; } = "";
        /// <summary>Id of the hero with its level, such as IGS-3-5.</summary>
        public string Hero { get; set; } = "";
        public int Color { get; set; }
        /// <summary>Level of the player, not of the hero.</summary>
        public int Level { get; set; } = 1;
        public string Hat { get; set; } = "";
        public string Pet { get; set; } = "";
        public PlayerRole Role { get; set; } = PlayerRole.PUMBLE;
        public bool Dead { get; set; }
        /// <summary>Round of the Playground in which the player was eliminated; 0 if that has not happened.</summary>
        public int OutIn { get; set; }
        /// <summary>Name of the player against whom this one has voted; SKIP for nobody, empty if there was no vote.</summary>
        public string Vote { get; set; } = "";
        public List<string> Tasks { get; set; } = [];
    }
}
