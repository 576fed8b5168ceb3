using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Acs;
using Server.Voice;
using Timer = Protocol.Rooms.Acs.Timer;

namespace Server.Rooms;

/// <summary>
/// The room of the shooter and party modes. Its state consists of actors with components. The lobby and the rules of the mode are classes of their own.
/// </summary>
public sealed class ActorRoom : Room
{
    /// <summary>Number that spectators have in place of a seat.</summary>
    const int kNoSeat = -1;

    readonly List<Occupant> mOccupants = [];
    readonly List<(Timer Timer, DateTimeOffset End)> mTimers = [];
    readonly ActorMoves mMoves;
    readonly Seating mSeating;
    readonly GeneralSettings mSettings;
    readonly Lobby mLobby;
    readonly ActorMessages mMessages;
    int mNextBotNumber = 1;

    public ActorRoom(RoomWorld world, RoomLoop loop, RoomPlan plan, string code, int number) : base(world, loop, plan, code, number)
    {
        State = new RoomState(difference => SendToAll(AcsContract.DIFF, difference));
        Talk = new RoomTalk(this);
        Game = State.Add(Types.GAME, Ids.GAME);
        mSettings = RoomSettings.For(world, plan, code);
        mMoves = new ActorMoves(this);
        mSeating = new Seating(this);
        mLobby = new Lobby(this);
        mMessages = new ActorMessages(this, mLobby, mMoves);
    }

    public RoomState State { get; }
    public Actor Game { get; }
    internal RoomTalk Talk { get; }
    public GeneralSettings Settings => mSettings;
    public IReadOnlyList<Occupant> Occupants => mOccupants;
    public IEnumerable<Occupant> Players => mOccupants.Where(o => !o.IsSpectator);
    public IEnumerable<Occupant> People => mOccupants.Where(o => !o.IsBot);

    /// <summary>
    /// The clients for which the start of a match waits: the household that each connects from, and whether it has opened the match's scene. Minimised clients
    /// aren't among them, since nobody waits for those.
    /// </summary>
    public IEnumerable<(string Household, bool IsOpen)> Scenes =>
        People.Where(o => !o.IsSpectator && o.Visitor is not null && o.IsActive).Select(o => (o.Visitor!.Household, o.IsReady));

    public Match? Match { get; set; }
    public Occupant? Host => mOccupants.Find(o => o.Id.Text == Game.FindOne<Host>(Types.HOST)?.HostId);
    public override Visitor? HostVisitor => Host?.Visitor;
    public override bool IsLocked { get => mSettings.LockRoom; set => mSettings.LockRoom = value; }
    public override bool IsPlaying => Match is not null;
    public override bool IsOver => mOccupants.TrueForAll(static o => o.IsBot);
    public override bool HasPlace => IsPublic && mLobby.TakesPlayers && !IsLocked && HasSeatForPlayer;

    /// <summary>True while there is a seat for a player who joins with the room's code, if necessary that of a bot.</summary>
    bool HasSeatForPlayer => mLobby.TakesFriends && (PlayerCount < mSettings.maxPlayers || HasSpareBot);

    int PlayerCount => Players.Count();
    bool HasSpareBot => Players.Any(o => o.IsBot);

    /// <summary>Creates the room's first components. Called once, when it is known whether the room is public.</summary>
    public void Open()
    {
        mSettings.isPublic = IsPublic;
        State.Set(Game, Types.GENERAL_SETTINGS, mSettings);
        State.Set(Game, Types.HOST, new Host());
        State.Set(Game, Types.STATUS, new Status { CurrentStatus = Statuses.LOBBY, NextStatus = Statuses.NONE });
    }

    public void PeopleChanged() => mLobby.PeopleChanged();

    // Both overloads are called very often, so they allocate nothing.
    public Occupant? Find(string actorId)
    {
        foreach (Occupant occupant in mOccupants)
            if (occupant.Id.Text == actorId) return occupant;
        return null;
    }

    public Occupant? Find(Visitor visitor)
    {
        foreach (Occupant occupant in mOccupants)
            if (occupant.Visitor == visitor) return occupant;
        return null;
    }

