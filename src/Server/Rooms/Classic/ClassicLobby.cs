using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Classic;

/// <summary>The lobby of a classic room: fills it up, counts down, begins the match and takes the players back afterwards.</summary>
sealed class ClassicLobby(ClassicRoom room)
{
    readonly Throttle mHostThrottle = new(room, Throttle.RoomInterval);
    readonly ClassicArrivals mBots = new(room);
    Schedule.Entry? mNext;

    /// <summary>True once the host of a private room has started the match. Bots then fill the missing seats.</summary>
    bool mHasHostStarted;

    public bool TakesPlayers => room.Status is GameStatus.LOBBY or GameStatus.REPLAY_LOBBY;

    GameSettings Settings => room.Settings;

    /// <summary>True while the lobby counts down to the match.</summary>
    bool IsCountingDown => room.NextStatus is not null;

    /// <summary>Number of players including bots; 0 if there are only bots, which don't play for mere spectators.</summary>
    int PlayerCount => room.Players.Any(s => !s.IsBot) ? room.Players.Count() : 0;

    /// <summary>Starts or cancels the countdown, or lets bots in, after somebody has come or gone.</summary>
    public void PeopleChanged()
    {
        if (room.Status != GameStatus.LOBBY) return;
        int players = PlayerCount;
        if (players == 0) mHasHostStarted = false;
        bool mayBegin = room.IsPublic || mHasHostStarted;
        if (IsCountingDown && players < Settings.MinPlayers) CallOff();
        else if (!IsCountingDown && mayBegin && players >= Settings.MinPlayersToAutoStart) CountDown();
        else if (room.IsPublic && !mBots.IsFilling) mBots.FillAfter(room.Pace.FillWithBotsAfter);
    }

    public void Receive(ClassicSeat sender, string command, KeyValues data)
    {
        switch (command)
        {
            case RoomSendCommands.UPDATE_GAME_SETTINGS when MayLead(sender):
                GameSettings request = new GameSettings().WithSFS(data);
                mHostThrottle.Take(() => ChangeSettings(sender, request));
                break;
            case RoomSendCommands.START_MATCH when MayLead(sender):
                // A change of the settings that is still waiting is applied first.
                mHostThrottle.Then(() => HostStarts(sender));
                break;
            case RoomSendCommands.GO_TO_EVENT when MayLead(sender):
                if (room.World.Events.ById(data.GetText(RequestKeys.EVENT_ID) ?? "") is { } plan) mHostThrottle.Then(() => GoTo(plan, sender));
                break;
            case RoomSendCommands.JOIN_GAME_AS_PLAYER:
                LetPlay(sender, data);
                break;
            case RoomSendCommands.REPLAY when IsAtResults(sender):
                sender.Status = PlayerInGameStatus.IN_GAME;
                room.ChooseHost();
                room.Tell(RoomHandleCommands.PLAYER_WANTS_TO_REPLAY, ClassicRoom.AboutPlayer(sender),
                    ClassicRoom.PlayerChanges(sender.BeginRecord().PutByte(Player.IN_GAME_STATUS, (byte)sender.Status)));
                room.TellJoined(sender);
                break;
            case RoomSendCommands.REPLAY when !sender.IsSpectator && !sender.WantsReplay:
                // MatchOver takes the player back to the lobby.
                sender.WantsReplay = true;
                room.Tell(RoomHandleCommands.PLAYER_WANTS_TO_REPLAY, ClassicRoom.AboutPlayer(sender),
                    ClassicRoom.PlayerChanges(sender.BeginRecord().PutBool(Player.WANTS_TO_REPLAY, true)));
                break;
        }
    }

    /// <summary>Turns the sender, or another spectator whom the host asks to play, into a player.</summary>
    void LetPlay(ClassicSeat sender, KeyValues data)
    {
        bool namesSpectator = data.Has(Player.SFS_USER_ID);
        ClassicSeat? spectator = namesSpectator ? room.Seats.FirstOrDefault(s => s.UserId == data.GetInt(Player.SFS_USER_ID)) : sender;
        if (spectator is null) return;
        bool isForFriend = spectator != sender;
        if (isForFriend && !sender.IsHost) return;
        // The lock keeps out players who come uninvited, not those whom the host asks to play.
        bool mayPlay = isForFriend || room.IsOpenTo(sender.Account);
        bool isPromoted = mayPlay && room.Promote(spectator);
        // Clients ignore this in the lobby of a classic room. In that of an actor-component room, they say that the room is full.
        if (!isPromoted) sender.Visitor?.Send(RoomHandleCommands.EXTRA_PLAYER_RESPONCE, new KeyValues());
    }

    /// <summary>True if the player is still at the results while the others are back in the lobby.</summary>
    bool IsAtResults(ClassicSeat seat) => room.Status == GameStatus.LOBBY && seat.Status == PlayerInGameStatus.IN_GAME_END;

    /// <summary>Evicts players who are still at the results, since the next match doesn't wait for them.</summary>
    void EvictLate()
    {
        foreach (ClassicSeat late in room.Players.Where(IsAtResults).ToList()) room.Evict(late, LeaveGameReason.CLIENT_REQUESTED_LEAVE);
    }

