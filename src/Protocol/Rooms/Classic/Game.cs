/*
 * Folds the server's messages into one lasting picture of a classic room. WithSFS is the way in:
 * it first passes the keys in the deletion list to Clear, then each key of the message to Merge,
 * which converts plain values and lists itself and leaves nested records to MergeRecord. A key
 * that is absent from a message leaves its property as it was, so state builds up over many
 * messages. Players are matched by number and updated in place, so references to them stay valid.
 * Lookups such as Players, Host and MatchPlayers are worked out from the player lists at each call
 * and store nothing.
 */
using Protocol.Rooms.Classic;
using Task = Protocol.Rooms.Classic.Task;
using Timer = Protocol.Rooms.Classic.Timer;

namespace Protocol.Rooms;

/// <summary>State of a classic room. Messages of the server update it key by key.</summary>
public sealed class Game
{
    public const string GAME_ID = "gid";
    public const string MATCH_ID = "mid";
    public const string SESSION_ID = "ssid";
    public const string EVENT_ID = "eid";
    public const string BUCKET_ID = "bid";
    public const string REFRESH_RATE = "rfr";
    public const string GAME = "game";
    public const string CODE = "code";
    public const string GAME_STATUS = "sts";
    public const string GAME_SETTINGS = "stts";
    public const string MATCH_START_USERS = "msu";
    public const string PLAYERS = "plys";
    /// <summary>
    /// Despite its name, this key carries texts and fills NamesAtResults. The descriptions in
    /// PlayersInclGameEnd come under PLAYERS.
    /// </summary>
    public const string GAMEEND_PLAYERS = "geplys";
    public const string MEETING_BY = "mtpid";
    public const string WINNER = "wnnr";
    public const string WINNERS = "wnnrs";
    public const string HIGHLIGHT = "hglt";
    public const string VOTING_RESULTS = "vrslt";
    public const string EJECTED = "ejct";
    public const string SABOTAGE_FIXES = "sfix";
    public const string SABOTAGES = "sabs";
    public const string COMPLETED_TASKS = "cmplt";
    public const string TOTAL_TASKS = "tltt";
    public const string CUSTOM_DATA = "cdata";
    public const string CHATS = "chts";
    public const string KICKS_AVAILABLE_COUNT = "kkac";
    public const string KICKS_STATE = "kksts";
    public const string STANDS_IN = "si";
    public const string NEXT_STATUS = "nsts";
    /// <summary>
    /// Lists the keys whose values the message withdraws. Clear handles only some of the keys above
    /// and ignores the others.
    /// </summary>
    public const string DEL_KEYS = "_del";
    public const string DEVILS_LEFT = "dlft";
    public const string TIMERS = "tms";
    public const string MAZE_STATE = "mstt";
    public const string SPECTATOR_COUNT = "scnt";
    public const string SQUID_GAMEFLOW = "sqgf";
    public const string SQUID_DATA = "sqdt";
    public const string SQUID_ISLAND_DATA = "sidt";
    public const string CURRENT_SQUIDGAME = "csqg";
    public const string CURRENT_SQUIDGAME_ROUND = "csqgr";
    public const string VOICE_CHANNELS = "vchls";
    public const string TEAMS = "teams";
    public const string LEFT_PLAYERS = "lplys";

    public string GameId { get; set; } = "";
    public string MatchId { get; set; } = "";
    public string SessionId { get; set; } = "";
    public string EventId { get; set; } = "";
    public string BucketId { get; set; } = "";
    public int RefreshRate { get; set; }
    public string Code { get; set; } = "";
    public GameStatus GameStatus { get; set; }
    /// <summary>
    /// Null until the first settings arrive. Later settings are read into the same object, so
    /// whoever holds it sees them change.
    /// </summary>
    public GameSettings? GameSettings { get; set; }
    /// <summary>
    /// User ids, which correspond to Player.SfsUserId and not to the player number by which
    /// UpdateDiffPlayers matches. Null means not sent yet or deleted, while an empty list means
    /// that the key came without ids.
    /// </summary>
    public List<int>? MatchStartUserIds { get; set; }

