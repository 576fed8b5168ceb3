using Protocol;
using Protocol.Rooms;
using Server.Voice;
using Position = Protocol.Rooms.Classic.Position;

namespace Server.Rooms.Classic;

/// <summary>
/// A room for the classic modes. Its state is one record, into which clients merge each update. The room passes on what players do, write and wear.
/// The lobby and the rules of the mode are classes of their own.
/// </summary>
public sealed class ClassicRoom : Room
{
    readonly List<ClassicSeat> mSeats = [];

    /// <summary>Players who have left during the running match.</summary>
    readonly List<ClassicSeat> mLeft = [];
    internal readonly ClassicTalk mTalk;
    readonly ClassicLobby mLobby;
    readonly VoteKick mVoteKick;
    readonly ClassicMoves mMoves;
    readonly ClassicClock mClock;
    readonly ClassicSeating mSeating;

    public ClassicRoom(RoomWorld world, RoomLoop loop, RoomPlan plan, string code, int number, bool isPublic) : base(world, loop, plan, code, number)
    {
        IsPublic = isPublic;
        Settings = ClassicSettings.For(world, plan, isPublic);
        RefreshRate = Numbers<ClassicRules>().Hz;
        mTalk = new ClassicTalk(this);
        mLobby = new ClassicLobby(this);
        mVoteKick = new VoteKick(this);
        mMoves = new ClassicMoves(this);
        mClock = new ClassicClock(this);
        mSeating = new ClassicSeating(this, mLeft);
    }

    public GameSettings Settings { get; private set; }
    public string GameId { get; set; } = Guid.NewGuid().ToString("N");
    public string MatchId { get; set; } = Guid.NewGuid().ToString("N");

    /// <summary>Position updates per second.</summary>
    public int RefreshRate { get; private set; }
    public GameStatus Status { get; private set; } = GameStatus.LOBBY;
    public GameStatus? NextStatus { get; private set; }
    public ClassicTimers Timers { get; } = new();
    public ClassicMatch? Match { get; set; }
    public IReadOnlyList<ClassicSeat> Seats => mSeats;
    public IEnumerable<ClassicSeat> Players => mSeats.Where(s => !s.IsSpectator);
    public ClassicSeat? Host => mSeats.Find(s => s.IsHost);
    public override Visitor? HostVisitor => Host?.Visitor;
    public override bool IsLocked { get => Settings.LockRoom; set => Settings.LockRoom = value; }

    /// <summary>User numbers of the players with whom the match began.</summary>
    public IReadOnlyList<int> Starters { get; private set; } = [];

    public override bool IsOver => !mSeats.Exists(s => !s.IsBot);
    public override bool IsPlaying => Match is not null;
    public override bool HasPlace => IsPublic && mLobby.TakesPlayers && !IsFull && !IsLocked;

    /// <summary>True if a player who joins now can play, which is possible until the match begins.</summary>
    bool HasFreeSeat => (mLobby.TakesPlayers || Status == GameStatus.STARTING_MATCH) && !IsFull;

    bool IsFull => Players.Count() >= Settings.MaxPlayers;

    public override IEnumerable<string> PeopleIds => mSeats.Where(s => !s.IsBot).Select(s => s.Id);

    public override IEnumerable<(RoomPlayer Who, bool IsBot)> Seated => mSeats.Select(s => (s.Account, s.IsBot));

    public override bool HasSeatOf(RoomPlayer account) => mSeats.Exists(s => s.Id == account.Id);

    public override ErrorCode Refuses(RoomPlayer account, JoinAs joinAs)
    {
        if (HasSeatOf(account)) return ErrorCode.NONE;
        if (HasKicked(account)) return ErrorCode.KICKED_FROM_GAME;
        if (joinAs != JoinAs.SPECTATOR_ONLY && HasFreeSeat && IsOpenTo(account)) return ErrorCode.NONE;
        bool mayWatch = joinAs is JoinAs.SPECTATOR_ONLY or JoinAs.PLAYER_THEN_SPECTATOR;
        if (mayWatch) return SpectatorCount < World.Lobby.Spectators ? ErrorCode.NONE : ErrorCode.SPECTATORS_FULL;
        return mLobby.TakesPlayers ? ErrorCode.GAME_FULL : ErrorCode.GAME_ALREADY_STARTED;
    }

