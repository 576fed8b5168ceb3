using Protocol;
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>The lobby of an actor room: fills it up, counts down, begins the match and takes the players back afterwards.</summary>
sealed class Lobby(ActorRoom room)
{
    const string kStatusTimer = "lobby";

    enum Phase { Waiting, CountingDown, Beginning, Playing }

    /// <summary>Seconds between two checks whether a player without a ticket can pay by now.</summary>
    const double kTicketCheckInterval = 3;

    readonly ActorArrivals mBots = new(room);
    readonly Throttle mHostThrottle = new(room, Throttle.RoomInterval);
    Phase mPhase;
    Schedule.Entry? mNext;
    DateTimeOffset mNextTicketCheck;

    /// <summary>True once the host of a private room has started the match. Bots then fill the missing seats.</summary>
    bool mHasHostStarted;

    /// <summary>True while the lobby waits for players or counts down.</summary>
    public bool TakesPlayers => mPhase is Phase.Waiting or Phase.CountingDown;

    /// <summary>True while players who come by the room's code can still join the match. They can do so until its scene loads.</summary>
    public bool TakesFriends => TakesPlayers || mPhase == Phase.Beginning;

    GeneralSettings Settings => room.Settings;

    /// <summary>Starts or cancels the countdown, or lets bots in, after somebody has come or gone.</summary>
    public void PeopleChanged()
    {
        int players = room.Players.Count();
        // CallOff returns to Phase.Waiting, so the case for that phase applies below.
        if (mPhase == Phase.CountingDown && players < Settings.minNeeded) CallOff();
        switch (mPhase)
        {
            case Phase.Waiting when room.IsPublic || mHasHostStarted:
                if (players >= Settings.minAutoStart) CountDown();
                // If only bots are in the lobby by then, none are added.
                else if (!mBots.IsFilling) mBots.FillAfter(room.Pace.FillWithBotsAfter);
                break;
            case Phase.CountingDown or Phase.Beginning:
                // A player who leaves at the last moment is replaced, so that no team begins one short.
                if (players < Settings.minAutoStart && !mBots.IsFilling) mBots.FillAfter(seconds: 0);
                break;
        }
    }

    public void Step()
    {
        foreach (Occupant player in room.People.ToList()) EvictIfIdleOrSlow(player);
        if (mPhase != Phase.Waiting || room.World.Now < mNextTicketCheck) return;
        mNextTicketCheck = room.World.Now.AddSeconds(kTicketCheckInterval);
        foreach (Occupant player in room.People.Where(HasNoTicket)) LookForTicket(player);
    }

    /// <summary>Starts the match if the sender is the host: with the given event or, without one, with what the room plays now.</summary>
    public void HostStarts(Occupant sender, string? eventId)
    {
        // The host's latest change of the settings may still be waiting, and must be applied first.
        if (MayStart(sender)) mHostThrottle.Then(() => Start(sender, eventId));
    }

    void Start(Occupant sender, string? eventId)
    {
        // The host's last change may have made the room public, so that it has no host any more.
        if (!MayStart(sender)) return;
        RoomPlan? plan = PlanFor(eventId);
        if (plan is null || !Fits(plan))
        {
            Refuse(sender);
            return;
        }
        bool isOtherEvent = !string.IsNullOrEmpty(eventId) && eventId != room.Plan.EventId;
        if (isOtherEvent)
        {
            if (plan.IsClassic)
            {
                // The event needs another kind of room. The party moves there, and the host has to start the match again.
                room.MoveAll?.Invoke(room, plan, toPublicRoom: false);
                return;
            }
            room.ChangePlan(plan);
        }
        mHasHostStarted = true;
        RequireTickets();
        room.State.Set(sender.Actor, Types.STARTED, new Started { IsStarted = true });
        mBots.FillAfter(seconds: 0);
        PeopleChanged();
    }

