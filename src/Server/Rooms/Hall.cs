using Protocol;
using Protocol.Rooms;
using Server.Chat;
using Server.Voice;

namespace Server.Rooms;

/// <summary>Runs all rooms of the server. Signs players in, and finds or opens the room that a player asks for.</summary>
public sealed class Hall
{
    /// <summary>Key in a join request: id of the friend who invited the player or whom the player saw in the room.</summary>
    const string kFriendKey = "data";

    /// <summary>
    /// Longest text in a message to a room or a chat, in characters. It is limited because the server may send the text on to other players or keep it in the
    /// room's state.
    /// </summary>
    const int kMaxTextLength = 1000;

    /// <summary>Seconds until the account service is asked again after a failure.</summary>
    const double kAccountRetryDelay = 2;

    /// <summary>Shortest time between two updates of a player's account in the room, in seconds.</summary>
    const double kRefreshInterval = 0.25;

    /// <summary>Bytes charged to a player who enters a room, since everybody in the room receives a message about it.</summary>
    const int kEntryCost = 100_000;

    readonly RoomWorld world;
    readonly RoomLoop loop;

    /// <summary>Connections that have signed in, also those for the text and voice chat.</summary>
    readonly List<Visitor> mVisitors = [];
    readonly List<Room> mRooms = [];
    readonly Parties mParties;
    readonly BotPresence mBots;
    readonly ChatHub mChat;
    readonly VoiceHub mVoice;
    readonly Schedule mLater;

    /// <summary>Wrong room codes that each player has tried. They are limited, since there are only about a million codes.</summary>
    readonly Attempts mWrongCodes = new(most: 20, TimeSpan.FromMinutes(1));
    int mNextVisitor = 1;
    int mNextRoom = 1;

    public Hall(RoomWorld world, RoomLoop loop)
    {
        this.world = world;
        this.loop = loop;
        mLater = new Schedule(world);
        mParties = new Parties(world, loop, mRooms);
        mBots = new BotPresence(world, loop, mRooms, NewCode);
        mChat = new ChatHub(world, loop, mBots)
        {
            LeftMatch = mParties.LeaveResults,
            InvitedToPlay = mParties.Invite,
            BecameFriends = mParties.LiftKicks,
        };
        mVoice = new VoiceHub(world);
        world.Accounts.SignedInOnlyOn += (player, device) => loop.Post(() => CloseOtherDevices(player, device));
    }

    public IReadOnlyList<Room> Rooms => mRooms;

    public RoomCounts Count() => new(mVisitors.Count, mRooms.Count, mRooms.Count(r => r.IsPlaying));

    public void Receive(Visitor visitor, Frame frame)
    {
        visitor.Gaps.MessageReceived(world.Now);
        switch (frame.Kind)
        {
            case FrameKind.Login: SignIn(visitor, frame.Data ?? new KeyValues()); break;
            case FrameKind.LeaveRoom: Leave(visitor, byChoice: true); break;
            case FrameKind.Command when visitor.Account is not null: HandleCommand(visitor, frame); break;
            case FrameKind.Command: visitor.Link.Close("Sign in first"); break;
        }
    }

    /// <summary>Removes a visitor whose connection has closed.</summary>
    public void Gone(Visitor visitor)
    {
        mVisitors.Remove(visitor);
        mChat.Gone(visitor);
        mVoice.Gone(visitor);
        Leave(visitor, byChoice: false);
    }

    /// <summary>Closes the connections of a player's other devices, which could otherwise still take the player's seat.</summary>
    void CloseOtherDevices(string player, string device)
    {
        List<Visitor> others = mVisitors.FindAll(v => v.Account!.Id == player && v.Account.Device != device);
        foreach (Visitor visitor in others) visitor.Link.Close("Not signed in");
    }

    public void Step()
    {
        mLater.Step();
        mChat.Step();
        for (int i = mRooms.Count - 1; i >= 0; i--)
        {
            Room room = mRooms[i];
            try
            {
                if (!room.IsOver) room.Step();
            }
            catch (Exception e)
            {
                // Only this room ends; its players are told that it is gone.
                ErrorOutput.WriteLine("Room " + room.Code + " failed: " + e);
                loop.Run(world.Accounts.MatchBrokenOffAsync([.. room.PeopleIds]));
                room.Close(LeaveGameReason.GAME_NO_LONGER_EXISTS);
                Forget(room);
                continue;
            }
            mParties.SaveIfChanged(room.Party);
            if (room.IsOver) Forget(room);
        }
        mVoice.Step(mRooms);
    }