    /// <summary>All players of the room, whatever their status. <see cref="Players"/> has only those who play.</summary>
    public List<Player>? PlayersInclGameEnd { get; set; }
    public List<Team>? Teams { get; set; }
    /// <summary>
    /// Filled from its own key. Merging it takes no one out of PlayersInclGameEnd, so a player can
    /// be in both lists; the lookups then prefer the entry there.
    /// </summary>
    public List<Player>? LeftPlayers { get; set; }
    public PlayerRole? Winner { get; set; }
    public List<string>? Winners { get; set; }
    public GameHighlight Highlight { get; set; }
    public string? MeetingCalledBy { get; set; }
    public int DevilsLeft { get; set; }
    public List<PlayerVotingResult>? VotingResults { get; set; }
    public string? Ejected { get; set; }
    public GameStatus? NextStatus { get; set; }
    public List<Task>? SabotageFixes { get; set; }
    public List<Task>? Sabotages { get; set; }
    public int CompletedTaskCount { get; set; }
    public int TotalTaskCount { get; set; }
    /// <summary>
    /// Starts with all panels whole, so the bridge can be read before the server has described it.
    /// A deletion sets it to null, and the next record creates it again.
    /// </summary>
    public GameCustomData? CustomData { get; set; } = new();
    public List<PlayerChat>? Chats { get; set; }
    public int KicksAvailable { get; set; }
    public KickByVotesState? KickByVotesState { get; set; }

    /// <summary>True if the host only stands in for the party's leader. A stand-in can't kick players from the lobby or make the room public.</summary>
    public bool StandsIn { get; set; }

    /// <summary>Names of party members who are still at the results of the last match. They would miss a match that begins now.</summary>
    public List<string> NamesAtResults { get; set; } = [];
    /// <summary>
    /// Replaced as a whole by each message that has the key, so a timer missing from the newest set
    /// is gone.
    /// </summary>
    public Dictionary<TimerType, Timer>? Timers { get; set; }
    public MazeState? MazeState { get; set; }
    public int SpectatorCount { get; set; }
    public SquidGameType CurrentSquidGame { get; set; }
    public int CurrentSquidGameRound { get; set; }
    public List<SquidGameConfig>? SquidGameFlow { get; set; }
    public SquidGameData? SquidGameData { get; set; }
    public SquidIslandData? SquidIslandData { get; set; }

    /// <summary>Never set. The rounds of Playground Island are in <see cref="SquidIslandData"/>.</summary>
    public SquidIslandGameData? SquidIslandGameData { get; set; }
    public List<VoiceChannelType>? VoiceChannels { get; set; }

    /// <summary>
    /// A new list at each call, empty before any players have arrived. Adding to it or removing
    /// from it doesn't change the room, but the players in it are the room's own objects.
    /// </summary>
    public List<Player> Players => With(PlayerInGameStatus.IN_GAME);
    public List<Player> SpectatingPlayers => With(PlayerInGameStatus.SPECTATING);

    /// <summary>All who play or are spectators.</summary>
    public List<Player> PlayersWithMeSpectating => PlayersInclGameEnd?.FindAll(p =>
        p.InGameStatus is PlayerInGameStatus.IN_GAME or PlayerInGameStatus.SPECTATING) ?? [];

    /// <summary>
    /// Null if there are no players yet or none is marked as host. The first marked player counts.
    /// </summary>
    public Player? Host => PlayersInclGameEnd?.Find(p => p.IsHost);
    /// <summary>
    /// Looks only at the room's own event id, not at the one in GameSettings. The id can't be
    /// deleted through the deletion list, so only an empty text under its key ends the event here.
    /// </summary>
    public bool IsGameEvent => EventId.Length > 0;

    /// <summary>
    /// Searches those in the room first and then those who left, so that ids in older data, such as
    /// votes or chats, can still be resolved after a departure.
    /// </summary>
    public Player? FindPlayer(string? id) => PlayersInclGameEnd?.Find(p => p.Id == id) ?? LeftPlayers?.Find(p => p.Id == id);

    public Player? FindPlayerByUserId(int userId) =>
        PlayersInclGameEnd?.Find(p => p.SfsUserId == userId) ?? LeftPlayers?.Find(p => p.SfsUserId == userId);

    /// <summary>
    /// Keeps the order of the ids and includes players who have left since. Ids without a known
    /// player are dropped: if 4, 9 and 2 started and 9 is unknown, the result is 4 and 2. So the
    /// result can be shorter than MatchStartUserIds.
    /// </summary>
    public List<Player> MatchPlayers() => [.. (MatchStartUserIds ?? []).Select(FindPlayerByUserId).OfType<Player>()];

    /// <summary>
    /// Null if no timers were received or this one isn't among them, which callers must tell apart
    /// from 0, a timer that has run out.
    /// </summary>
    public float? TimeLeftForTimerType(TimerType timerType) => Timers?.GetValueOrDefault(timerType)?.TimeLeftInSec;
    public float? TimeLeftStartForTimerType(TimerType timerType) => Timers?.GetValueOrDefault(timerType)?.TimeLeftStartInSec;

    /// <summary>
    /// Changes this object and returns it for chaining. The id in myId only serves to mark the
    /// client's own player when that player is added.
    /// </summary>
    public Game WithSFS(KeyValues sfsObj, string myId, bool addPlayers)
    {
        // Deletions must come first. A message can then delete the chats and bring new ones: the
        // old list is dropped before Merge appends. In the reverse order, the new chats would be
        // lost.
        foreach (string deleted in sfsObj.GetTexts(DEL_KEYS) ?? []) Clear(deleted);
        // The deletion list is itself a key of the message and comes by here too, but it matches
        // no case below and changes nothing.
        for (int i = 0; i < sfsObj.Count; i++) Merge(sfsObj, sfsObj.KeyAt(i), myId, addPlayers);
        return this;
    }