    /// <summary>The plan of an event or, without one, what the room plays now. Null if there is no such event.</summary>
    RoomPlan? PlanFor(string? eventId) => string.IsNullOrEmpty(eventId) ? room.Plan : room.World.Events.ById(eventId);

    bool MayStart(Occupant sender) => sender == room.Host && sender.Visitor is not null && mPhase == Phase.Waiting;

    /// <summary>Handles a request that a player sends as a component of their own.</summary>
    public void ReceiveRequest(Occupant sender, string type, KeyValues data)
    {
        switch (type)
        {
            case Types.UPDATE_SETTINGS when sender == room.Host:
                var request = new UpdateSettings(data);
                mHostThrottle.Take(() => ChangeSettings(sender, request));
                break;
            case Types.SPECTATOR_TO_PLAYER_CHANGE when new SpectatorToPlayerRequest(data).isReqSend:
                if (!room.IsOpenTo(sender.Account)) Refuse(sender);
                else AskIn(requester: sender, spectator: sender);
                break;
            case Types.JOIN_FRIEND_REQUEST when sender == room.Host && room.Find(new JoinFriendRequest(data).playerId) is { } friend:
                AskIn(requester: sender, spectator: friend);
                break;
            case Types.REPLAY when mPhase == Phase.Playing && new Replay(data).IsReplay && !sender.IsSpectator && !sender.WantsReplay:
                AskTicket(sender, admission => AnswerReplay(sender, admission));
                break;
        }
    }

    public void SetLatency(Occupant player, int ms)
    {
        room.State.Set(player.Actor, Types.UPDATABLE_LATENCY, new LatencyComp { Latency = Math.Clamp(ms, 0, 60_000) });
        player.NoteLatency(room.World, ms);
    }

    /// <summary>Returns to the lobby after a match, with all players who may stay.</summary>
    public void MatchOver()
    {
        var after = room.Occupants.ToLookup(o => room.Party.Next(o, room.IsPublic));
        // The results show this room as it was in the match. So players who may still look at them leave before anything of the match is removed.
        List<Occupant> leaving = [.. after[AfterMatch.Leaves], .. after[AfterMatch.StaysAtResults]];
        room.State.Flush();
        foreach (Occupant left in leaving) room.Disconnect(left, LeaveGameReason.CLIENT_REQUESTED_LEAVE);
        room.Match?.CleanUp();
        room.Match = null;
        mHasHostStarted = false;
        if (room.Host is { } host) room.State.Set(host.Actor, Types.STARTED, new Started());
        // The match is gone by now, so players who leave here don't count as having left it early.
        leaving.ForEach(room.Remove);
        room.Party.StayAtResults(after[AfterMatch.StaysAtResults].Select(o => o.Account));
        // Set only after the players were removed. While the lobby waits for players, each removal could bring in bots or start the countdown.
        mPhase = Phase.Waiting;
        // The room isn't over as long as there are spectators. They wait in the lobby, where others may still join them.
        if (room.IsOver) return;
        Settings.MatchId = Guid.NewGuid().ToString("N");
        room.TellWhoMayFollow();
        foreach (Occupant player in room.Players)
        {
            player.WantsReplay = player.IsReady = player.HasBegun = false;
            player.Kicks = 0;
            room.State.Set(player.Actor, Types.REPLAY, new Replay());
            // A hero that was swapped in stays for only one match. One that was chosen or upgraded in the meantime plays the next.
            room.TakeHero(player);
        }
        // Each status needs a message of its own, since clients would otherwise see only the last one.
        Tell(Statuses.REPLAY_LOBBY, Statuses.NONE);
        room.State.Flush();
        Tell(Statuses.LOBBY, Statuses.NONE);
        room.State.Flush();
        foreach (Occupant late in after[AfterMatch.BecomesPlayer]) AskIn(requester: late, spectator: late);
        // All bots have left after the match. Invited bots return if their friends are still here.
        room.BringInvitedBots(destination: room);
        if (room.IsPublic)
        {
            RequireTickets();
            // If bots are on their way already, the wait for them begins anew.
            mBots.FillAfter(room.Pace.FillWithBotsAfter);
        }
        else
        {
            LookForTickets();
        }
        PeopleChanged();
    }