    void Forget(Room room)
    {
        mRooms.Remove(room);
        // A party that has moved on already has its next room.
        if (!mRooms.Exists(next => next.Code == room.Code)) mParties.Closed(room);
    }

    public void Close()
    {
        foreach (Visitor visitor in mVisitors.ToList()) visitor.Link.Close("The server closes");
        mRooms.Clear();
    }

    void SignIn(Visitor visitor, KeyValues login)
    {
        KeyValues data = login.GetObject("data") ?? new KeyValues();
        if (visitor.HasSentLogin) return;
        visitor.HasSentLogin = true;
        string zone = login.GetText("zone") ?? "";
        visitor.IsForChat = zone == ChatCommands.ZONE;
        visitor.IsForVoice = zone == VoiceCommands.ZONE;
        bool isKnownZone = zone == RoomSignIn.ZONE || visitor.IsForChat || visitor.IsForVoice;
        // Not every server needs a key.
        bool hasKey = world.ApiKey.Length == 0 || data.GetText(RoomSignIn.API_KEY) == world.ApiKey;
        if (!isKnownZone || !hasKey)
        {
            Refuse(visitor);
            return;
        }
        string token = data.GetText(Profile.OSTRA_ENGINE_TOKEN) ?? "";
        Task<RoomPlayer?> signIn = visitor.IsForVoice ? world.Accounts.SignInToVoiceAsync(token) : world.Accounts.SignInAsync(token);
        loop.Await(signIn, account => Welcome(visitor, account, data), otherwise: () => Refuse(visitor));
    }

    static void Refuse(Visitor visitor, string why = "Not signed in")
    {
        visitor.Link.Send(new Frame(FrameKind.Refused, Name: why));
        visitor.Link.Close(why);
    }

    void Welcome(Visitor visitor, RoomPlayer? account, KeyValues data)
    {
        if (account is null)
        {
            Refuse(visitor);
            return;
        }
        if (visitor is { IsForChat: false, IsForVoice: false } && IsOutdated(account, data))
        {
            Refuse(visitor, RoomSignIn.OUTDATED);
            return;
        }
        if (!visitor.Link.IsOpen) return;
        visitor.Account = account;
        visitor.Bill = world.Bills.Of(account.Id);
        visitor.Number = mNextVisitor;
        mNextVisitor++;
        mVisitors.Add(visitor);
        visitor.Link.Send(new Frame(FrameKind.LoggedIn, visitor.Number));
        if (visitor.IsForVoice)
        {
            mVoice.Welcome(visitor);
            return;
        }
        visitor.Link.Send(ZoneHandleCommands.SIGNIN_SUCCESS, world.HouseRules);
        if (visitor.IsForChat) mChat.Welcome(visitor, data);
    }

    /// <summary>True if the player's client is too old to play here. Players who still have a seat may finish their match.</summary>
    bool IsOutdated(RoomPlayer account, KeyValues data) =>
        world.IsTooOld(data.GetText(Profile.APP_VERSION) ?? "") && !mRooms.Exists(room => room.HasSeatOf(account));

    void HandleCommand(Visitor visitor, Frame frame)
    {
        KeyValues data = frame.Data ?? new KeyValues();
        // Commands with number 0 are for the server itself, such as the request to join a room.
        bool isForRoom = frame.Number != 0;
        if ((visitor.IsForChat || isForRoom) && data.HasTextOver(kMaxTextLength))
        {
            visitor.Link.Close("A text is too long");
            return;
        }
        if (visitor.IsForChat)
        {
            mChat.Receive(visitor, frame.Name, data);
            return;
        }
        if (visitor.IsForVoice)
        {
            mVoice.Receive(visitor, frame.Name, data, mRooms);
            return;
        }
        if (isForRoom)
        {
            if (visitor.Room is { } room && room.Number == frame.Number) room.Receive(visitor, frame.Name, data);
            return;
        }
        switch (frame.Name)
        {
            case ZoneSendCommands.HOST_GAME: Host(visitor, data); break;
            case ZoneSendCommands.QUICK_GAME: QuickPlay(visitor, data); break;
            case ZoneSendCommands.JOIN_GAME:
            case ZoneSendCommands.REJOIN_GAME: Join(visitor, data, isRejoin: frame.Name == ZoneSendCommands.REJOIN_GAME); break;
            case ZoneSendCommands.UPDATE_PROFILE: Refresh(visitor, tellRecord: false); break;
            case ZoneSendCommands.UPDATE_PLAYERGAME: Refresh(visitor, tellRecord: true); break;
        }
    }

