using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Acs;
using Server.Voice;
using Timer = Protocol.Rooms.Acs.Timer;

namespace Server.Rooms;

/// <summary>
/// A room of actors and components: a lobby that fills up, counts down and holds one match after the other.
/// What is special about a match is known to its <see cref="Match"/> alone.
/// </summary>
public sealed class ActorRoom : Room
{
    readonly List<Occupant> mOccupants = [];
    readonly List<(Timer Timer, DateTimeOffset End)> mTimers = [];
    readonly ActorMoves mMoves;
    readonly Seating mSeating;
    readonly GeneralSettings mSettings;
    readonly Lobby mLobby;
    readonly ActorOrders mOrders;
    int mNextUserId = 1;

    public ActorRoom(RoomWorld world, RoomLoop loop, RoomPlan plan, string code, int number) : base(world, loop, plan, code, number)
    {
        State = new RoomState(difference => SendToAll(AcsContract.DIFF, difference));
        Talk = new RoomTalk(this);
        Game = State.Add(Types.GAME, Ids.GAME);
        mSettings = RoomSettings.For(world, plan, code);
        mMoves = new ActorMoves(this);
        mSeating = new Seating(this);
        mLobby = new Lobby(this);
        mOrders = new ActorOrders(this, mLobby, mMoves);
    }

    public RoomState State { get; }
    public Actor Game { get; }
    internal RoomTalk Talk { get; }
    public GeneralSettings Settings => mSettings;
    public IReadOnlyList<Occupant> Occupants => mOccupants;
    public IEnumerable<Occupant> Players => mOccupants.Where(o => !o.IsSpectator);
    public IEnumerable<Occupant> People => mOccupants.Where(o => !o.IsBot);

    /// <summary>The household of each program that plays, and whether its scene is open. Nobody waits for one that is minimised.</summary>
    public IEnumerable<(string Household, bool IsOpen)> Scenes =>
        People.Where(o => !o.IsSpectator && o.Visitor is not null && o.IsActive).Select(o => (o.Visitor!.Place, o.IsReady));

    public Match? Match { get; set; }
    public Occupant? Host => mOccupants.Find(o => o.Id.Text == Game.FindOne<Host>(Types.HOST)?.HostId);
    public override Visitor? Leader => Host?.Visitor;
    public override bool IsLocked { get => mSettings.LockRoom; set => mSettings.LockRoom = value; }
    public override bool IsPlaying => Match is not null;
    public override bool IsOver => mOccupants.TrueForAll(static o => o.IsBot);
    public override bool HasPlace => IsPublic && mLobby.TakesPlayers && !IsLocked && TakesOneMore;

    /// <summary>Whoever comes now can play, if need be in place of a bot.</summary>
    bool TakesOneMore => mLobby.TakesFriends && (PlayerCount < mSettings.maxPlayers || HasSpareBot);

    int PlayerCount => Players.Count();
    bool HasSpareBot => mLobby.TakesFriends && Players.Any(o => o.IsBot);

    /// <summary>Called once, when it is known whether all may come.</summary>
    public void Open()
    {
        mSettings.isPublic = IsPublic;
        State.Set(Game, Types.GENERAL_SETTINGS, mSettings);
        State.Set(Game, Types.HOST, new Host());
        State.Set(Game, Types.STATUS, new Status { CurrentStatus = Statuses.LOBBY, NextStatus = Statuses.NONE });
    }

    public void PeopleChanged() => mLobby.PeopleChanged();

    // every message asks these two, so they leave no garbage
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

