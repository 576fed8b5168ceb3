using Task = Protocol.Rooms.Classic.Task;

namespace Protocol.Rooms;

/// <summary>Everything that the client knows about the current room. That is either a classic room or an actor-component room, never both.</summary>
public class GameData
{
    /// <summary>The instance of this process. The client sets it when it starts.</summary>
    public static GameData Current { get; set; } = new();

    public Game? Game { get; set; }
    public virtual Profile MyProfile { get; set; } = new();
    public virtual List<string> MyOwnedItems { get; set; } = [];
    public State? State { get; set; }

    /// <summary>Id of the classic room whose match was loaded last; empty again once the player has left the room.</summary>
    public string CurrentPlayedGameId { get; set; } = "";

    GeneralSettings? Settings => State?.Cache?.GameActor.FindOne<GeneralSettings>(Types.GENERAL_SETTINGS);

    public static GameData New() => new();

    public void reset()
    {
        Game = null;
        State = null;
    }

    /// <summary>Merges changes that a classic room has sent. If the game is new, the old room is forgotten first.</summary>
    public void DiffUpdateGame(bool newGame, KeyValues sfsObj, bool addPlayers)
    {
        if (newGame)
        {
            Game = new Game();
            State = null;
        }
        Game?.WithSFS(sfsObj, MyProfile.OstraEngineId, addPlayers);
    }

    /// <summary>Applies changes of an actor-component room, or its full state, which replaces the old room and raises no events.</summary>
    public void DiffUpdateState(bool newState, string myShortId, KeyValues sfsObj, AcsEventSystem acsEventsSystem)
    {
        if (newState)
        {
            State = new State();
            Game = null;
        }
        if (State is null) return;
        AcsEventSystem? events = newState ? null : acsEventsSystem;
        StateHelper.UpdateStateWithDiff(State, StateHelper.DiffStateFromSFS(sfsObj), events);
        if (newState) State.ReComputeCache(myShortId);
    }

    /// <summary>Applies a position message of an actor-component room.</summary>
    public void InlineDiffUpdateState(KeyValues data)
    {
        if (State is not null && data.GetBytes(StateHelper.MovementsKey) is { } bytes) StateHelper.UpdateStateWithInline(State, bytes);
    }

    public GameMode Mode => (Game is not null ? Game.GameSettings?.Mode : Settings?.Mode) ?? GameMode.NONE;
    public GameMap Map => (Game is not null ? Game.GameSettings?.Map : Settings?.Map) ?? GameMap.NONE;

    /// <summary>Id of the component with the status of a team match; empty in all other modes.</summary>
    public string GameStatusId => Mode is GameMode.PUMBLE_WAR or GameMode.QUORREL ? Ids.TDM_STATUS : "";

    public VoiceChannelType DefaultVoiceChannel =>
        Game?.GameSettings?.DefaultVoiceChannel ?? Settings?.defaultVoiceChannel ?? VoiceChannelType.ALL;

    /// <summary>The <see cref="VoiceChat"/> setting as a number.</summary>
    public int CurrentVoiceChatSettingType
    {
        get
        {
            if (Game?.GameSettings is { } classic) return (int)classic.VoiceChat;
            return Settings?.voiceChat ?? (int)VoiceChat.MEETINGS;
        }
    }

    /// <summary>Number of rounds at the start of Coin Frenzy in which players see each other's choices; -1 outside a room. Not in use.</summary>
    public int TutorialRounds => Game?.GameSettings?.tutorialRounds ?? Settings?.tutorialRounds ?? -1;

    /// <summary>Seconds for which the choices are visible in Coin Frenzy, before division by the number of the round; -1 outside a room. Not in use.</summary>
    public float TutorialDelay => Game?.GameSettings?.tutorialDelay ?? (float)(Settings?.tutorialDelay ?? -1);
    public string EventId => Game is not null ? Game.EventId : Settings?.eventId ?? "";
    public bool IsGameEvent => EventId.Length > 0;

    public string MapName => Map switch
    {
        GameMap.SQUID_ISLAND => "ISLAND",
        GameMap.PRISON => "PRISON",
        _ => "MANSION",
    };

    public bool IsMurderMystery => IsClassic(GameMode.MURDER_MYSTERY);
    public bool IsHideAndSeek => IsClassic(GameMode.HIDE_N_SEEK);
    public bool IsJailBreak => IsClassic(GameMode.COPS_N_ROBBERS);
    public bool IsSquidRoyale => IsClassic(GameMode.SQUID_ROYALE);
    public bool IsSquidIsland => IsClassic(GameMode.SQUID_ISLAND);