    void Host(Visitor visitor, KeyValues data)
    {
        if (PlanOf(data) is not { } plan)
        {
            visitor.TurnAway(ErrorCode.CODE_NOT_FOUND);
            return;
        }
        WhenAllowed(visitor, plan, () =>
        {
            Room room = Open(plan, isPublic: false);
            // The room belongs to the party that the player was last with, so that those friends find it.
            room.Party = mParties.LastOf(visitor.Account!) ?? room.Party;
            room.Party.OpenedBy(visitor.Account!, room.Code, mParties.KickedBy(visitor.Account!.Id));
            Enter(visitor, room, JoinAs.PLAYER_ONLY);
        });
    }

    void QuickPlay(Visitor visitor, KeyValues data)
    {
        if (PlanOf(data) is not { } plan)
        {
            visitor.TurnAway(ErrorCode.CODE_NOT_FOUND);
            return;
        }
        WhenAllowed(visitor, plan, () => Enter(visitor, PublicRoom(plan, [visitor]), JoinAs.PLAYER_ONLY));
    }

    /// <summary>Finds a public room of this plan that has a free seat and has kicked none of the guests, or opens one.</summary>
    Room PublicRoom(RoomPlan plan, IReadOnlyList<Visitor> guests)
    {
        Room? present = mRooms.Find(room => room.IsPublic && room.Plan == plan && room.HasPlace && !HasKickedAny(room));
        return present ?? Open(plan, isPublic: true);

        bool HasKickedAny(Room room) => guests.Any(guest => room.HasKicked(guest.Account!));
    }

    /// <summary>
    /// Moves everybody in a private room to the party's next room or to a public one. Players who may not play there, for example because they can't
    /// pay the fee, only watch.
    /// </summary>
    void MoveAll(Room room, RoomPlan plan, bool toPublicRoom)
    {
        // If the host has lost the connection since asking for the move, nobody moves.
        if (room.HostVisitor is not { } host) return;
        Room destination = toPublicRoom ? PublicRoom(plan, room.Visitors) : OpenNext(room, plan);
        if (toPublicRoom)
        {
            // PlayTogether may split the party and give the room a new one, so it has to run before room.Party is used.
            room.PlayTogether(room.Visitors.Select(visitor => visitor.Account!));
            room.Party.WentOutFrom = (room.Code, room.Plan);
            destination.VisitingParties.Add(room.Party);
        }
        List<Visitor> friends = [.. room.Visitors.Where(visitor => visitor != host)];
        // The host moves first, since the first to arrive leads the new room.
        Move(host, then: MoveFriends);

        void MoveFriends()
        {
            foreach (Visitor friend in friends) Move(friend);
        }

        void Move(Visitor visitor, Action? then = null)
        {
            CheckAdmission(visitor, plan, admission =>
            {
                // The visitor may have left the room while the account service was asked.
                if (visitor.Room != room) return;
                visitor.CameWithHost = true;
                // Keeps the party on one side, also in a public room.
                if (visitor != host) visitor.Follows = host.Account!.Id;
                Enter(visitor, destination, admission == Admission.Welcome ? JoinAs.PLAYER_THEN_SPECTATOR : JoinAs.SPECTATOR_ONLY);
                // Each bot joins as soon as the friend whom it plays with is there.
                room.BringInvitedBots(destination);
                then?.Invoke();
            });
        }
    }

    /// <summary>Opens the next room of a party. It keeps the lock, all kicks and the code, so that invitations stay valid.</summary>
    Room OpenNext(Room room, RoomPlan plan)
    {
        Room next = Open(plan, isPublic: false, room.Code);
        room.MovePartyTo(next);
        return next;
    }