    bool MayLead(ClassicSeat sender) => sender.IsHost && !room.IsPublic && room.Status == GameStatus.LOBBY;

    /// <summary>
    /// Starts the match for the host: evicts players who are still at the results, and lets bots join until the countdown can start. Does nothing if too few
    /// players are in the lobby, or if the host may no longer start the match.
    /// </summary>
    void HostStarts(ClassicSeat host)
    {
        if (!MayLead(host) || IsCountingDown || mHasHostStarted) return;
        if (room.Players.Count(s => !IsAtResults(s)) < Settings.MinPlayers) return;
        mHasHostStarted = true;
        EvictLate();
        mBots.FillAfter(0);
        PeopleChanged();
    }

    /// <summary>Takes the party to a public room that plays this event. Players who are still at the results are evicted.</summary>
    void GoTo(RoomPlan plan, ClassicSeat host)
    {
        if (!MayLead(host)) return;
        EvictLate();
        room.MoveAll?.Invoke(room, plan, toPublicRoom: true);
    }

    /// <summary>
    /// Changes the settings as the host requests, as far as the mode allows it. Everybody receives the settings, even if nothing has changed. If the room
    /// becomes public, players who are still at the results are evicted.
    /// </summary>
    void ChangeSettings(ClassicSeat host, GameSettings request)
    {
        if (!MayLead(host)) return;
        // Only the party's leader may make the room public, not a stand-in.
        if (room.OnlyStandsIn(host.Account)) request.IsPublic = false;
        if (!IsCountingDown && ClassicSettings.PlanFor(room.World, room.Plan, request.Mode, request.Map) is { } plan)
        {
            bool isNewMode = plan.Mode != room.Plan.Mode;
            GameSettings granted = ClassicSettings.Grant(room.World, plan, request, keepsDefaults: request.IsDefault || isNewMode);
            room.Change(plan, granted);
        }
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
        GameStatus next = room.Plan.Map == GameMap.SQUID_ISLAND ? GameStatus.IN_ISLAND_INT : GameStatus.MATCH_INIT;
        // Clients show a last countdown of five seconds in this status.
        const double seconds = 5;
        room.SetStatus(GameStatus.STARTING_MATCH, next, seconds);
        mNext = room.Later.MoveOnAfter(seconds, Begin);
        RequireTickets();
    }

    /// <summary>
    /// Checks again whether the players may take part, since they may have spent the fee or been banned. Players who may not are evicted. In a private room,
    /// those who can't pay may watch.
    /// </summary>
    void RequireTickets()
    {
        foreach (ClassicSeat player in room.Players.Where(s => !s.IsBot))
            room.Loop.Await(room.World.Accounts.AdmitAsync(player.Account, room.Plan.EventId), admission => Apply(player, admission));

        void Apply(ClassicSeat player, Admission admission)
        {
            if (admission == Admission.Welcome || room.IsPlaying) return;
            bool mayWatch = admission == Admission.NoTicket && !room.IsPublic;
            bool watches = mayWatch && room.LetWatch(player);
            if (!watches) room.SendHome(player, admission);
        }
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
        foreach (ClassicSeat seat in room.Seats) seat.Walker = new WalkLimit(room.World);
        room.PlayTogether(room.Seats);
        room.Match = room.World.Modes[room.Plan.Mode].ClassicRules!(room);
        room.Match.Begin();
    }

    /// <summary>Returns to the lobby after a match, with all players who may stay.</summary>
    public void MatchOver()
    {
        var after = room.Seats.ToLookup(seat => room.Party.Next(seat, room.IsPublic));
        room.Match = null;
        room.ForgetMatch();
        mHasHostStarted = false;
        foreach (ClassicSeat seat in after[AfterMatch.Leaves])
            if (seat.IsBot) room.Remove(seat, LeaveGameReason.NONE);
            else room.Evict(seat, LeaveGameReason.CLIENT_REQUESTED_LEAVE);
        foreach (ClassicSeat seat in room.Seats)
        {
            seat.IsAlive = true;
            seat.Wanders = true;
            if (seat.IsSpectator) seat.Status = PlayerInGameStatus.SPECTATING;
            else if (seat.WantsReplay) seat.Status = PlayerInGameStatus.IN_GAME;
            else seat.Status = PlayerInGameStatus.IN_GAME_END;
            seat.WantsReplay = false;
            seat.CustomData = null;
            seat.Timers.Clear();
            seat.MoveTo(place: null);
        }
        room.ChooseHost();
        KeyValues[] players = [.. room.Players.Select(s => s.Describe(room.World.Heroes, place: null).PutBool(Player.RESET_INFO, true))];
        KeyValues changes = ClassicRoom.PlayerChanges(players).PutTexts(Game.DEL_KEYS, [Game.CHATS]);
        // The settings come last, since they make a lobby that is already open rebuild its scenery if necessary.
        room.SetStatus(GameStatus.LOBBY, more: changes);
        room.TellSettings();
        foreach (ClassicSeat late in after[AfterMatch.BecomesPlayer]) room.Promote(late);
        // All bots have left after the match. Invited bots return if their friends are still here.
        room.BringInvitedBots(destination: room);
        PeopleChanged();
    }
}