    public Occupant? OfAccount(string playerId) => mOccupants.Find(o => o.Account.Id == playerId);

    /// <summary>The part of a player's result that is the same in all modes. The match adds how it ended for the player.</summary>
    public MatchOutcome OutcomeOf(Occupant player) => new()
    {
        RoomMatchId = mSettings.MatchId,
        PlayerId = player.Account.Id,
        Mode = (int)Plan.Mode,
        Map = (int)Plan.Map,
        EventId = Plan.EventId,
        Rules = Plan.Rules,
    };

    public override ErrorCode Refuses(RoomPlayer account, JoinAs joinAs)
    {
        if (OfAccount(account.Id) is not null) return ErrorCode.NONE;   // the player rejoins
        if (HasKicked(account)) return ErrorCode.KICKED_FROM_GAME;
        if (joinAs != JoinAs.SPECTATOR_ONLY && IsOpenTo(account) && HasSeatForPlayer) return ErrorCode.NONE;
        bool mayWatch = joinAs is JoinAs.SPECTATOR_ONLY or JoinAs.PLAYER_THEN_SPECTATOR;
        if (mayWatch) return mOccupants.Count(o => o.IsSpectator) < World.Lobby.Spectators ? ErrorCode.NONE : ErrorCode.SPECTATORS_FULL;
        return IsPlaying ? ErrorCode.GAME_ALREADY_STARTED : ErrorCode.GAME_FULL;
    }

    public override IEnumerable<string> PeopleIds => People.Select(o => o.Account.Id);

    public override IEnumerable<(RoomPlayer Who, bool IsBot)> Seated => mOccupants.Select(o => (o.Account, o.IsBot));

    public override bool HasSeatOf(RoomPlayer account) => OfAccount(account.Id) is not null;

    protected override void GiveUpSeat(RoomPlayer account) => Remove(OfAccount(account.Id)!);

    public override VoicePlace? VoicePlaceOf(string playerId)
    {
        if (OfAccount(playerId) is not { } occupant) return null;
        PlayerIds? names = occupant.Actor.FindOne<PlayerIds>(Types.PLAYER_IDS);
        return new VoicePlace(Code, IsPublic, mSettings.voiceChat, IsPlaying ? SubState.InGame : SubState.Lobby)
        {
            Kinds = mSettings.VoiceChannels.Select(kind => (VoiceChannelType)kind).DefaultIfEmpty(VoiceChannelType.ALL),
            TeamTag = names?.teamVoiceTag ?? "",
            SquadTag = names?.squadVoiceTag ?? "",
            IsAlive = new GamePlayer(occupant.Actor).IsAlive,
            IsSpectator = occupant.IsSpectator,
        };
    }

    public override void Refresh(Visitor visitor)
    {
        if (Find(visitor) is not { } occupant) return;
        occupant.Account = visitor.Account!;
        State.Set(occupant.Actor, Types.AVATAR, ActorParts.AvatarOf(occupant.Account));
        State.Set(occupant.Actor, Types.PLAYERGAME, ActorParts.RecordOf(occupant.Account));
        // During a match, only its own rules change a hero.
        if (!IsPlaying || occupant.IsSpectator) TakeHero(occupant);
        State.Flush();
    }

    protected override void TellWhoMayFollow(string[] names) => State.Set(Game, Types.MAY_FOLLOW, new MayFollow { names = [.. names] });

    /// <summary>Gives the player the hero of their account, at the level that it has reached.</summary>
    public void TakeHero(Occupant occupant)
    {
        occupant.Hero = World.Heroes.Build(occupant.Account);
        State.Set(occupant.Actor, Types.HERO, occupant.Hero.ToComponent());
    }