    void Join(Visitor visitor, KeyValues data, bool isRejoin)
    {
        string code = (data.GetText(RequestKeys.CODE) ?? "").Trim().ToUpperInvariant();
        // A player who rejoins watches if their friends have begun a match without them.
        JoinAs joinAs = isRejoin ? JoinAs.PLAYER_THEN_SPECTATOR : (JoinAs)data.GetByte("as");
        var request = new JoinRequest(code, joinAs, isRejoin, Friend: data.GetText(kFriendKey) ?? "");
        visitor.Follows = request.Friend;
        if (FindOrOpen(request, visitor.Account!, data) is { } room)
        {
            TryJoin(visitor, room, request);
            return;
        }
        bool isWorthWaiting = !isRejoin && OpensSoon(code, visitor.Account!);
        visitor.TurnAway(isWorthWaiting ? ErrorCode.WAITING_FOR_HOST : ErrorCode.CODE_NOT_FOUND);
    }

    /// <summary>
    /// True if the party's room will open again as soon as the first friend has left the results. Always false for players who have tried too many wrong
    /// codes.
    /// </summary>
    bool OpensSoon(string code, RoomPlayer player) => !mWrongCodes.IsSpent(player.Id, world.Now) && mParties.At(code) is { AtResults.Count: > 0 };

    /// <summary>
    /// Finds the room to which a code leads. If there is none, opens a room with this code if a bot has invited players to it, or if the request names a mode.
    /// Clients name the mode when a player returns to friends, whose room may have closed. Returns null if no room is found or opened, or if the player has
    /// tried too many wrong codes.
    /// </summary>
    Room? FindOrOpen(JoinRequest request, RoomPlayer player, KeyValues data)
    {
        if (mWrongCodes.IsSpent(player.Id, world.Now)) return null;
        Room? room = MatchToRejoin(player, request) ?? mParties.Find(request.Code, player) ?? OpenInvited(request.Code);
        if (room is not null) return room;
        // The attempt counts even if it opens a new room, since any well-formed code can do that.
        mWrongCodes.Count(player.Id, world.Now);
        return Reopen(request.Code, data);
    }

    /// <summary>The running match where a rejoining player still has a seat, even if everybody else has left it. Null if there is none.</summary>
    Room? MatchToRejoin(RoomPlayer player, JoinRequest request)
    {
        if (!request.IsRejoin) return null;
        return mRooms.Find(room => room.Code == request.Code && room.IsPlaying && room.HasSeatOf(player));
    }

    /// <summary>Checks whether the room and the party let the player join. Returns the reason if they don't, otherwise NONE.</summary>
    static ErrorCode CheckJoin(RoomPlayer player, Room room, JoinRequest request)
    {
        // Of several reasons, a kick is reported before all others, and a full room only if there is nothing else.
        ErrorCode errorOfRoom = room.Refuses(player, request.As);
        if (errorOfRoom == ErrorCode.KICKED_FROM_GAME) return errorOfRoom;
        // A public room takes back only players who still have their seat.
        if (request.IsRejoin && !room.MayRejoin(player)) return ErrorCode.GAME_ALREADY_ENDED;
        // The code may belong to a party that is only visiting this public room. Others have to wait until the party is back in its own.
        if (room.VisitingPartyWith(request.Code) is { } friends && !friends.Has(player))
        {
            bool isKicked = friends.HasKicked(player, friends.LeaderAt(request.Code));
            return isKicked ? ErrorCode.KICKED_FROM_GAME : ErrorCode.WAITING_FOR_HOST;
        }
        return errorOfRoom;
    }

    void TryJoin(Visitor visitor, Room room, JoinRequest request)
    {
        RoomPlayer player = visitor.Account!;
        ErrorCode error = CheckJoin(player, room, request);
        if (error != ErrorCode.NONE)
        {
            visitor.TurnAway(error);
            return;
        }
        // Players who have a seat have already paid for it.
        if (room.HasSeatOf(player))
        {
            Enter(visitor, room, request.As);
            return;
        }
        CheckAdmission(visitor, room.Plan, admission =>
        {
            // The party may have moved to another room while the account service was asked.
            if (mParties.Find(request.Code, player) is { } next && next != room) TryJoin(visitor, next, request);
            else Admit(visitor, room, request, admission);
        });
    }