    int SpectatorCount => mSeats.Count(s => s.IsSpectator);

    public override void Enter(Visitor visitor, JoinAs joinAs)
    {
        RoomPlayer account = visitor.Account!;
        Admit(visitor);
        ClassicSeat? known = mSeats.Find(s => s.Id == account.Id);
        if (known is not null) Rejoin(known, visitor);
        ClassicSeat seat = known ?? AddNewcomer(visitor, account, joinAs);
        KeyValues about = new KeyValues(capacity: 2).PutUtf(ResponseKeys.GAME_ROOM, Name).PutBool(ResponseKeys.AS_CLAN, visitor.CameWithHost);
        // The client builds its record of the room only if RESET_GAME is set.
        visitor.Send(RoomHandleCommands.GAME_ENTERED, new KeyValues(capacity: 3)
            .PutObject(ResponseKeys.EVENT_DATA, about)
            .PutBool(ResponseKeys.RESET_GAME, true)
            .PutObject(ResponseKeys.GAME, Describe(seat)));
        // During a match, nobody new gets a player's seat, so a player has returned.
        if (seat.IsSpectator) Match?.Joined(seat);
        else Match?.CameBack(seat);
        mLobby.PeopleChanged();
    }

    /// <summary>Adds somebody who has no seat yet, as a player if possible and otherwise as a spectator, and tells the others.</summary>
    ClassicSeat AddNewcomer(Visitor visitor, RoomPlayer account, JoinAs joinAs)
    {
        bool mayPlay = joinAs != JoinAs.SPECTATOR_ONLY && IsOpenTo(account);
        bool plays = mayPlay && HasFreeSeat;
        ClassicSeat seat = Add(account, visitor, plays, cameTooLate: mayPlay && !plays);
        TellJoined(seat);
        if (plays)
        {
            ChooseHost();
            return seat;
        }
        KeyValues count = new KeyValues(capacity: 1).PutInt(Game.SPECTATOR_COUNT, SpectatorCount);
        Tell(RoomHandleCommands.SPECTATOR_COUNT_UPDATE, about: null, count, except: visitor);
        return seat;
    }

    public override VoicePlace? VoicePlaceOf(string playerId)
    {
        if (mSeats.Find(s => s.Id == playerId) is not { } seat) return null;
        return new VoicePlace(Code, IsPublic, (int)Settings.VoiceChat, Phase) { IsAlive = seat.IsAlive, IsSpectator = seat.IsSpectator };
    }

    /// <summary>Whether the room is in the lobby, or in which part of the match.</summary>
    SubState Phase => Status switch
    {
        GameStatus.LOBBY or GameStatus.STARTING_MATCH or GameStatus.REPLAY_LOBBY or GameStatus.READY_TO_GO => SubState.Lobby,
        GameStatus.MATCH_INIT => SubState.GameStart,
        GameStatus.MEETING_DISCUSSION or GameStatus.MEETING_VOTING or GameStatus.MEETING_VOTING_RESULTS or GameStatus.MEETING_EJECTION => SubState.Meeting,
        GameStatus.GAME_END => SubState.GameEnd,
        _ => SubState.InGame,
    };

    public ClassicSeat AddBot(RoomPlayer account)
    {
        ClassicSeat bot = Add(account, visitor: null, plays: true, isBot: true);
        TellJoined(bot);
        mLobby.PeopleChanged();
        return bot;
    }