    public override void Enter(Visitor visitor, JoinAs joinAs)
    {
        RoomPlayer account = visitor.Account!;
        Admit(visitor);
        if (OfAccount(account.Id) is { } known)
        {
            Rejoin(known, visitor);
            return;
        }
        bool mayPlay = joinAs != JoinAs.SPECTATOR_ONLY && IsOpenTo(account);
        int? side = mSeating.ChooseSide(visitor.Follows);
        Occupant? botToReseat = null;
        int seat = kNoSeat;
        if (mayPlay && mLobby.TakesFriends)
        {
            // If the room is full, a bot leaves. If only this side is full, one of its bots gets another seat once the player is seated.
            botToReseat = mSeating.MakeRoom(side);
            bool hasFreeSeat = PlayerCount < mSettings.maxPlayers;
            // The side is chosen again, since the player may have followed the very bot that has made way.
            if (hasFreeSeat) seat = mSeating.FreeSeat(mSeating.ChooseSide(visitor.Follows));
        }
        bool cameTooLate = mayPlay && seat == kNoSeat;
        Add(account, World.Heroes.Build(account), seat, visitor, visitor.Follows, cameTooLate);
        if (botToReseat is not null) AddBot(botToReseat.Account, botToReseat.Hero);
        ChooseHost();
        // The newcomer gets the whole state, the others only the difference.
        State.Flush();
        SendWelcome(visitor);
        mLobby.PeopleChanged();
    }

    /// <summary>Side of the lobby on which the next bot gets a seat, unless it follows a player.</summary>
    public int NextSide => LobbyRules.SideOf(mSeating.FreeSeat(side: null));

    /// <param name="friendId">Id of the player whom the bot has followed here, to get a seat on the same side; empty if there is none.</param>
    public void AddBot(RoomPlayer account, HeroNumbers hero, string friendId = "")
    {
        int seat = mSeating.FreeSeat(mSeating.SideOf(friendId));
        Occupant bot = Add(account, hero, seat, visitor: null, friendId);
        State.Set(bot.Actor, Types.BOT, new BotComp { isBot = true });
        State.Set(bot.Actor, Types.BOT_DIFFICULTY, new BotDifficultyLevel { difficultyLevel = "" });
    }

    protected override bool Seat(RoomPlayer bot, string friendId)
    {
        if (!mLobby.TakesPlayers || !People.Any() || HasSeatOf(bot)) return false;
        if (PlayerCount >= mSettings.maxPlayers && mSeating.SpareBot(mSeating.SideOf(friendId)) is { } spare) Remove(spare);
        if (PlayerCount >= mSettings.maxPlayers) return false;
        // The bot's data contains the hero and its level, but not the upgrades on the way there.
        HeroNumbers known = World.Heroes.Build(bot);
        AddBot(bot, World.Heroes.Build(known.BaseId, known.Level, known.SkinId), friendId);
        mLobby.PeopleChanged();
        State.Flush();
        return true;
    }

    protected override void Say(RoomPlayer bot, string line) => Talk.Say(OfAccount(bot.Id)!, line);

    public override void Leave(Visitor visitor, bool byChoice)
    {
        Occupant? occupant = Find(visitor);
        Dismiss(visitor);
        if (occupant is null) return;
        occupant.Visitor = null;
        // In a public lobby the seat is free at once, so that no team begins the match with a player missing. A disconnected player soon finds another room.
        bool isPublicLobby = IsPublic && !IsPlaying;
        if (byChoice || occupant.IsSpectator || isPublicLobby)
        {
            Remove(occupant);
        }
        else
        {
            KeepSeat(occupant);
            // In a lobby, the figure flickers like that of a player who has minimised the game.
            if (!IsPlaying) SetActive(occupant, isActive: false);
        }
        State.Flush();
    }

    /// <summary>Evicts a player who turns out not to be admitted, and tells them why.</summary>
    public void SendHome(Occupant occupant, Admission why)
    {
        if (!mOccupants.Contains(occupant)) return;
        occupant.Visitor?.TurnAway(why);
        // The line above has already told the player the real reason.
        Evict(occupant, LeaveGameReason.CLIENT_REQUESTED_LEAVE);
    }