    /// <summary>What the accounts must know of any match; the match adds how it ended for him.</summary>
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
        if (OfAccount(account.Id) is not null) return ErrorCode.NONE;   // his seat is kept
        if (HasKicked(account)) return ErrorCode.KICKED_FROM_GAME;
        if (joinAs != JoinAs.SPECTATOR_ONLY && IsOpenTo(account) && TakesOneMore) return ErrorCode.NONE;
        bool mayWatch = joinAs is JoinAs.SPECTATOR_ONLY or JoinAs.PLAYER_THEN_SPECTATOR;
        if (mayWatch) return mOccupants.Count(o => o.IsSpectator) < World.Lobby.Spectators ? ErrorCode.NONE : ErrorCode.SPECTATORS_FULL;
        return IsPlaying ? ErrorCode.GAME_ALREADY_STARTED : ErrorCode.GAME_FULL;
    }

    public override IEnumerable<string> PeopleIds => People.Select(o => o.Account.Id);

    public override IEnumerable<(RoomPlayer Who, bool IsBot)> Seated => mOccupants.Select(o => (o.Account, o.IsBot));

    public override bool Keeps(RoomPlayer account) => OfAccount(account.Id) is not null;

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
        // In a match only its own rules change a hero.
        if (!IsPlaying || occupant.IsSpectator) TakeHero(occupant);
        State.Flush();
    }

    protected override void TellWhoMayFollow(string[] names) => State.Set(Game, Types.MAY_FOLLOW, new MayFollow { names = [.. names] });

    /// <summary>He plays the hero of his account, at the level which that has reached.</summary>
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
            Return(known, visitor);
            return;
        }
        bool mayPlay = joinAs != JoinAs.SPECTATOR_ONLY && IsOpenTo(account);
        bool plays = mayPlay && mLobby.TakesFriends;
        int? side = mSeating.SideFor(visitor.Follows);
        Occupant? moved = plays ? mSeating.MakeRoom(side) : null;
        plays &= PlayerCount < mSettings.maxPlayers;
        bool cameTooLate = mayPlay && !plays;
        Occupant occupant = Add(account, World.Heroes.Build(account), isBot: false, isSpectator: !plays, visitor, visitor.Follows, cameTooLate);
        if (moved is not null) AddBot(moved.Account, moved.Hero);
        ChooseHost();
        // The newcomer gets the whole room, the others only the difference.
        State.Flush();
        Greet(visitor);
        mLobby.PeopleChanged();
    }

    /// <summary>On which side somebody sits down who comes alone.</summary>
    public int NextSide => LobbyRules.SideOf(mSeating.FreeSeat(null));

    /// <param name="friendId">Whose side it takes.</param>
    public void AddBot(RoomPlayer account, HeroNumbers hero, string friendId = "")
    {
        Occupant bot = Add(account, hero, isBot: true, isSpectator: false, visitor: null, friendId);
        State.Set(bot.Actor, Types.BOT, new BotComp { isBot = true });
        State.Set(bot.Actor, Types.BOT_DIFFICULTY, new BotDifficultyLevel { difficultyLevel = "" });
    }

    protected override bool Seat(RoomPlayer person, string friendId)
    {
        if (!mLobby.TakesPlayers || !People.Any() || Keeps(person)) return false;
        if (PlayerCount >= mSettings.maxPlayers && mSeating.SpareBot(mSeating.SideOf(friendId)) is { } spare) Remove(spare);
        if (PlayerCount >= mSettings.maxPlayers) return false;
        // His record names his hero and level, but no steps of the way there.
        HeroNumbers known = World.Heroes.Build(person);
        AddBot(person, World.Heroes.Build(known.BaseId, known.Level, known.SkinId), friendId);
        mLobby.PeopleChanged();
        State.Flush();
        return true;
    }

    protected override void Say(RoomPlayer person, string line) => Talk.Say(OfAccount(person.Id)!, line);

    public override void Leave(Visitor visitor, bool byChoice)
    {
        Occupant? occupant = Find(visitor);
        Dismiss(visitor);
        if (occupant is null) return;
        occupant.Visitor = null;
        // Where strangers wait somebody else takes his place, and he finds another as soon: nobody's team begins one short.
        bool keepsSeat = IsPlaying || !IsPublic;
        if (byChoice || occupant.IsSpectator || !keepsSeat)
        {
            Remove(occupant);
        }
        else
        {
            KeepSeat(occupant);
            // In a lobby his figure flickers like that of somebody who looks elsewhere.
            if (!IsPlaying) SetActive(occupant, false);
        }
        State.Flush();
    }

    /// <summary>He may not play here after all.</summary>
    public void SendHome(Occupant occupant, Admission why)
    {
        if (!mOccupants.Contains(occupant)) return;
        occupant.Visitor?.TurnAway(why);
        Evict(occupant, LeaveGameReason.CLIENT_REQUESTED_LEAVE);
    }

    /// <summary>Puts a player out; his program hears why.</summary>
    public void Evict(Occupant occupant, LeaveGameReason reason)
    {
        if (reason == LeaveGameReason.EVICT_KICKED) KeepOut(occupant.Account);
        Disconnect(occupant, reason);
        if (reason == LeaveGameReason.EVICT_INACTIVE_FOR_LONG && IsPlaying) KeepSeat(occupant);
        else Remove(occupant);
        State.Flush();
    }

    /// <summary>He has some time to come back; until then the others see that he is cut off.</summary>
    void KeepSeat(Occupant occupant)
    {
        double seconds = IsPlaying ? World.Lobby.KeepSeat.Match : World.Lobby.KeepSeat.Lobby;
        occupant.SeatExpires = Later.MoveOnAfter(seconds, () => Remove(occupant));
        State.Set(occupant.Actor, Types.DISCONNECTED, new DisconnectedData { isDisconnected = true });
        Match?.CutOff(occupant);
    }

    /// <summary>His program hears why, and nothing more from here; his actor still stands in the room.</summary>
    public void Disconnect(Occupant occupant, LeaveGameReason reason)
    {
        if (occupant.Visitor is not { } visitor) return;
        SendEviction(visitor, reason);
        occupant.Visitor = null;
        Dismiss(visitor);
    }

    /// <summary>Takes somebody out for good; who leaves a running match stays listed as gone.</summary>
    public void Remove(Occupant occupant)
    {
        if (!mOccupants.Remove(occupant)) return;
        occupant.SeatExpires?.Cancel();
        if (Match is not null && !occupant.IsSpectator) Match.Left(occupant);
        Actor actor = occupant.Actor;
        bool played = Match is not null && !occupant.IsSpectator;
        State.Remove(actor);
        if (played) KeepAsLeft(actor);
        ChooseHost();
        mLobby.PeopleChanged();
        State.Flush();
    }

    /// <summary>He may read his rank for long: the end of the match and the lobby after it are not his any more.</summary>
    public void LeaveMidway(Occupant sender, Visitor visitor)
    {
        Remove(sender);
        LetGo(visitor);
        LetRead(sender.Account);
    }

    /// <summary>Turns a spectator into a player.</summary>
    public bool Promote(Occupant occupant)
    {
        if (!occupant.IsSpectator || !mLobby.TakesFriends || PlayerCount >= mSettings.maxPlayers && !HasSpareBot) return false;
        int? side = mSeating.SideFor(occupant.Follows);
        Occupant? moved = mSeating.MakeRoom(side);
        Reseat(occupant, mSeating.FreeSeat(side));
        if (moved is not null) AddBot(moved.Account, moved.Hero);
        if (Host == occupant) SetHost(occupant);
        else ChooseHost();
        TellReseated(occupant);
        return true;
    }

    /// <summary>Turns a player into a spectator.</summary>
    public bool LetWatch(Occupant occupant)
    {
        if (occupant.IsSpectator || IsPlaying || mOccupants.Count(o => o.IsSpectator) >= World.Lobby.Spectators) return false;
        Reseat(occupant, seat: -1);
        TellReseated(occupant);
        return true;
    }

    void Reseat(Occupant occupant, int seat)
    {
        State.Remove(occupant.Actor);
        occupant.IsSpectator = seat < 0;
        occupant.Seat = seat;
        occupant.Actor = CreateActor(occupant);
    }

    /// <summary>Only a whole state tells a program that its own actor has changed.</summary>
    void TellReseated(Occupant occupant)
    {
        State.Flush();
        if (occupant.Visitor is { } visitor) SendFull(visitor);
        mLobby.PeopleChanged();
    }

    /// <summary>Somebody has come or gone: maybe another one leads now. A public room has no host: it fills up and begins by itself.</summary>
    void ChooseHost()
    {
        if (IsPublic) return;
        Occupant? before = Host;
        bool stoodIn = before is not null && OnlyStandsIn(before.Account);
        // for a while the others wait for a host who is cut off
        List<Occupant> people = [.. People.Where(o => o.Visitor is not null || o == before)];
        List<Occupant> players = people.FindAll(o => !o.IsSpectator);
        if (ChooseLeader(players.Count > 0 ? players : people, before) is not { } host) return;
        if (host != before) SetHost(host);
        else if (stoodIn && !OnlyStandsIn(host.Account)) TellHost(host);
    }

    void SetHost(Occupant occupant)
    {
        if (IsPublic) return;
        TellHost(occupant);
        State.Set(occupant.Actor, Types.STARTED, new Started());
        State.Set(occupant.Actor, Types.UPDATE_SETTINGS, new UpdateSettings());
        if (!occupant.IsSpectator || !mSettings.LockRoom) return;
        // behind the lock he could neither take a place nor begin
        mSettings.LockRoom = false;
        State.Set(Game, Types.GENERAL_SETTINGS, mSettings);
    }

    void TellHost(Occupant host) => State.Set(Game, Types.HOST, new Host { HostId = host.Id, StandsIn = OnlyStandsIn(host.Account) });

    /// <summary>The room plays something else from now on.</summary>
    public void ChangePlan(RoomPlan plan)
    {
        Plan = plan;
        RoomSettings.Apply(World, plan, mSettings);
        State.Set(Game, Types.GENERAL_SETTINGS, mSettings);
        // Only people must fit into the new match; bots fill what they leave.
        while (PlayerCount > mSettings.maxPlayers && mSeating.SpareBot() is { } spare) Remove(spare);
    }

    /// <inheritdoc cref="ActorMoves.PutAt"/>
    public void PutAt(Occupant actor, Vector2 there) => mMoves.PutAt(actor, there);

    /// <inheritdoc cref="ActorMoves.MoveTo"/>
    public void MoveTo(Occupant actor, Position place) => mMoves.MoveTo(actor, place);

    public void SendFull(Visitor visitor) => visitor.Send(AcsContract.FULLGAME, WholeState());

    public void SendFullToAll() => SendToAll(AcsContract.FULLGAME, WholeState());

    /// <summary>Programs run timers down by themselves; who gets one later needs what is left of it by now.</summary>
    KeyValues WholeState()
    {
        foreach (var (timer, end) in mTimers) timer.TimeLeft = Math.Max(0, (int)(end - World.Now).TotalMilliseconds);
        return State.Full();
    }

    public override void Receive(Visitor visitor, string command, KeyValues data)
    {
        if (Find(visitor) is not { } sender) return;
        mOrders.Take(sender, visitor, command, data);
        // Who changes things faster than anybody can see them lets the next step tell what has become of them.
        if (State.HasNews && sender.News.Takes(1, World.Now)) State.Flush();
    }

    public override void Step()
    {
        base.Step();
        mLobby.Step();
        Match?.Step();
        State.Flush();
        mMoves.Step();
    }

    /// <summary>Bots, and characters of people who are cut off, are played by the owner of their squad.</summary>
    public bool Owns(Occupant sender, Occupant other) =>
        other.IsBot && State.Find(Types.SQUAD, other.SquadId)?.FindOne<SquadOwner>(Types.SQUAD_COMP_OWNER)?.pid == sender.Id.Text;

    void Return(Occupant occupant, Visitor visitor)
    {
        CutOld(occupant.Visitor, visitor);
        occupant.Visitor = visitor;
        occupant.Account = visitor.Account!;
        occupant.SeatExpires?.Cancel();
        occupant.JudgeAnew(World);
        if (!occupant.IsActive) SetActive(occupant, true);
        // By this component a program knows that it comes back into a running match.
        if (IsPlaying) State.Set(occupant.Actor, Types.DISCONNECTED, new DisconnectedData());
        else State.Drop(occupant.Actor, Types.DISCONNECTED);
        // The host may have left while nobody else was there to follow him.
        ChooseHost();
        State.Flush();
        Greet(visitor);
        Match?.CameBack(occupant);
        State.Flush();
    }

    /// <summary>The state goes first: whoever hears "entered" looks at the room at once.</summary>
    void Greet(Visitor visitor)
    {
        SendFull(visitor);
        visitor.Send(AcsContract.GAMEENTERED, new KeyValues(1).PutUtf(ResponseKeys.GAME_ROOM, Name));
    }

    Occupant Add(
        RoomPlayer account, HeroNumbers hero, bool isBot, bool isSpectator, Visitor? visitor, string friendId, bool cameTooLate = false)
    {
        var occupant = new Occupant
        {
            Account = account,
            Actor = null!,
            Hero = hero,
            Visitor = visitor,
            SfsUserId = visitor?.Number ?? -mNextUserId++,
            IsBot = isBot,
            IsSpectator = isSpectator,
            CameTooLate = cameTooLate,
            Follows = friendId,
            Seat = isSpectator ? -1 : mSeating.FreeSeat(isBot ? mSeating.SideOf(friendId) : mSeating.SideFor(friendId)),
            LastSign = World.Now,
            Attention = new LastWish(this, LastWish.OfHimself),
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

    /// <summary>Starts a countdown that all programs run down by themselves.</summary>
    public void StartTimer(Actor actor, string id, double seconds)
    {
        int ms = (int)(seconds * 1000);
        // A timer that stands at its full length counts as not started.
        var timer = new Timer { TimeLeft = Math.Max(ms - 1, 0), TimeFull = ms };
        mTimers.RemoveAll(running => running.End < World.Now);
        mTimers.Add((timer, World.Now + TimeSpan.FromSeconds(seconds)));
        State.Set(actor, Types.TIMER, timer, id);
    }
}