    /// <summary>Updates the players in the list with the received data. Adds unknown players only if <paramref name="addPlayersIfNeeded"/> is true.</summary>
    public void UpdateDiffPlayers(KeyValues[] sfsPlayers, List<Player> players, bool addPlayersIfNeeded, string myId)
    {
        // In the order of the message. If it describes a player twice, the later description counts.
        var received = new OrderedDictionary<int, KeyValues>();
        // Assigning by number replaces an earlier description entirely; the two aren't combined.
        // The entry keeps its first position, which decides the order in which new players are
        // added.
        foreach (KeyValues description in sfsPlayers) received[description.GetByte(Player.SFS_PLAYER_ID)] = description;
        foreach (Player player in players)
        {
            // Taking the description out while applying it is what separates known from new
            // players. If the list holds 3 and 5 and the message describes 5 and 7, then 5 is
            // updated, 3 stays as it is, and only 7 remains for the loop below.
            if (received.Remove(player.SfsPlayerId, out KeyValues? changes)) player.WithSFS(changes);
        }
        // Without permission to add, descriptions of unknown players are dropped silently. They
        // aren't kept for a later message.
        if (!addPlayersIfNeeded) return;
        // Only players who aren't in the list yet are left.
        foreach (KeyValues added in received.Values)
        {
            var joined = new Player().WithSFS(added);
            // Set only on joining. Updates of known players don't compare ids again, so myId must
            // already be right when the client's own player first appears.
            joined.IsMe = joined.Id == myId;
            players.Add(joined);
        }
    }

    /// <summary>
    /// Teams are matched by their text id, and a description without one counts as having the empty
    /// id. Unlike for players, the caller has no say in whether unknown teams are added.
    /// </summary>
    public void UpdateDiffTeams(KeyValues[] sfsTeams, List<Team> teams) =>
        KeyedMerge.Into(teams, sfsTeams, keyOf: o => o.GetText(Team.ID) ?? "", idOf: team => team.Id, merge: (team, o) => team.WithSFS(o));

    List<Player> With(PlayerInGameStatus status) => PlayersInclGameEnd?.FindAll(p => p.InGameStatus == status) ?? [];

    /// <summary>
    /// Returns a property to the state of having no value. The player lists have no case here, so a
    /// message can't empty them; a player disappears from Players when the status in their
    /// description changes.
    /// </summary>
    void Clear(string key)
    {
        switch (key)
        {
            case VOTING_RESULTS: VotingResults = null; break;
            case TEAMS: Teams = null; break;
            case WINNERS: Winners = null; break;
            case MEETING_BY: MeetingCalledBy = null; break;
            case CHATS: Chats = null; break;
            case NEXT_STATUS: NextStatus = null; break;
            case MATCH_START_USERS: MatchStartUserIds = null; break;
            case EJECTED: Ejected = null; break;
            // This property can't be null, so NONE stands for no game. The round number is a
            // separate key and keeps its value.
            case CURRENT_SQUIDGAME: CurrentSquidGame = SquidGameType.NONE; break;
            case CUSTOM_DATA: CustomData = null; break;
            case WINNER: Winner = null; break;
        }
    }