    /// <summary>
    /// Evicts a player, and tells their client why. A kicked player can't come back unless the kick is lifted, for example by an invitation. One who was only
    /// inactive in a match can come back for a while.
    /// </summary>
    public void Evict(Occupant occupant, LeaveGameReason reason)
    {
        if (reason == LeaveGameReason.EVICT_KICKED) KeepOut(occupant.Account);
        Disconnect(occupant, reason);
        if (reason == LeaveGameReason.EVICT_INACTIVE_FOR_LONG && IsPlaying) KeepSeat(occupant);
        else Remove(occupant);
        State.Flush();
    }

    /// <summary>Keeps the seat of a disconnected player for some time. The others see that the player is disconnected.</summary>
    void KeepSeat(Occupant occupant)
    {
        double seconds = IsPlaying ? World.Lobby.KeepSeat.Match : World.Lobby.KeepSeat.Lobby;
        occupant.SeatExpires = Later.MoveOnAfter(seconds, () => Remove(occupant));
        State.Set(occupant.Actor, Types.DISCONNECTED, new DisconnectedData { isDisconnected = true });
        Match?.CutOff(occupant);
    }

    /// <summary>Disconnects the player from the room and tells their client why. Their actor stays in the room.</summary>
    public void Disconnect(Occupant occupant, LeaveGameReason reason)
    {
        if (occupant.Visitor is not { } visitor) return;
        SendEviction(visitor, reason);
        occupant.Visitor = null;
        Dismiss(visitor);
    }

    /// <summary>Removes a player, spectator or bot for good. Players who leave a running match stay in the list of those who have left.</summary>
    public void Remove(Occupant occupant)
    {
        if (!mOccupants.Remove(occupant)) return;
        occupant.SeatExpires?.Cancel();
        bool played = Match is not null && !occupant.IsSpectator;
        if (played) Match!.Left(occupant);
        Actor actor = occupant.Actor;
        State.Remove(actor);
        if (played) KeepAsLeft(actor);
        ChooseHost();
        mLobby.PeopleChanged();
        State.Flush();
    }

    /// <summary>
    /// Called when a player leaves a running match by choice. Their client may still show the results, but no longer receives what happens in the room, such as
    /// the end of the match and the lobby after it.
    /// </summary>
    public void LeaveMidway(Occupant sender, Visitor visitor)
    {
        Remove(sender);
        LetGo(visitor);
        StayAtResults(sender.Account);
    }

    /// <summary>Turns a spectator into a player, if necessary in place of a bot. Returns false if that isn't possible.</summary>
    public bool Promote(Occupant occupant)
    {
        if (!occupant.IsSpectator || !HasSeatForPlayer) return false;
        int? side = mSeating.ChooseSide(occupant.Follows);
        Occupant? botToReseat = mSeating.MakeRoom(side);
        Reseat(occupant, mSeating.FreeSeat(side));
        if (botToReseat is not null) AddBot(botToReseat.Account, botToReseat.Hero);
        // The player's new actor still needs the components with which a host starts the match and changes the settings.
        if (Host == occupant) SetHost(occupant);
        else ChooseHost();
        TellReseated(occupant);
        return true;
    }

    /// <summary>Turns a player into a spectator. Returns false if that isn't possible.</summary>
    public bool LetWatch(Occupant occupant)
    {
        if (occupant.IsSpectator || IsPlaying || mOccupants.Count(o => o.IsSpectator) >= World.Lobby.Spectators) return false;
        Reseat(occupant, kNoSeat);
        TellReseated(occupant);
        return true;
    }

    void Reseat(Occupant occupant, int seat)
    {
        State.Remove(occupant.Actor);
        occupant.IsSpectator = seat == kNoSeat;
        occupant.Seat = seat;
        occupant.Actor = CreateActor(occupant);
    }

    /// <summary>Sends the player the whole state. A client doesn't notice in any other way that its own actor has changed.</summary>
    void TellReseated(Occupant occupant)
    {
        State.Flush();
        if (occupant.Visitor is { } visitor) SendFull(visitor);
        mLobby.PeopleChanged();
    }