    protected override bool Seat(RoomPlayer bot, string friendId)
    {
        if (IsOver || IsFull || !mLobby.TakesPlayers || HasSeatOf(bot)) return false;
        AddBot(bot);
        return true;
    }

    protected override void Say(RoomPlayer bot, string line) => mTalk.Say(mSeats.Find(s => s.Id == bot.Id)!, line);

    public override void Leave(Visitor visitor, bool byChoice)
    {
        ClassicSeat? seat = mSeats.Find(s => s.Visitor == visitor);
        Dismiss(visitor);
        if (seat is null) return;
        seat.Visitor = null;
        // From the countdown on, the seat is kept as during a match.
        bool keepsSeat = IsPlaying || NextStatus is not null;
        if (byChoice || seat.IsSpectator || !keepsSeat)
        {
            Remove(seat, byChoice ? LeaveGameReason.CLIENT_REQUESTED_LEAVE : LeaveGameReason.DISCONNECTION);
            return;
        }
        SetAway(seat, isAway: true);
        seat.Expires = Later.MoveOnAfter(World.Lobby.KeepSeat.Match, () => Remove(seat, LeaveGameReason.DISCONNECTION));
        Match?.CutOff(seat);
    }

    /// <summary>Evicts a player who turns out not to be admitted, and tells them why.</summary>
    public void SendHome(ClassicSeat seat, Admission why)
    {
        if (!mSeats.Contains(seat)) return;
        seat.Visitor?.TurnAway(why);
        // The line above has already told the player the real reason.
        Evict(seat, LeaveGameReason.CLIENT_REQUESTED_LEAVE);
    }

    public void Evict(ClassicSeat seat, LeaveGameReason reason)
    {
        if (reason == LeaveGameReason.EVICT_KICKED) KeepOut(seat.Account);
        if (seat.Visitor is { } visitor)
        {
            SendEviction(visitor, reason);
            seat.Visitor = null;
            Dismiss(visitor);
        }
        Remove(seat, reason);
    }

    public void Remove(ClassicSeat seat, LeaveGameReason reason)
    {
        if (!mSeats.Contains(seat)) return;
        // Clients look for the host as soon as they learn that somebody has left.
        if (seat.IsHost) ChooseHost(without: seat);
        mSeats.Remove(seat);
        seat.Expires?.Cancel();
        seat.Status = PlayerInGameStatus.LEFT;
        seat.LeftReason = reason;
        if (!seat.IsSpectator && IsPlaying) mLeft.Add(seat);
        // The player needs no more positions of the others.
        foreach (ClassicSeat other in mSeats) other.Unaware.Remove(seat);
        if (!seat.IsSpectator) Match?.Leave(seat);
        KeyValues gone = new KeyValues(capacity: 2).PutInt(Game.SPECTATOR_COUNT, SpectatorCount);
        // If the match has ended because the player left, the list may be empty again.
        if (mLeft.Contains(seat))
        {
            KeyValues left = seat.Describe(World.Heroes, place: null);
            Match?.DescribeLeft(seat, left);
            gone.PutObjects(Game.LEFT_PLAYERS, left);
        }
        Tell(RoomHandleCommands.PLAYER_LEFT, AboutPlayer(seat), gone);
        mVoteKick.Left(seat);
        mLobby.PeopleChanged();
    }

    public void TellJoined(ClassicSeat seat) =>
        Tell(RoomHandleCommands.PLAYER_JOINED, AboutPlayer(seat), PlayerChanges(seat.Describe(World.Heroes, seat.Position)), except: seat.Visitor);

    /// <summary>Stores a player's custom data and sends it to everybody.</summary>
    public void TellCustomData(ClassicSeat seat, PlayerCustomData data)
    {
        seat.CustomData = data.ToSFS();
        KeyValues changes = PlayerChanges(seat.BeginRecord().PutObject(Player.CUSTOM_DATA, seat.CustomData));
        Tell(RoomHandleCommands.PLAYER_CUSTOM_DATA_UPDATED, AboutPlayer(seat), changes);
    }

