using Protocol;
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>The waiting time of an actor-component room: it fills up, counts down, begins the match and takes the players back.</summary>
sealed class Lobby(ActorRoom room)
{
    const string kStatusTimer = "lobby";

    enum Phase { Waiting, CountingDown, Beginning, Playing, Clearing }

    /// <summary>Seconds after which somebody without a ticket is asked again: he may have got the gold by now.</summary>
    const double kAsksAgainAfter = 3;

    readonly BotCrew mBots = new(room);
    readonly LastWish mSettings = new(room, LastWish.OfRoom);
    Phase mPhase;
    Schedule.Entry? mNext;
    DateTimeOffset mNextLook;
    bool mIsAsked;

    /// <summary>Strangers may still play.</summary>
    public bool TakesPlayers => mPhase is Phase.Waiting or Phase.CountingDown;

    /// <summary>Friends may still play: they come to their own room at the last moment, too.</summary>
    public bool TakesFriends => TakesPlayers || mPhase == Phase.Beginning;

    GeneralSettings Settings => room.Settings;

    /// <summary>Somebody came or went.</summary>
    public void PeopleChanged()
    {
        int players = room.Players.Count();
        if (mPhase == Phase.CountingDown && players < Settings.minNeeded) CallOff();
        // Who goes at the last moment leaves no gap in his team.
        if (mPhase is Phase.CountingDown or Phase.Beginning && players < Settings.minAutoStart && !mBots.IsFilling) mBots.FillAfter(0);
        if (mPhase != Phase.Waiting || !(room.IsPublic || mIsAsked)) return;
        if (players >= Settings.minAutoStart) CountDown();
        // The crew stays away while nobody is here to play.
        else if (!mBots.IsFilling) mBots.FillAfter(room.Pace.FillWithBotsAfter);
    }

    public void Step()
    {
        foreach (Occupant player in room.People.ToList()) Watch(player);
        if (mPhase != Phase.Waiting || room.World.Now < mNextLook) return;
        mNextLook = room.World.Now.AddSeconds(kAsksAgainAfter);
        foreach (Occupant player in room.People.Where(HasNoTicket)) LookForTicket(player);
    }

    /// <summary>The host begins: with the event that he names, or with what the room plays now.</summary>
    public void HostStarts(Occupant sender, string? eventId)
    {
        if (MayStart(sender)) mSettings.Then(() => Start(sender, eventId));
    }

    void Start(Occupant sender, string? eventId)
    {
        // his last wish may have opened the room to all, who need no host
        if (!MayStart(sender)) return;
        RoomPlan? plan = string.IsNullOrEmpty(eventId) ? room.Plan : room.World.Events.ById(eventId);
        if (plan is null || !Fits(plan))
        {
            sender.Visitor?.Send(RoomHandleCommands.EXTRA_PLAYER_RESPONCE, new KeyValues());
            return;
        }
        if (!string.IsNullOrEmpty(eventId) && eventId != room.Plan.EventId)
        {
            if (plan.IsClassic)
            {
                // Rooms of another kind play it: the party goes there together, and there he begins.
                room.MoveAll?.Invoke(room, plan, false);
                return;
            }
            room.ChangePlan(plan);
        }
        mIsAsked = true;
        CheckTickets();
        room.State.Set(sender.Actor, Types.STARTED, new Started { IsStarted = true });
        mBots.FillAfter(0);
        PeopleChanged();
    }

    bool MayStart(Occupant sender) => sender == room.Host && sender.Visitor is not null && mPhase == Phase.Waiting;

    /// <summary>Requests that a player puts into a component of his own.</summary>
    public void Asks(Occupant sender, string type, KeyValues data)
    {
        switch (type)
        {
            case Types.UPDATE_SETTINGS when sender == room.Host:
                var wish = new UpdateSettings(data);
                mSettings.Take(() => ChangeSettings(sender, wish));
                break;
            case Types.SPECTATOR_TO_PLAYER_CHANGE when new SpectatorToPlayerRequest(data).isReqSend:
                if (!room.IsOpenTo(sender.Account)) sender.Visitor?.Send(RoomHandleCommands.EXTRA_PLAYER_RESPONCE, new KeyValues());
                else AskIn(sender, sender);
                break;
            case Types.JOIN_FRIEND_REQUEST when sender == room.Host && room.Find(new JoinFriendRequest(data).playerId) is { } friend:
                AskIn(sender, friend);
                break;
            case Types.REPLAY when mPhase == Phase.Playing && new Replay(data).IsReplay && !sender.IsSpectator && !sender.WantsReplay:
                AskTicket(sender, admission => AnswerReplay(sender, admission));
                break;
        }
    }

