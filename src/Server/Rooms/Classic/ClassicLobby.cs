using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Classic;

/// <summary>The waiting time of a classic room: it fills up, counts down, begins the match and takes the players back.</summary>
sealed class ClassicLobby(ClassicRoom room)
{
    readonly LastWish mSettings = new(room, LastWish.OfRoom);
    readonly ClassicArrivals mBots = new(room);
    Schedule.Entry? mNext;

    /// <summary>The host of a private room wants to begin; who is missing comes now.</summary>
    bool mIsAsked;

    public bool TakesPlayers => room.Status is GameStatus.LOBBY or GameStatus.REPLAY_LOBBY;

    GameSettings Settings => room.Settings;

    /// <summary>Bots play with people, not among themselves for somebody who only watches.</summary>
    int PlayerCount => room.Players.Any(s => !s.IsBot) ? room.Players.Count() : 0;

    /// <summary>Somebody came or went.</summary>
    public void PeopleChanged()
    {
        if (room.Status != GameStatus.LOBBY) return;
        int players = PlayerCount;
        if (players == 0) mIsAsked = false;
        if (room.NextStatus is not null && players < Settings.MinPlayers) CallOff();
        else if (room.NextStatus is null && (room.IsPublic || mIsAsked) && players >= Settings.MinPlayersToAutoStart) CountDown();
        else if (room.IsPublic && !mBots.IsFilling) mBots.FillAfter(room.Pace.FillWithBotsAfter);
    }

    public bool Receive(ClassicSeat sender, string command, KeyValues data)
    {
        switch (command)
        {
            case RoomSendCommands.UPDATE_GAME_SETTINGS when MayLead(sender):
                GameSettings wish = new GameSettings().WithSFS(data);
                mSettings.Take(() => ChangeSettings(sender, wish));
                return true;
            case RoomSendCommands.START_MATCH when MayLead(sender):
                mSettings.Then(() => HostStarts(sender));
                return true;
            case RoomSendCommands.GO_TO_EVENT when MayLead(sender):
                if (room.World.Events.ById(data.GetText(RequestKeys.EVENT_ID) ?? "") is { } plan) mSettings.Then(() => GoTo(plan, sender));
                return true;
            case RoomSendCommands.JOIN_GAME_AS_PLAYER:
                ClassicSeat? friend = data.Has("suid") ? room.Seats.FirstOrDefault(s => s.UserId == data.GetInt("suid")) : sender;
                if (friend is null || (friend != sender && !sender.IsHost)) return true;
                // The lock keeps out who comes by himself, not whom the host asks in.
                bool isLocked = friend == sender && !room.IsOpenTo(sender.Account);
                if (isLocked || !room.Promote(friend)) sender.Visitor?.Send(RoomHandleCommands.EXTRA_PLAYER_RESPONCE, new KeyValues());
                return true;
            case RoomSendCommands.REPLAY when IsAtResults(sender):
                sender.Status = PlayerInGameStatus.IN_GAME;
                room.ChooseHost();
                room.Tell(RoomHandleCommands.PLAYER_WANTS_TO_REPLAY, ClassicRoom.Named(sender),
                    ClassicRoom.Changed(sender.Names().PutByte(Player.IN_GAME_STATUS, (byte)sender.Status)));
                room.TellJoined(sender);
                return true;
            case RoomSendCommands.REPLAY when !sender.IsSpectator && !sender.WantsReplay:
                sender.WantsReplay = true;
                room.Tell(RoomHandleCommands.PLAYER_WANTS_TO_REPLAY, ClassicRoom.Named(sender),
                    ClassicRoom.Changed(sender.Names().PutBool(Player.WANTS_TO_REPLAY, true)));
                return true;
            default: return false;
        }
    }

    /// <summary>The others are back in the lobby already, and he may follow.</summary>
    bool IsAtResults(ClassicSeat seat) => room.Status == GameStatus.LOBBY && seat.Status == PlayerInGameStatus.IN_GAME_END;

    /// <summary>The next match does not wait for them any more.</summary>
    void EvictLate()
    {
        foreach (ClassicSeat late in room.Players.Where(IsAtResults).ToList()) room.Evict(late, LeaveGameReason.CLIENT_REQUESTED_LEAVE);
    }

    bool MayLead(ClassicSeat sender) => sender.IsHost && !room.IsPublic && room.Status == GameStatus.LOBBY;

    /// <summary>His last wish may have opened the room to all, who need no host.</summary>
    void HostStarts(ClassicSeat host)
    {
        if (!MayLead(host) || room.NextStatus is not null || mIsAsked) return;
        if (room.Players.Count(s => !IsAtResults(s)) < Settings.MinPlayers) return;
        mIsAsked = true;
        EvictLate();
        mBots.FillAfter(0);
        PeopleChanged();
    }