    /// <summary>
    /// Chooses the host anew. Called when players come or go, return from the results, or change between playing and watching. If only spectators are left,
    /// unlocks the room.
    /// </summary>
    /// <param name="without">A player who can't be host, because they are leaving or will only watch.</param>
    public void ChooseHost(ClassicSeat? without = null)
    {
        List<ClassicSeat> people = mSeats.FindAll(s => s is { IsBot: false, IsSpectator: false } && s != without);
        List<ClassicSeat> ready = people.FindAll(s => s.IsReady);
        List<ClassicSeat> candidates = ready.Count > 0 ? ready : people;
        ClassicSeat? before = Host;
        // Read before the election, which may make the stand-in the leader.
        bool stoodIn = before is not null && OnlyStandsIn(before.Account);
        ClassicSeat? host = ElectHost(candidates, before);
        if (host is not null)
        {
            bool hasBecomeLeader = stoodIn && !OnlyStandsIn(host.Account);
            if (host != before) ChangeHost(before, host);
            else if (hasBecomeLeader) TellHost(host, changed: [host]);
            return;
        }
        if (!Settings.LockRoom) return;
        // Spectators alone could never unlock the room.
        Settings.LockRoom = false;
        TellSettings();
    }

    void ChangeHost(ClassicSeat? from, ClassicSeat to)
    {
        from?.IsHost = false;
        to.IsHost = true;
        TellHost(to, changed: from is null ? [to] : [from, to]);
    }

    /// <summary>Tells everybody who is host, and whether the host only stands in for the leader.</summary>
    /// <param name="changed">Players whose records are sent, since they may have become host or are no longer host.</param>
    void TellHost(ClassicSeat host, ClassicSeat[] changed)
    {
        KeyValues[] players = [.. changed.Select(s => s.BeginRecord().PutBool(Player.IS_HOST, s.IsHost))];
        KeyValues game = PlayerChanges(players)
            .PutObject(Game.GAME_SETTINGS, Settings.ToSFS())
            .PutInt(Game.KICKS_AVAILABLE_COUNT, KicksOf(host))
            .PutBool(Game.STANDS_IN, OnlyStandsIn(host.Account));
        Tell(RoomHandleCommands.GAME_SETTINGS_UPDATED, about: null, game);
    }

    // Clients read these names from any message that contains them. SPECTATOR_COUNT_UPDATE is used because it also makes them redraw the lobby.
    protected override void TellWhoMayFollow(string[] names) =>
        Tell(RoomHandleCommands.SPECTATOR_COUNT_UPDATE, about: null, new KeyValues(capacity: 1).PutTexts(Game.GAMEEND_PLAYERS, names));

    protected override void GiveUpSeat(RoomPlayer account) => Remove(mSeats.Find(s => s.Id == account.Id)!, LeaveGameReason.CLIENT_REQUESTED_LEAVE);

    public override void Refresh(Visitor visitor)
    {
        if (mSeats.Find(s => s.Visitor == visitor) is not { } seat) return;
        var before = seat.Account;
        seat.Account = visitor.Account!;
        // The colour stays during a match, where others recognise the player by it.
        bool isRecolored = ClassicSeating.ChosenColor(before) != ClassicSeating.ChosenColor(seat.Account);
        if (Phase == SubState.Lobby && isRecolored) seat.Color = mSeating.FreeColor(seat.Account, seat);
        KeyValues looks = seat.BeginRecord()
            .PutObject(Player.AVATAR, seat.Looks().ToSFS())
            .PutObject(Player.HERO, World.Heroes.BuildLooks(seat.Account).ToComponent().ToSFS());
        Tell(RoomHandleCommands.PLAYER_AVATAR_UPDATED, AboutPlayer(seat), PlayerChanges(looks));
        // The record contains the decoration of the player's own room, where the others may be waiting.
        Tell(RoomHandleCommands.PLAYER_PLAYERGAME_UPDATED, AboutPlayer(seat).PutObject(Player.PLAYER_GAME, seat.Record().ToSFS()), game: null);
    }