    /// <summary>Chooses the host anew after somebody has come or gone. A public room has none, since it fills up and begins by itself.</summary>
    void ChooseHost()
    {
        if (IsPublic) return;
        Occupant? before = Host;
        // Read before the election, which may make the stand-in the leader.
        bool stoodIn = before is not null && OnlyStandsIn(before.Account);
        // The others wait for a while for a host who is disconnected.
        List<Occupant> people = [.. People.Where(o => o.Visitor is not null || o == before)];
        List<Occupant> players = people.FindAll(o => !o.IsSpectator);
        List<Occupant> candidates = players.Count > 0 ? players : people;
        if (ElectHost(candidates, before) is not { } host) return;
        bool hasBecomeLeader = stoodIn && !OnlyStandsIn(host.Account);
        if (host != before) SetHost(host);
        else if (hasBecomeLeader) TellHost(host);
    }

    void SetHost(Occupant occupant)
    {
        if (IsPublic) return;
        TellHost(occupant);
        State.Set(occupant.Actor, Types.STARTED, new Started());
        State.Set(occupant.Actor, Types.UPDATE_SETTINGS, new UpdateSettings());
        if (!occupant.IsSpectator || !mSettings.LockRoom) return;
        // In a locked room, a spectator could neither become a player nor begin the match.
        mSettings.LockRoom = false;
        State.Set(Game, Types.GENERAL_SETTINGS, mSettings);
    }

    /// <summary>Tells everybody who is host, and whether the host only stands in for the leader.</summary>
    void TellHost(Occupant host) => State.Set(Game, Types.HOST, new Host { HostId = host.Id, StandsIn = OnlyStandsIn(host.Account) });

    /// <summary>Changes what the room plays, and removes bots that no longer fit in.</summary>
    public void ChangePlan(RoomPlan plan)
    {
        Plan = plan;
        RoomSettings.Apply(World, plan, mSettings);
        State.Set(Game, Types.GENERAL_SETTINGS, mSettings);
        while (PlayerCount > mSettings.maxPlayers && mSeating.SpareBot() is { } spare) Remove(spare);
    }

    /// <inheritdoc cref="ActorMoves.PutAt"/>
    public void PutAt(Occupant occupant, Vector2 there) => mMoves.PutAt(occupant, there);

    /// <inheritdoc cref="ActorMoves.MoveTo"/>
    public void MoveTo(Occupant occupant, Position place) => mMoves.MoveTo(occupant, place);

    public void SendFull(Visitor visitor) => visitor.Send(AcsContract.FULLGAME, WholeState());

    public void SendFullToAll() => SendToAll(AcsContract.FULLGAME, WholeState());

    /// <summary>
    /// The whole state of the room. Clients count timers down themselves, so one that is sent later must contain the time that is left.
    /// </summary>
    KeyValues WholeState()
    {
        foreach (var (timer, end) in mTimers) timer.TimeLeft = Math.Max(0, (int)(end - World.Now).TotalMilliseconds);
        return State.Full();
    }

    public override void Receive(Visitor visitor, string command, KeyValues data)
    {
        if (Find(visitor) is not { } sender) return;
        mMessages.Take(sender, visitor, command, data);
        if (!State.HasNews) return;
        // If a player changes things faster than anybody can see, the next step sends the result.
        bool maySendAtOnce = sender.News.Takes(amount: 1, World.Now);
        if (maySendAtOnce) State.Flush();
    }

    public override void Step()
    {
        base.Step();
        mLobby.Step();
        Match?.Step();
        State.Flush();
        // Position messages refer to actors by numbers that clients know from the state, which is therefore sent first.
        mMoves.Step();
    }

    /// <summary>Whether a player's client plays this bot. All bots of a squad are played by its owner.</summary>
    public bool Owns(Occupant sender, Occupant other)
    {
        if (!other.IsBot) return false;
        string? owner = State.Find(Types.SQUAD, other.SquadId)?.FindOne<SquadOwner>(Types.SQUAD_COMP_OWNER)?.pid;
        return owner == sender.Id.Text;
    }