    void ChangeSettings(Occupant host, UpdateSettings request)
    {
        if (host != room.Host || mPhase != Phase.Waiting) return;
        RoomPlan? plan = PlanFor(request.eventId);
        if (plan is null) return;
        if (!Fits(plan))
        {
            host.Visitor?.Send(AcsContract.ERROR_MSG, new KeyValues());
            return;
        }
        // Only the party's leader may make the room public, not a stand-in.
        bool wantsPublic = request.isPublic && !room.OnlyStandsIn(host.Account);
        if (plan.IsClassic)
        {
            // The event needs another kind of room, so the party moves there.
            Settings.LockRoom = request.LockRoom;
            room.MoveAll?.Invoke(room, plan, toPublicRoom: wantsPublic);
            return;
        }
        RoomPlan planOnMap = OnRequestedMap(plan, request.map);
        if (wantsPublic && !room.IsPublic)
        {
            MakePublic(planOnMap);
            return;
        }
        // Tickets were checked when the host started the match, but for another event.
        bool areTicketsOutdated = mHasHostStarted && plan.EventId != room.Plan.EventId;
        Settings.LockRoom = request.LockRoom;
        room.ChangePlan(planOnMap);
        if (areTicketsOutdated) RequireTickets();
        else LookForTickets();
    }

    void MakePublic(RoomPlan plan)
    {
        room.IsPublic = true;
        Settings.isPublic = true;
        Settings.LockRoom = false;
        // This also sends the settings.
        room.ChangePlan(plan);
        RequireTickets();
        // A public room has no host.
        room.State.Set(room.Game, Types.HOST, new Host());
        PeopleChanged();
    }

    /// <summary>
    /// The same plan on the map with this id or, if the mode doesn't offer that map, on the mode's usual one. An unknown id changes nothing.
    /// </summary>
    RoomPlan OnRequestedMap(RoomPlan plan, string mapId)
    {
        GameMap requested = GeneralSettings.MapOf(mapId);
        if (requested == GameMap.NONE) return plan;
        GameMap? requestedOrUsual = room.World.Events.ByMode(plan.Mode, requested)?.Map;
        return requestedOrUsual is { } map ? plan with { Map = map } : plan;
    }

    /// <summary>
    /// Checks again whether the players may take part, since the host may have chosen another event, and each match costs the fee again. Players who may not
    /// are evicted. In a private room, those who can't pay may watch, except for the host.
    /// </summary>
    void RequireTickets()
    {
        foreach (Occupant player in room.People.Where(o => !o.IsSpectator)) RequireTicket(player);
    }

    void RequireTicket(Occupant player) => AskTicket(player, admission =>
    {
        if (admission == Admission.Welcome || room.IsPlaying || !room.Occupants.Contains(player)) return;
        bool mayWatch = admission == Admission.NoTicket && !room.IsPublic && player != room.Host;
        bool watches = mayWatch && room.LetWatch(player);
        if (watches) ShowTicket(player, admission);
        else room.SendHome(player, admission);
    });

    /// <summary>Checks for each player whether they can pay the fee, see <see cref="LookForTicket"/>.</summary>
    void LookForTickets()
    {
        foreach (Occupant player in room.People.Where(o => !o.IsSpectator || HasNoTicket(o))) LookForTicket(player);
    }

    /// <summary>
    /// Checks whether the player can pay the event's fee. If not, shows that to the player and the host. A player who had to watch for this reason plays as
    /// soon as they can pay. Players who can't pay don't have to leave, since the host can still choose another event.
    /// </summary>
    void LookForTicket(Occupant player) => AskTicket(player, admission =>
    {
        if (room.IsPlaying || !room.Occupants.Contains(player)) return;
        bool hadToWatch = player.IsSpectator && HasNoTicket(player);
        if (hadToWatch && admission == Admission.Welcome)
        {
            bool isPromoted = room.Promote(player);
            // The player has a new actor now, which isn't marked with NO_TICKET.
            if (isPromoted) return;
        }
        ShowTicket(player, admission);
    });