    public override void Receive(Visitor visitor, string command, KeyValues data)
    {
        if (mSeats.Find(s => s.Visitor == visitor) is not { } sender) return;
        // Clients report their latency even while the player does nothing.
        if (command != RoomSendCommands.LATENCY_UPDATE) sender.LastSign = World.Now;
        // The client has opened the scene of the match, for example after a reconnect.
        if (command == RoomSendCommands.GAME_INIT) mVoteKick.Opened(sender);
        if (!sender.IsSpectator && Match?.Receive(sender, command, data) == true) return;
        switch (command)
        {
            case RoomSendCommands.UPDATE_POSITION: mMoves.Take(sender, data); break;
            case RoomSendCommands.LATENCY_UPDATE: sender.NoteLatency(World, data.GetInt(RequestKeys.LATENCY)); break;
            case RoomSendCommands.ACTIVE_STATUS:
                sender.AttentionThrottle.Take(() =>
                {
                    // By now the player may have reconnected.
                    if (sender.Visitor == visitor) ChangeAttention(sender, data.GetBool(RequestKeys.ACTIVE_STATUS));
                });
                break;
            case RoomSendCommands.REFRESH_FULL_STATE: TellWhole(sender); break;
            case RoomSendCommands.LIST_SPECTATORS:
                IEnumerable<KeyValues> spectators = mSeats.Where(s => s.IsSpectator).Select(s => s.Describe(World.Heroes, s.Position));
                visitor.Send(RoomHandleCommands.SPECTATOR_LIST, new KeyValues(capacity: 1).PutObjects("specs", spectators));
                break;
            case RoomSendCommands.VOTE_KICK: mVoteKick.Vote(sender, data.GetText(RequestKeys.PLAYER_ID) ?? ""); break;
            default:
                if (!mTalk.Receive(sender, command, data)) mLobby.Receive(sender, command, data);
                break;
        }
    }

    public override void Step()
    {
        base.Step();
        foreach (ClassicSeat seat in mSeats.ToList()) EvictIfIdleOrSlow(seat);
        Match?.Step();
        mVoteKick.Step();
        mMoves.Step();
        mClock.Step();
    }

    public void StartTimer(TimerType type, double seconds)
    {
        Timers.Start(type, seconds, World.Now);
        mClock.Tell(type);
    }

    /// <inheritdoc cref="ClassicClock.Tell(ClassicSeat)"/>
    public void TellTimers(ClassicSeat seat) => mClock.Tell(seat);

    /// <summary>Changes the status. The time until the next status runs on a timer that everybody sees.</summary>
    public void SetStatus(GameStatus status, GameStatus? next = null, double seconds = 0, KeyValues? more = null)
    {
        ApplyStatus(status, next, seconds);
        Tell(RoomHandleCommands.GAME_STATUS_UPDATED, TimeNow(), WithStatus(more ?? new KeyValues(capacity: 5)));
    }

    /// <summary>Changes the status, and tells each player only what they may know about it.</summary>
    public void SetStatus(GameStatus status, GameStatus? next, double seconds, Func<ClassicSeat, KeyValues> more)
    {
        ApplyStatus(status, next, seconds);
        TellEach(RoomHandleCommands.GAME_STATUS_UPDATED, reader => (TimeNow(), WithStatus(more(reader))));
    }

    /// <summary>
    /// Changes the status at the start of a match. Clients build a new record of the room, in which nothing is left of an earlier match.
    /// </summary>
    public void TellStart(GameStatus status, GameStatus? next = null, double seconds = 0)
    {
        Starters = [.. Players.Select(s => s.UserId)];
        // From now on the match moves the bots. In the lobby, each client lets them wander by itself.
        foreach (ClassicSeat seat in mSeats) seat.Wanders = false;
        ApplyStatus(status, next, seconds);
        foreach (ClassicSeat reader in mSeats)
            reader.Visitor?.Send(RoomHandleCommands.GAME_STATUS_UPDATED, Message(TimeNow(), Describe(reader)).PutBool(ResponseKeys.RESET_GAME, true));
    }