    /// <summary>
    /// Applies one key. Single values and most lists replace what was there, whereas players,
    /// teams, sabotages and fixes are merged into the existing lists, and chats are appended.
    /// Numbers are cast to enums without a check, so a value unknown to this client is stored as it
    /// is.
    /// </summary>
    void Merge(KeyValues sfsObj, string key, string myId, bool addPlayers)
    {
        switch (key)
        {
            case GAME_ID: GameId = sfsObj.GetText(key) ?? ""; break;
            case MATCH_ID: MatchId = sfsObj.GetText(key) ?? ""; break;
            case SESSION_ID: SessionId = sfsObj.GetText(key) ?? ""; break;
            case EVENT_ID: EventId = sfsObj.GetText(key) ?? ""; break;
            case BUCKET_ID: BucketId = sfsObj.GetText(key) ?? ""; break;
            case CODE: Code = sfsObj.GetText(key) ?? ""; break;
            case MEETING_BY: MeetingCalledBy = sfsObj.GetText(key); break;
            case EJECTED: Ejected = sfsObj.GetText(key); break;
            case REFRESH_RATE: RefreshRate = sfsObj.GetInt(key); break;
            case DEVILS_LEFT: DevilsLeft = sfsObj.GetInt(key); break;
            case COMPLETED_TASKS: CompletedTaskCount = sfsObj.GetInt(key); break;
            case TOTAL_TASKS: TotalTaskCount = sfsObj.GetInt(key); break;
            case KICKS_AVAILABLE_COUNT: KicksAvailable = sfsObj.GetInt(key); break;
            case SPECTATOR_COUNT: SpectatorCount = sfsObj.GetInt(key); break;
            case STANDS_IN: StandsIn = sfsObj.GetBool(key); break;
            case CURRENT_SQUIDGAME_ROUND: CurrentSquidGameRound = sfsObj.GetInt(key); break;
            case GAME_STATUS: GameStatus = (GameStatus)sfsObj.GetByte(key); break;
            case NEXT_STATUS: NextStatus = (GameStatus)sfsObj.GetByte(key); break;
            case WINNER: Winner = (PlayerRole)sfsObj.GetByte(key); break;
            case HIGHLIGHT: Highlight = (GameHighlight)sfsObj.GetByte(key); break;
            case CURRENT_SQUIDGAME: CurrentSquidGame = (SquidGameType)sfsObj.GetByte(key); break;
            case MATCH_START_USERS: MatchStartUserIds = [.. sfsObj.GetInts(key) ?? []]; break;
            case WINNERS: Winners = [.. sfsObj.GetTexts(key) ?? []]; break;
            case GAMEEND_PLAYERS: NamesAtResults = [.. sfsObj.GetTexts(key) ?? []]; break;
            case VOICE_CHANNELS: VoiceChannels = [.. (sfsObj.GetBytes(key) ?? []).Select(b => (VoiceChannelType)b)]; break;
            // The list is created even if nobody may be added, so after this key it is empty
            // rather than null.
            case PLAYERS: UpdateDiffPlayers(sfsObj.GetObjects(key) ?? [], PlayersInclGameEnd ??= [], addPlayers, myId); break;
            case LEFT_PLAYERS: UpdateDiffPlayers(sfsObj.GetObjects(key) ?? [], LeftPlayers ??= [], addPlayers, myId); break;
            case TEAMS: UpdateDiffTeams(sfsObj.GetObjects(key) ?? [], Teams ??= []); break;
            case SABOTAGES: Task.Merge(Sabotages ??= [], sfsObj.GetObjects(key)); break;
            case SABOTAGE_FIXES: Task.Merge(SabotageFixes ??= [], sfsObj.GetObjects(key)); break;
            // Appends without looking for duplicates, so each message must bring only new chats.
            // The list shrinks only when its key is deleted.
            case CHATS: (Chats ??= []).AddRange(Records(sfsObj, key, o => new PlayerChat().WithSFS(o))); break;
            case VOTING_RESULTS: VotingResults = [.. Records(sfsObj, key, o => new PlayerVotingResult().WithSFS(o))]; break;
            case SQUID_GAMEFLOW: SquidGameFlow = [.. Records(sfsObj, key, o => new SquidGameConfig().WithSFS(o))]; break;
            case TIMERS: Timers = Timer.Map(sfsObj.GetObjects(key)); break;
            // What is left is either a nested record or an unknown key. MergeRecord ignores keys
            // without a case, so additions to the protocol don't disturb the client.
            default: MergeRecord(key, sfsObj.GetObject(key)); break;
        }
    }

    void MergeRecord(string key, KeyValues? record)
    {
        // A key without a record changes nothing. It doesn't clear the property; that takes an
        // entry in the deletion list.
        if (record is null) return;
        switch (key)
        {
            // The object is reused, but its WithSFS overwrites each setting that it reads. The
            // record must therefore be complete, because settings missing from it are reset
            // instead of kept.
            case GAME_SETTINGS: (GameSettings ??= new GameSettings()).WithSFS(record); break;
            case CUSTOM_DATA: (CustomData ??= new GameCustomData()).WithSFS(record); break;
            // This state, the maze and the squid game data start from a new object each time, so
            // nothing from the previous record survives. A reference to the old object doesn't see
            // the change.
            case KICKS_STATE: KickByVotesState = new KickByVotesState().WithSFS(record); break;
            case MAZE_STATE: MazeState = new MazeState().WithSFS(record); break;
            case SQUID_DATA: SquidGameData = new SquidGameData().WithSFS(record); break;
            case SQUID_ISLAND_DATA: (SquidIslandData ??= new SquidIslandData()).WithSFS(record); break;
        }
    }

    /// <summary>
    /// Reads lazily: the records are converted only when the caller spreads or appends the result,
    /// which each caller does once and at once. A missing array gives an empty sequence.
    /// </summary>
    static IEnumerable<T> Records<T>(KeyValues sfsObj, string key, Func<KeyValues, T> read) => (sfsObj.GetObjects(key) ?? []).Select(read);
}