    void ShowTicket(Occupant player, Admission admission)
    {
        bool canNotPay = admission == Admission.NoTicket;
        if (HasNoTicket(player) == canNotPay) return;
        if (canNotPay) room.State.Set(player.Actor, Types.NO_TICKET, new NoTicket());
        else room.State.Drop(player.Actor, Types.NO_TICKET);
        room.State.Flush();
    }

    static bool HasNoTicket(Occupant player) => player.Actor.FindOne<NoTicket>(Types.NO_TICKET) is not null;

    /// <summary>Turns a spectator into a player. One who can't pay goes on watching.</summary>
    /// <param name="requester">The spectator or the host, who is told if there is no seat.</param>
    void AskIn(Occupant requester, Occupant spectator) => AskTicket(spectator, admission =>
    {
        if (!room.Occupants.Contains(spectator)) return;
        ShowTicket(spectator, admission);
        if (admission != Admission.Welcome) return;
        bool isPromoted = room.Promote(spectator);
        if (!isPromoted) Refuse(requester);
    });

    /// <summary>Refuses a player's request. The client then says that the room is full.</summary>
    static void Refuse(Occupant requester) => requester.Visitor?.Send(RoomHandleCommands.EXTRA_PLAYER_RESPONCE, new KeyValues());

    void AskTicket(Occupant player, Action<Admission> then) => room.Loop.Await(room.World.Accounts.AdmitAsync(player.Account, room.Plan.EventId), admission =>
    {
        if (admission == Admission.Banned) player.Visitor?.TurnAway(admission);
        else then(admission);
    });

    void AnswerReplay(Occupant player, Admission admission)
    {
        if (mPhase != Phase.Playing || !room.Occupants.Contains(player)) return;
        // In a private room, the player comes along without a ticket: the host may choose something free, or the player watches.
        bool mayComeAlong = admission == Admission.Welcome || (admission == Admission.NoTicket && !room.IsPublic);
        if (!mayComeAlong)
        {
            player.Visitor?.Send(RoomHandleCommands.REPLAY_FAILED, new KeyValues(capacity: 1).PutByte(ResponseKeys.ERROR, (byte)admission.ToError()));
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
        RequireTickets();
        Tell(Statuses.STARTING, Statuses.IN_PROGRESS);
        mNext = room.Later.MoveOnAfter(room.Pace.Begin, Play);
    }

    void Play()
    {
        if (room.Players.All(o => o.IsBot))
        {
            CallOff();
            return;
        }
        mPhase = Phase.Playing;
        room.PlayTogether(room.Occupants);
        room.TellWhoMayFollow();
        room.Match = room.World.Modes[room.Plan.Mode].ActorRules!(room, MatchOver);
        room.Match.Prepare();
        // The whole state comes first, since clients must get the new status as a change to it.
        room.State.Flush();
        room.SendFullToAll();
        room.Match.Begin();
        Tell(Statuses.IN_PROGRESS, Statuses.NONE);
        room.State.Flush();
    }

    /// <summary>Changes the status. The settings are sent again with it, since a new status alone doesn't make clients redraw the lobby.</summary>
    void Tell(string current, string next)
    {
        room.State.Set(room.Game, Types.STATUS, new Status { CurrentStatus = current, NextStatus = next, TimerId = kStatusTimer });
        room.State.Set(room.Game, Types.GENERAL_SETTINGS, Settings);
    }

    void EvictIfIdleOrSlow(Occupant player)
    {
        bool mustAct = !player.IsSpectator && room.Match?.MustAct(player) == true;
        if (player.ReasonToGo(room.World, mustAct) is { } reason) room.Evict(player, reason);
    }
}