    void Admit(Visitor visitor, Room room, JoinRequest request, Admission admission)
    {
        // A player who returns to friends in a public room may have paid for this match already, so they can watch without another ticket.
        bool watches = admission == Admission.NoTicket && room.VisitingPartyWith(request.Code) is not null;
        if (admission != Admission.Welcome && !watches)
        {
            visitor.TurnAway(admission);
            return;
        }
        JoinAs joinAs = watches ? JoinAs.SPECTATOR_ONLY : request.As;
        // The last seat may have been taken meanwhile, or the match may have begun.
        ErrorCode error = room.Refuses(visitor.Account!, joinAs);
        if (error != ErrorCode.NONE)
        {
            visitor.TurnAway(error);
            return;
        }
        Enter(visitor, room, joinAs);
        bool hasEntered = visitor.Room == room;
        if (!hasEntered) return;
        bool followsFriend = mChat.AreFriends(visitor.Account!.Id, request.Friend);
        room.AddToParty(visitor.Account!, followsFriend ? request.Friend : null);
    }

    /// <summary>Opens the room to which a bot has invited players, as soon as the first of them comes. The bot joins after that player.</summary>
    Room? OpenInvited(string code) => mBots.PlanFor(code) is { } plan ? Open(plan, isPublic: true, code) : null;

    /// <summary>Opens a closed room again under its code, also after a restart of the server. The first player who returns names the mode.</summary>
    Room? Reopen(string code, KeyValues data)
    {
        if (!data.Has(RequestKeys.MODE) || !world.Lobby.Code.Fits(code) || PlanOf(data) is not { } plan) return null;
        PartyOfFriends? party = mParties.At(code);
        Room room = Open(plan, isPublic: false, code);
        room.Party = party ?? room.Party;
        return room;
    }

    void WhenAllowed(Visitor visitor, RoomPlan plan, Action then)
    {
        CheckAdmission(visitor, plan, admission =>
        {
            if (admission == Admission.Welcome) then();
            else visitor.TurnAway(admission);
        });
    }

    /// <summary>Asks the account service whether a player may join. Players who were banned since they signed in are disconnected.</summary>
    void CheckAdmission(Visitor visitor, RoomPlan plan, Action<Admission> then)
    {
        loop.Await(world.Accounts.AdmitAsync(visitor.Account!, plan.EventId), Apply, otherwise: () => visitor.TurnAway(ErrorCode.GAME_ALREADY_ENDED));

        void Apply(Admission admission)
        {
            if (admission == Admission.Banned) visitor.TurnAway(admission);
            else then(admission);
        }
    }

    void Enter(Visitor visitor, Room room, JoinAs joinAs)
    {
        // The connection may have closed while the account service was asked. The room would never learn that the player is gone.
        if (!visitor.Link.IsOpen) return;
        if (visitor.Room == room) return;
        if (visitor.Room is { } old)
        {
            // Without this message the client takes the change for a lost connection.
            visitor.Send(RoomHandleCommands.PLAYER_CHANGING_ROOM, new KeyValues());
            old.Leave(visitor, byChoice: true);
        }
        foreach (Room other in mRooms)
            if (other != room && other.HasSeatOf(visitor.Account!)) other.FreeSeatOf(visitor.Account!);
        // The room may have been removed after its last player left, while the account service was asked.
        if (!mRooms.Contains(room)) mRooms.Add(room);
        visitor.Bill.AddMessage(kEntryCost);
        mParties.LeaveResults(visitor.Account!.Id);
        room.Enter(visitor, joinAs);
        visitor.CameWithHost = false;
        visitor.Follows = "";
    }

    void Leave(Visitor visitor, bool byChoice) => visitor.Room?.Leave(visitor, byChoice);

    /// <summary>Reads a player's account again after a change and updates the player's room.</summary>
    /// <param name="tellRecord">True to send the player's data to their client, too.</param>
    void Refresh(Visitor visitor, bool tellRecord)
    {
        visitor.WantsRecord |= tellRecord;
        visitor.HasChanged = true;
        // A refresh that is already going on also reads this change before it ends.
        if (!visitor.IsRefreshing) ReadWhileChanged(visitor);
    }