    void ApplyStatus(GameStatus status, GameStatus? next, double seconds)
    {
        // The match is decided, so the room codes of visiting parties no longer lead here.
        if (status == GameStatus.GAME_END) EndVisits();
        Status = status;
        NextStatus = next;
        if (seconds > 0) Timers.Start(TimerType.STATUS_CHANGE_IN, seconds, World.Now);
        else Timers.Stop(TimerType.STATUS_CHANGE_IN);
        mClock.CountFromNow();
    }

    /// <summary>The server's date and time. <see cref="RoomWorld.Now"/> doesn't follow changes of the date.</summary>
    KeyValues TimeNow() => new KeyValues(capacity: 1).PutLong(ResponseKeys.SERVER_TIME, World.Clock.Now.ToUnixTimeMilliseconds());

    KeyValues WithStatus(KeyValues game)
    {
        game.PutByte(Game.GAME_STATUS, (byte)Status).PutObjects(Game.TIMERS, Timers.Describe(World.Now));
        if (NextStatus is { } next) return game.PutByte(Game.NEXT_STATUS, (byte)next);
        // Clients keep what an update doesn't contain, so the former next status must be deleted.
        string[] deleted = [.. game.GetTexts(Game.DEL_KEYS) ?? [], Game.NEXT_STATUS];
        return game.PutTexts(Game.DEL_KEYS, deleted);
    }

    public void Change(RoomPlan plan, GameSettings settings)
    {
        Plan = plan;
        Settings = settings;
        IsPublic = settings.IsPublic;
        RefreshRate = Numbers<ClassicRules>().Hz;
    }

    public void TellSettings() =>
        Tell(RoomHandleCommands.GAME_SETTINGS_UPDATED, about: null, new KeyValues(capacity: 1).PutObject(Game.GAME_SETTINGS, Settings.ToSFS()));

    public void ForgetMatch()
    {
        mLeft.Clear();
        mTalk.Clear();
        Timers.Clear();
        Starters = [];
    }

    /// <summary>Writes a chat message for a bot.</summary>
    public void Say(ClassicSeat seat, string message) => mTalk.Say(seat, message);

    /// <summary>Ends the match and returns to the lobby.</summary>
    public void MatchOver()
    {
        mVoteKick.MatchOver();
        mLobby.MatchOver();
    }

    /// <summary>Sends a message to everybody, with details of the event and changes to the record of the room.</summary>
    public void Tell(string command, KeyValues? about, KeyValues? game, Visitor? except = null) => SendToAll(command, Message(about, game), except);

    public void Tell(ClassicSeat reader, string command, KeyValues? about, KeyValues? game) => reader.Visitor?.Send(command, Message(about, game));

    /// <summary>Sends a message to everybody, with the content that each player may know.</summary>
    public void TellEach(string command, Func<ClassicSeat, (KeyValues? About, KeyValues? Game)> message)
    {
        foreach (ClassicSeat reader in mSeats)
        {
            if (reader.Visitor is null) continue;
            var (about, game) = message(reader);
            Tell(reader, command, about, game);
        }
    }

    /// <summary>Sends everybody the whole state, as far as each player may know it.</summary>
    public void TellWhole() => mSeats.ForEach(TellWhole);

    void TellWhole(ClassicSeat reader) => reader.Visitor?.Send(RoomHandleCommands.GAME_FULLSTATE,
        new KeyValues(capacity: 2).PutBool(ResponseKeys.RESET_GAME, true).PutObject(ResponseKeys.GAME, Describe(reader)));