    public Player? GetMyPlayer() =>
        Game?.PlayersInclGameEnd?.Find(p => p.IsMe) ?? Game?.LeftPlayers?.Find(p => p.IsMe);

    /// <summary>Whether this is the local player's id in the room.</summary>
    public bool IsMe(RoomId? id) => id is not null && id == MyId;

    /// <summary>The local player's id in the room; null if the room doesn't know the player.</summary>
    public RoomId? MyId
    {
        get
        {
            if (Game is null) return State?.Cache?.MyPlayerActor?.Id;
            return GetMyPlayer() is { } me ? new(me.Id) : null;
        }
    }

    public IPlayer? GetCurrentGamePlayer()
    {
        if (Game is not null) return GetMyPlayer();
        return State?.Cache?.MyPlayerActor is { } actor ? new GamePlayer(actor) : null;
    }

    public bool IsHost()
    {
        if (GetMyPlayer() is { } me && Game?.Host is { } host) return me.Id == host.Id;
        return HostId is { } hostId && IsMe(new(hostId));
    }

    public IPlayer? GetHost() => Game is not null ? Game.Host : GetAllGamePlayersInclGameEnd()?.Find(player => player.ShortId == HostId);

    string? HostId => State?.Cache?.GameActor.FindOne<Host>(Types.HOST)?.HostId;

    public List<IPlayer>? GetAllGamePlayersInclGameEnd()
    {
        if (Game is not null) return [.. Game.PlayersInclGameEnd ?? []];
        return State is null ? null : Wrap(State.FindAll(Types.PLAYER));
    }

    public List<IPlayer>? MatchPlayers()
    {
        if (Game is not null) return [.. Game.MatchPlayers()];
        return State is null ? null : Wrap(State.MatchPlayers());
    }

    public List<Player> GetAllPlayers() => WithLeftPlayers(Game!.Players, _ => true);
    public List<Player> GetAllPumbles() => WithLeftPlayers(Game!.Players, p => p.IsPumble);

    /// <summary>All guards of the island, including those who have left. In messages they have the role of devils.</summary>
    public List<Player> GetAllGuards() => WithLeftPlayers(Game!.Players, p => p.IsDevil);
    public List<Player> GetAllPlayersInclGameEnd() => WithLeftPlayers(Game!.PlayersInclGameEnd ?? [], _ => true);

    public Player? GetPlayerById(string id) => Game?.FindPlayer(id);

    public IPlayer? GetGamePlayerById(string id)
    {
        if (Game is not null) return Game.FindPlayer(id);
        Actor? actor = State.FindAll(Types.PLAYER).Find(a => a.FindOne<PlayerIds>(Types.PLAYER_IDS)?.SEId == id);
        return actor is null ? null : new GamePlayer(actor);
    }

    public Player? GetPlayerBySFSPlayerId(int playerId) => Game!.Players.Find(p => p.SfsPlayerId == playerId);
    public string? GetActiveSabotageId() => ActiveSabotage?.Id;
    public List<string>? GetActiveSabotageSubId() => ActiveSabotage?.SubTasks;
    public List<string> getActivePlayerNames() => [.. Game!.Players.Select(p => p.Avatar?.DisplayName ?? "")];

    /// <summary>Whether a classic room is in its lobby. Always false if the player rejoins.</summary>
    public bool IsGameInLobby(bool isRejoin) =>
        !isRejoin && Game?.GameStatus is GameStatus.LOBBY or GameStatus.STARTING_MATCH or GameStatus.REPLAY_LOBBY;

    // In the list of sabotages, "done" means that the sabotage is active.
    Task? ActiveSabotage => Game?.Sabotages?.Find(t => t.IsDone);

    static List<IPlayer> Wrap(List<Actor> actors) => [.. actors.Select(a => new GamePlayer(a))];

    bool IsClassic(GameMode mode) => Game?.GameSettings?.Mode == mode;

    /// <summary>Selects players from the list, and from those who started the match but have left.</summary>
    List<Player> WithLeftPlayers(List<Player> players, Func<Player, bool> wanted)
    {
        List<Player> all = [.. players.Where(wanted)];
        foreach (Player left in Game!.LeftPlayers ?? [])
        {
            bool played = Game.MatchStartUserIds?.Contains(left.SfsUserId) ?? false;
            if (played && wanted(left) && all.TrueForAll(p => p.SfsUserId != left.SfsUserId)) all.Add(left);
        }
        return all;
    }
}