    public void Latency(Occupant player, int ms)
    {
        room.State.Set(player.Actor, Types.UPDATABLE_LATENCY, new LatencyComp { Latency = Math.Clamp(ms, 0, 60_000) });
        player.JudgeLine(room.World, ms);
    }

    /// <summary>The match is over: whoever wants another one stays, if he is still there.</summary>
    public void MatchOver()
    {
        mPhase = Phase.Clearing;
        var after = room.Occupants.ToLookup(o => room.Party.Next(o, room.IsPublic));
        // Their results show this room as it was: all who may still read them are out before anything of the match is cleared away.
        List<Occupant> leaving = [.. after[AfterMatch.Leaves], .. after[AfterMatch.ReadsOn]];
        room.State.Flush();
        foreach (Occupant left in leaving) room.Disconnect(left, LeaveGameReason.CLIENT_REQUESTED_LEAVE);
        room.Match?.CleanUp();
        room.Match = null;
        mIsAsked = false;
        if (room.Host is { } host) room.State.Set(host.Actor, Types.STARTED, new Started());
        leaving.ForEach(room.Remove);
        room.Party.ReadOn(after[AfterMatch.ReadsOn].Select(o => o.Account));
        mPhase = Phase.Waiting;
        // Who only watched waits for the lobby, and others may still come into it.
        if (room.IsOver) return;
        Settings.MatchId = Guid.NewGuid().ToString("N");
        room.TellWhoMayFollow();
        foreach (Occupant player in room.Players)
        {
            player.WantsReplay = player.IsReady = player.HasBegun = false;
            player.Kicks = 0;
            room.State.Set(player.Actor, Types.REPLAY, new Replay());
            // A hero who was swapped in stays for one match; one who was chosen or trained meanwhile plays the next.
            room.TakeHero(player);
        }
        Tell(Statuses.REPLAY_LOBBY, Statuses.NONE);
        room.State.Flush();
        Tell(Statuses.LOBBY, Statuses.NONE);
        room.State.Flush();
        foreach (Occupant late in after[AfterMatch.TakesPlace]) AskIn(late, late);
        room.BringGuests(room);
        if (room.IsPublic) CheckTickets();
        else LookForTickets();
        if (room.IsPublic) mBots.FillAfter(room.Pace.FillWithBotsAfter);
        PeopleChanged();
    }

    void ChangeSettings(Occupant host, UpdateSettings wish)
    {
        if (host != room.Host || mPhase != Phase.Waiting) return;
        RoomPlan? plan = string.IsNullOrEmpty(wish.eventId) ? room.Plan : room.World.Events.ById(wish.eventId);
        if (plan is null) return;
        if (!Fits(plan))
        {
            host.Visitor?.Send(AcsContract.ERROR_MSG, new KeyValues());
            return;
        }
        wish.isPublic &= !room.OnlyStandsIn(host.Account);
        if (plan.IsClassic)
        {
            // Rooms of another kind play it: the party goes there together.
            if (room.World.Modes[plan.Mode].ClassicRules is null) return;
            Settings.LockRoom = wish.LockRoom;
            room.MoveAll?.Invoke(room, plan, wish.isPublic);
            return;
        }
        // Tickets are asked for at START, and those were for another event.
        bool isLate = mIsAsked && plan.EventId != room.Plan.EventId;
        Settings.LockRoom = wish.LockRoom;
        var wished = new GeneralSettings { map = wish.map };
        if (wished.Map != GameMap.NONE && room.World.Events.ByMode(plan.Mode, wished.Map) is { } onMap) plan = plan with { Map = onMap.Map };
        bool opens = wish.isPublic && !room.IsPublic;
        if (opens) (room.IsPublic, Settings.isPublic, Settings.LockRoom) = (true, true, false);
        room.ChangePlan(plan);
        if (opens || isLate) CheckTickets();
        else LookForTickets();
        if (!opens) return;
        room.State.Set(room.Game, Types.HOST, new Host());
        PeopleChanged();
    }

    /// <summary>The hall asks at the door, but a host may choose another event, and the next match costs its fee again.</summary>
    void CheckTickets()
    {
        foreach (Occupant player in room.People.Where(o => !o.IsSpectator)) CheckTicket(player);
    }

    void CheckTicket(Occupant player) => AskTicket(player, admission =>
    {
        if (admission == Admission.Welcome || room.IsPlaying || !room.Occupants.Contains(player)) return;
        // Among his friends he stays, and watches until he can pay.
        if (admission == Admission.NoTicket && !room.IsPublic && player != room.Host && room.LetWatch(player)) ShowTicket(player, admission);
        else room.SendHome(player, admission);
    });

    void LookForTickets()
    {
        foreach (Occupant player in room.People.Where(o => !o.IsSpectator || HasNoTicket(o))) LookForTicket(player);
    }