    static KeyValues Message(KeyValues? about, KeyValues? game)
    {
        var payload = new KeyValues(capacity: 2);
        if (about is not null) payload.PutObject(ResponseKeys.EVENT_DATA, about);
        if (game is not null) payload.PutObject(ResponseKeys.GAME, game);
        return payload;
    }

    /// <summary>Creates the data of an event about a player, with the player's id. Callers may add more.</summary>
    public static KeyValues AboutPlayer(ClassicSeat seat) => new KeyValues(capacity: 4).PutUtf(ResponseKeys.PLAYER_ID, seat.Id);

    /// <summary>Creates a record of changes to the room that contains these changes to players. Callers may add more.</summary>
    public static KeyValues PlayerChanges(params KeyValues[] players) => new KeyValues(capacity: 4).PutObjects(Game.PLAYERS, players);

    /// <summary>Turns a spectator into a player. Returns false if that isn't possible.</summary>
    public bool Promote(ClassicSeat seat)
    {
        if (!seat.IsSpectator || !mLobby.TakesPlayers || IsFull) return false;
        // At a public event, only members of the party can change from watching to playing. Others join from the event's page.
        if (IsPublic && Plan.EventId.Length > 0 && !Party.Has(seat.Account)) return false;
        seat.IsSpectator = false;
        // If there is no host, the player becomes host at once, so that the message below reports it.
        seat.IsHost = Host is null;
        seat.Status = PlayerInGameStatus.IN_GAME;
        seat.Spawn = mSeating.FreeSpawn();
        TellReseated(seat);
        ChooseHost();
        return true;
    }

    /// <summary>Turns a player into a spectator. Returns false if that isn't possible.</summary>
    public bool LetWatch(ClassicSeat seat)
    {
        if (seat.IsSpectator || IsPlaying || !mSeats.Contains(seat) || SpectatorCount >= World.Lobby.Spectators) return false;
        if (seat.IsHost) ChooseHost(without: seat);
        // If there is no other candidate, the player is still host.
        seat.IsHost = false;
        seat.IsSpectator = true;
        seat.Status = PlayerInGameStatus.SPECTATING;
        TellReseated(seat);
        return true;
    }

    void TellReseated(ClassicSeat seat)
    {
        KeyValues changes = PlayerChanges(seat.Describe(World.Heroes, seat.Position)).PutInt(Game.SPECTATOR_COUNT, SpectatorCount);
        Tell(RoomHandleCommands.PLAYER_JOINED, AboutPlayer(seat), changes);
        // The message above contains the new count. This one only reports that it has changed.
        Tell(RoomHandleCommands.SPECTATOR_COUNT_UPDATE, about: null, game: null);
        mLobby.PeopleChanged();
    }

    public int KicksOf(ClassicSeat host) => !IsPublic && !OnlyStandsIn(host.Account) ? host.KicksLeft : 0;