    /// <summary>
    /// Reads the account and updates the player's room, again and again until there are no further changes. After each update there is a pause, so several
    /// quick changes lead to one update with the latest state.
    /// </summary>
    void ReadWhileChanged(Visitor visitor)
    {
        if (!visitor.HasChanged)
        {
            visitor.IsRefreshing = false;
            return;
        }
        visitor.IsRefreshing = true;
        visitor.HasChanged = false;
        loop.Await(world.Accounts.FindAsync(visitor.Account!.Id), Update, otherwise: () => mLater.After(kAccountRetryDelay, Retry));

        void Update(RoomPlayer? account)
        {
            // If the account has changed again while it was read, this state is outdated already.
            if (visitor.HasChanged)
            {
                ReadWhileChanged(visitor);
                return;
            }
            if (account is null)
            {
                visitor.IsRefreshing = false;
                return;
            }
            UpdateAccount(visitor, account);
            // A scheduled action has no payer. Without one, the player could have the account read again and again for free.
            mLater.After(kRefreshInterval, () => visitor.Bill.RunAndCharge(() => ReadWhileChanged(visitor)));
        }

        void Retry()
        {
            // The player may have gone meanwhile.
            if (!visitor.Link.IsOpen)
            {
                visitor.IsRefreshing = false;
                return;
            }
            // The reading has failed, so the change is still unread.
            visitor.HasChanged = true;
            ReadWhileChanged(visitor);
        }
    }

    static void UpdateAccount(Visitor visitor, RoomPlayer account)
    {
        // Only a sign-in tells which device the player uses.
        visitor.Account = account with { Device = visitor.Account!.Device };
        if (visitor.WantsRecord) visitor.Link.Send(ZoneHandleCommands.PLAYERGAME_UPDATED, RecordOf(account).ToSFS());
        visitor.WantsRecord = false;
        visitor.Room?.Refresh(visitor);
    }

    static SFSPlayerGame RecordOf(RoomPlayer account) => new()
    {
        Stats = new(account.Statistics),
        Wallet = new(account.Wallet),
        CustomInfo = account.CustomInfo.ToDictionary(c => c.Key, c => (string?)c.Value),
    };

    RoomPlan? PlanOf(KeyValues data)
    {
        if (data.GetText(RequestKeys.EVENT_ID) is { Length: > 0 } eventId) return world.Events.ById(eventId);
        return world.Events.ByMode((GameMode)data.GetByte(RequestKeys.MODE), (GameMap)data.GetByte(RequestKeys.MAP));
    }

    Room Open(RoomPlan plan, bool isPublic, string? code = null)
    {
        Room room = RoomKinds.Create(world, loop, plan, code ?? NewCode(), mNextRoom, isPublic);
        mNextRoom++;
        room.MoveAll = MoveAll;
        room.Begins = mParties.SplitIfApart;
        room.ReadAgain = visitor => Refresh(visitor, tellRecord: false);
        room.MayOthersCome = MayOthersCome;
        mRooms.Add(room);
        return room;
    }

    /// <summary>True if a player on this server has no seat in the room and is in no running match, and so could still join.</summary>
    bool MayOthersCome(Room room)
    {
        return mVisitors.Exists(visitor => !room.HasSeatOf(visitor.Account!) && !IsInMatch(visitor.Account!));

        bool IsInMatch(RoomPlayer player) => mRooms.Exists(other => other.IsPlaying && other.HasSeatOf(player));
    }

    string NewCode()
    {
        LobbyRules.CodeRules rules = world.Lobby.Code;
        while (true)
        {
            string code = rules.Prefix + new string(world.Chance.GetItems<char>(rules.Letters, rules.Length - rules.Prefix.Length));
            if (mParties.At(code) is null && mBots.PlanFor(code) is null) return code;
        }
    }

    /// <param name="IsRejoin">True if the player returns to a match after losing the connection.</param>
    /// <param name="Friend">Id of the friend who invited the player or whom the player saw in the room; empty if only the code was typed.</param>
    sealed record JoinRequest(string Code, JoinAs As, bool IsRejoin, string Friend);
}