    /// <summary>While the host may still choose, nobody has to go: he and the host see that he can't pay.</summary>
    void LookForTicket(Occupant player) => AskTicket(player, admission =>
    {
        if (room.IsPlaying || !room.Occupants.Contains(player)) return;
        // Who watched for want of gold, and not because he likes to, plays as soon as he can pay.
        if (admission != Admission.Welcome || !HasNoTicket(player) || !room.Promote(player)) ShowTicket(player, admission);
    });

    void ShowTicket(Occupant player, Admission admission)
    {
        if (HasNoTicket(player) == (admission == Admission.NoTicket)) return;
        if (admission == Admission.NoTicket) room.State.Set(player.Actor, Types.NO_TICKET, new NoTicket());
        else room.State.Drop(player.Actor, Types.NO_TICKET);
        room.State.Flush();
    }

    static bool HasNoTicket(Occupant player) => player.Actor.FindOne<NoTicket>(Types.NO_TICKET) is not null;

    /// <summary>Who came along only to watch may have done so because he can't pay: then he goes on watching.</summary>
    /// <param name="wishes">The watcher himself, or the host.</param>
    void AskIn(Occupant wishes, Occupant watcher) => AskTicket(watcher, admission =>
    {
        if (!room.Occupants.Contains(watcher)) return;
        ShowTicket(watcher, admission);
        if (admission == Admission.Welcome && !room.Promote(watcher))
            wishes.Visitor?.Send(RoomHandleCommands.EXTRA_PLAYER_RESPONCE, new KeyValues());
    });

    void AskTicket(Occupant player, Action<Admission> then) => room.Loop.Await(room.World.Accounts.AdmitAsync(player.Account, room.Plan.EventId), admission =>
    {
        if (admission == Admission.Banned) player.Visitor?.TurnAway(admission);
        else then(admission);
    });

    void AnswerReplay(Occupant player, Admission admission)
    {
        if (mPhase != Phase.Playing || !room.Occupants.Contains(player)) return;
        // Among friends he comes along: their host may choose what costs nothing, or he watches.
        if (admission != Admission.Welcome && (admission != Admission.NoTicket || room.IsPublic))
        {
            player.Visitor?.Send(RoomHandleCommands.REPLAY_FAILED, new KeyValues(1).PutByte(ResponseKeys.ERROR, (byte)admission.ToError()));
            return;
        }
        player.WantsReplay = true;
        room.State.Set(player.Actor, Types.REPLAY, new Replay { IsReplay = true });
        room.State.Flush();
    }

    bool Fits(RoomPlan plan) => room.People.Count(o => !o.IsSpectator) <= plan.SizeIn(room.World.Lobby).Mx;

    void CountDown()
    {
        mPhase = Phase.CountingDown;
        double seconds = room.Pace.Countdown;
        room.StartTimer(room.Game, kStatusTimer, seconds);
        Tell(Statuses.LOBBY, Statuses.STARTING);
        mNext = room.Later.MoveOnAfter(seconds, Beginning);
    }

    void CallOff()
    {
        mNext?.Cancel();
        mPhase = Phase.Waiting;
        Tell(Statuses.LOBBY, Statuses.NONE);
    }

    void Beginning()
    {
        mPhase = Phase.Beginning;
        CheckTickets();
        Tell(Statuses.STARTING, Statuses.IN_PROGRESS);
        mNext = room.Later.MoveOnAfter(room.Pace.Begin, Play);
    }

    void Play()
    {
        if (!room.Players.Any(o => !o.IsBot))
        {
            CallOff();
            return;
        }
        mPhase = Phase.Playing;
        room.PlayTogether(room.Occupants);
        room.TellWhoMayFollow();
        room.Match = room.World.Modes[room.Plan.Mode].ActorRules!(room, MatchOver);
        room.Match.Prepare();
        // Everybody starts with the whole room; the change of status must come after it, as a change.
        room.State.Flush();
        room.SendFullToAll();
        room.Match.Begin();
        Tell(Statuses.IN_PROGRESS, Statuses.NONE);
        room.State.Flush();
    }

    /// <summary>Lobby screens look at the status only when the settings are told again.</summary>
    void Tell(string current, string next)
    {
        room.State.Set(room.Game, Types.STATUS, new Status { CurrentStatus = current, NextStatus = next, TimerId = kStatusTimer });
        room.State.Set(room.Game, Types.GENERAL_SETTINGS, Settings);
    }

    void Watch(Occupant player)
    {
        bool mustAct = !player.IsSpectator && room.Match?.MustAct(player) == true;
        if (player.ReasonToGo(room.World, mustAct) is { } reason) room.Evict(player, reason);
    }
}