    KeyValues Describe(ClassicSeat reader)
    {
        // Other spectators are only counted, but the reader is always among the players.
        KeyValues[] players = [.. mSeats.Where(s => !s.IsSpectator || s == reader).Select(DescribePlayer)];
        KeyValues game = new KeyValues(capacity: 32)
            .PutUtf(Game.GAME_ID, GameId).PutUtf(Game.MATCH_ID, MatchId).PutUtf(Game.EVENT_ID, Plan.EventId).PutUtf(Game.CODE, Code)
            .PutInt(Game.REFRESH_RATE, RefreshRate).PutByte(Game.GAME_STATUS, (byte)Status).PutObject(Game.GAME_SETTINGS, Settings.ToSFS())
            .PutObjects(Game.PLAYERS, players).PutObjects(Game.LEFT_PLAYERS, mLeft.Select(DescribePlayer))
            .PutObjects(Game.CHATS, mTalk.LinesFor(reader)).PutInt(Game.KICKS_AVAILABLE_COUNT, KicksOf(reader))
            .PutObjects(Game.TIMERS, Timers.Describe(World.Now)).PutInt(Game.SPECTATOR_COUNT, SpectatorCount)
            .PutBytes(Game.VOICE_CHANNELS, [(byte)VoiceChannelType.ALL]).PutInts(Game.MATCH_START_USERS, [.. Starters]);
        if (NextStatus is { } next) game.PutByte(Game.NEXT_STATUS, (byte)next);
        if (!IsPublic && Host is { } host && OnlyStandsIn(host.Account)) game.PutBool(Game.STANDS_IN, true);
        if (Party.AtResults.Count > 0) game.PutTexts(Game.GAMEEND_PLAYERS, Party.AtResults.Select(friend => friend.Name));
        Match?.Describe(reader, game);
        return game;

        KeyValues DescribePlayer(ClassicSeat seat)
        {
            KeyValues player = seat.Describe(World.Heroes, VisiblePosition(seat));
            bool showsTimers = seat == reader || Match?.ShowsTimers(seat) == true;
            if (showsTimers && !seat.Timers.IsEmpty) player.PutObjects(Player.TIMERS, seat.Timers.Describe(World.Now));
            Match?.Describe(reader, seat, player);
            return player;
        }

        Position? VisiblePosition(ClassicSeat seat)
        {
            if (Match is null) return seat.Position;
            return Match.Shows(reader, seat) ? Match.PlaceFor(reader, seat) : null;
        }
    }

    ClassicSeat Add(RoomPlayer account, Visitor? visitor, bool plays, bool isBot = false, bool cameTooLate = false)
    {
        byte number = mSeating.FreeNumber();
        var seat = new ClassicSeat
        {
            Account = account,
            Visitor = visitor,
            // The number of the connection. Bots have none, and get a negative number that no connection has.
            UserId = visitor?.Number ?? -number,
            Number = number,
            Spawn = plays ? mSeating.FreeSpawn() : 0,
            Color = mSeating.FreeColor(account),
            IsBot = isBot,
            IsSpectator = !plays,
            CameTooLate = cameTooLate,
            IsHost = !isBot && plays && Host is null,
            Status = plays ? PlayerInGameStatus.IN_GAME : PlayerInGameStatus.SPECTATING,
            KicksLeft = World.Lobby.KickVotes.PrivateKicksByHost,
            LastSign = World.Now,
            Walker = new WalkLimit(World),
            AttentionThrottle = new Throttle(this, Throttle.PlayerInterval),
            CustomDataThrottle = new Throttle(this, Throttle.PlayerInterval),
        };
        mSeats.Add(seat);
        return seat;
    }

    void Rejoin(ClassicSeat seat, Visitor visitor)
    {
        CutOld(seat.Visitor, visitor);
        seat.Visitor = visitor;
        seat.Account = visitor.Account!;
        seat.Expires?.Cancel();
        seat.ResetEvictionTimes(World);
        SetAway(seat, isAway: false);
        if (!seat.IsSpectator) ChooseHost();
    }

    void ChangeAttention(ClassicSeat seat, bool isActive)
    {
        SetAway(seat, !isActive);
        if (!isActive && !seat.IsSpectator) Match?.CutOff(seat);
    }

    void SetAway(ClassicSeat seat, bool isAway)
    {
        if (seat.IsAway == isAway) return;
        seat.IsAway = isAway;
        if (isAway) seat.Halt();
        KeyValues changes = PlayerChanges(seat.BeginRecord().PutBool(Player.ABOUT_TO_BE_DISCONNECTED, isAway));
        Tell(RoomHandleCommands.PLAYER_CONNECTED_UPDATED, AboutPlayer(seat), changes);
    }

    void EvictIfIdleOrSlow(ClassicSeat seat)
    {
        bool mustAct = !seat.IsSpectator && Match?.MustAct(seat) == true;
        if (seat.ReasonToGo(World, mustAct) is { } reason) Evict(seat, reason);
    }
}