    void Rejoin(Occupant occupant, Visitor visitor)
    {
        CutOld(occupant.Visitor, visitor);
        occupant.Visitor = visitor;
        occupant.Account = visitor.Account!;
        occupant.SeatExpires?.Cancel();
        occupant.ResetEvictionTimes(World);
        if (!occupant.IsActive) SetActive(occupant, isActive: true);
        // This component shows the client that it returns to a running match.
        if (IsPlaying) State.Set(occupant.Actor, Types.DISCONNECTED, new DisconnectedData());
        else State.Drop(occupant.Actor, Types.DISCONNECTED);
        // The host may have left while there was nobody else to take over.
        ChooseHost();
        State.Flush();
        SendWelcome(visitor);
        Match?.CameBack(occupant);
        State.Flush();
    }

    /// <summary>Sends the state and then the message that the player has entered, which makes the client look at the state.</summary>
    void SendWelcome(Visitor visitor)
    {
        SendFull(visitor);
        visitor.Send(AcsContract.GAMEENTERED, new KeyValues(capacity: 1).PutUtf(ResponseKeys.GAME_ROOM, Name));
    }

    /// <param name="seat"><see cref="kNoSeat"/> for a spectator.</param>
    /// <param name="visitor">Null for a bot.</param>
    /// <param name="friendId">Id of the player whom the newcomer has followed here; empty if there is none.</param>
    Occupant Add(RoomPlayer account, HeroNumbers hero, int seat, Visitor? visitor, string friendId, bool cameTooLate = false)
    {
        // Bots have negative numbers.
        int userId = visitor?.Number ?? -mNextBotNumber;
        if (visitor is null) mNextBotNumber++;
        var occupant = new Occupant
        {
            Account = account,
            Actor = null!,
            Hero = hero,
            Visitor = visitor,
            SfsUserId = userId,
            IsBot = visitor is null,
            IsSpectator = seat == kNoSeat,
            CameTooLate = cameTooLate,
            Follows = friendId,
            Seat = seat,
            LastSign = World.Now,
            AttentionThrottle = new Throttle(this, Throttle.PlayerInterval),
        };
        occupant.Actor = CreateActor(occupant);
        mOccupants.Add(occupant);
        return occupant;
    }

    Actor CreateActor(Occupant occupant)
    {
        RoomPlayer account = occupant.Account;
        Actor actor = State.Add(occupant.IsSpectator ? Types.SPECTATOR : Types.PLAYER, account.ShortId, moves: !occupant.IsSpectator);
        ActorParts.Describe(State, actor, occupant);
        if (!occupant.IsBot && !occupant.IsSpectator)
        {
            State.Set(actor, Types.REPLAY, new Replay());
            State.Set(actor, Types.JOIN_FRIEND_REQUEST, new JoinFriendRequest());
        }
        if (occupant.IsSpectator) State.Set(actor, Types.SPECTATOR_TO_PLAYER_CHANGE, new SpectatorToPlayerRequest());
        return actor;
    }

    void KeepAsLeft(Actor actor)
    {
        Actor left = State.Add(Types.LEFT_PLAYER, actor.Id);
        foreach (var (type, comps) in actor.Comps)
            foreach (Comp comp in comps.Values)
                if (type is not (Types.TIMER or Types.DISCONNECTED)) State.Set(left, type, comp.Data!, comp.Id);
    }

    public void SetActive(Occupant occupant, bool isActive)
    {
        occupant.IsActive = isActive;
        State.Set(occupant.Actor, Types.IS_ACTIVE, new Active { IsActive = isActive });
    }

    /// <summary>Starts a countdown, which clients then continue by themselves.</summary>
    public void StartTimer(Actor actor, string id, double seconds)
    {
        int ms = (int)(seconds * 1000);
        // Clients take a timer at its full length as not started.
        var timer = new Timer { TimeLeft = Math.Max(ms - 1, 0), TimeFull = ms };
        mTimers.RemoveAll(running => running.End < World.Now);
        mTimers.Add((timer, World.Now + TimeSpan.FromSeconds(seconds)));
        State.Set(actor, Types.TIMER, timer, id);
    }
}