    void GoTo(RoomPlan plan, ClassicSeat host)
    {
        if (!MayLead(host)) return;
        EvictLate();
        room.MoveAll?.Invoke(room, plan, true);
    }

    /// <summary>A wish that cannot be granted is answered too, with what holds.</summary>
    void ChangeSettings(ClassicSeat host, GameSettings wish)
    {
        if (!MayLead(host)) return;
        wish.IsPublic &= !room.OnlyStandsIn(host.Account);
        if (room.NextStatus is null && ClassicSettings.PlanFor(room.World, room.Plan, wish.Mode, wish.Map) is { } plan)
            room.Change(plan, ClassicSettings.Grant(room.World, plan, wish, keepsDefaults: wish.IsDefault || plan.Mode != room.Plan.Mode));
        room.TellSettings();
        if (room.IsPublic) EvictLate();
        PeopleChanged();
    }

    void CountDown()
    {
        double seconds = room.Pace.Countdown;
        room.SetStatus(GameStatus.LOBBY, GameStatus.STARTING_MATCH, seconds);
        mNext = room.Later.MoveOnAfter(seconds, Starting);
    }

    void CallOff()
    {
        mNext?.Cancel();
        room.SetStatus(GameStatus.LOBBY);
    }

    void Starting()
    {
        // The programs show a last countdown of five seconds here.
        room.SetStatus(GameStatus.STARTING_MATCH, room.Plan.Map == GameMap.SQUID_ISLAND ? GameStatus.IN_ISLAND_INT : GameStatus.MATCH_INIT, 5);
        mNext = room.Later.MoveOnAfter(5, Begin);
        CheckTickets();
    }

    /// <summary>The hall asks at the door, but the next match costs its fee again, and a watcher may have become a player, or a player been banned.</summary>
    void CheckTickets()
    {
        foreach (ClassicSeat player in room.Players.Where(s => !s.IsBot))
            room.Loop.Await(room.World.Accounts.AdmitAsync(player.Account, room.Plan.EventId), admission =>
            {
                if (admission == Admission.Welcome || room.IsPlaying) return;
                // Among his friends he watches.
                if (admission != Admission.NoTicket || room.IsPublic || !room.LetWatch(player)) room.SendHome(player, admission);
            });
    }

    void Begin()
    {
        if (PlayerCount < Settings.MinPlayers)
        {
            CallOff();
            PeopleChanged();
            return;
        }
        mBots.Stop();
        room.MatchId = Guid.NewGuid().ToString("N");
        foreach (ClassicSeat seat in room.Seats) seat.Walker = new Walker(room.World);
        room.PlayTogether(room.Seats);
        room.Match = room.World.Modes[room.Plan.Mode].ClassicRules!(room);
        room.Match.Begin();
    }

    /// <summary>The match is over: whoever wants another one stays, if he is still there.</summary>
    public void MatchOver()
    {
        var after = room.Seats.ToLookup(seat => room.Party.Next(seat, room.IsPublic));
        room.Match = null;
        room.ForgetMatch();
        mIsAsked = false;
        foreach (ClassicSeat seat in after[AfterMatch.Leaves])
            if (seat.IsBot) room.Remove(seat, LeaveGameReason.NONE);
            else room.Evict(seat, LeaveGameReason.CLIENT_REQUESTED_LEAVE);
        foreach (ClassicSeat seat in room.Seats)
        {
            seat.IsAlive = true;
            seat.Wanders = true;
            seat.Status = seat.IsSpectator ? PlayerInGameStatus.SPECTATING
                : seat.WantsReplay ? PlayerInGameStatus.IN_GAME : PlayerInGameStatus.IN_GAME_END;
            seat.WantsReplay = false;
            seat.CustomData = null;
            seat.Timers.Clear();
            seat.MoveTo(null);
        }
        room.ChooseHost();
        // First the status, then the settings: only the second makes the lobby build its scenery.
        room.SetStatus(GameStatus.LOBBY,
            more: ClassicRoom.Changed([.. room.Players.Select(s => s.Describe(room.World.Heroes, null).PutBool(Player.RESET_INFO, true))])
                .PutTexts(Game.DEL_KEYS, [Game.CHATS]));
        room.TellSettings();
        foreach (ClassicSeat late in after[AfterMatch.TakesPlace]) room.Promote(late);
        room.BringGuests(room);
        PeopleChanged();
    }
}
