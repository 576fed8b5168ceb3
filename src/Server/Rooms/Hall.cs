using Protocol;
using Protocol.Rooms;
using Server.Chat;
using Server.Voice;

namespace Server.Rooms;

/// <summary>Where players arrive: signs them in and finds or opens the room they ask for.</summary>
public sealed class Hall
{
    /// <summary>In a request to join: who invited the player, or whom he saw there.</summary>
    const string kFriend = "data";

    /// <summary>In what is said in a room or a chat; others may hear it, and it may stay in the room's state.</summary>
    const int kLongestText = 1000;

    /// <summary>Seconds, when the accounts have not answered.</summary>
    const double kAsksAgainAfter = 2;

    /// <summary>Seconds in which his room hears once that somebody has changed.</summary>
    const double kRenewsAgainAfter = 0.25;

    /// <summary>Bytes that it costs to enter a room, where all others are told of it.</summary>
    const int kEntry = 100_000;

    readonly RoomWorld world;
    readonly RoomLoop loop;
    readonly List<Visitor> mVisitors = [];
    readonly List<Room> mRooms = [];
    readonly Parties mParties;
    readonly Neighbours mNeighbours;
    readonly ChatHub mChat;
    readonly VoiceHub mVoice;
    readonly Schedule mLater;

    /// <summary>There are a million codes.</summary>
    readonly Attempts mWrongCodes = new(most: 20, TimeSpan.FromMinutes(1));
    int mNextVisitor = 1;
    int mNextRoom = 1;

    public Hall(RoomWorld world, RoomLoop loop)
    {
        this.world = world;
        this.loop = loop;
        mLater = new Schedule(world);
        mParties = new Parties(world, loop, mRooms);
        mNeighbours = new Neighbours(world, loop, mRooms, NewCode);
        mChat = new ChatHub(world, loop, mNeighbours) { WentHome = mParties.ReadsNoMore, AsksFor = mParties.AskFor, Forgives = mParties.Forgive };
        mVoice = new VoiceHub(world);
        world.Accounts.SignedInOnlyOn += (player, device) => loop.Post(() => HangUpOn(player, device));
    }

    public IReadOnlyList<Room> Rooms => mRooms;

    public RoomCounts Count() => new(mVisitors.Count, mRooms.Count, mRooms.Count(r => r.IsPlaying));

    public void Receive(Visitor visitor, Frame frame)
    {
        visitor.Hearing.Heard(world.Now);
        switch (frame.Kind)
        {
            case FrameKind.Login: SignIn(visitor, frame.Data ?? new KeyValues()); break;
            case FrameKind.LeaveRoom: Leave(visitor, byChoice: true); break;
            case FrameKind.Command when visitor.Account is not null: Obey(visitor, frame); break;
            case FrameKind.Command: visitor.Link.Close("Sign in first"); break;
        }
    }

    /// <summary>The connection is over.</summary>
    public void Gone(Visitor visitor)
    {
        mVisitors.Remove(visitor);
        mChat.Gone(visitor);
        mVoice.Gone(visitor);
        Leave(visitor, byChoice: false);
    }

    /// <summary>The lines that a session has opened end with it, or its computer could still take his seat.</summary>
    void HangUpOn(string player, string device)
    {
        foreach (Visitor visitor in mVisitors.FindAll(v => v.Account!.Id == player && v.Account.Device != device)) visitor.Link.Close("Not signed in");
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
            mParties.Keep(room.Party);
            if (room.IsOver) Forget(room);
        }
        mVoice.Step(mRooms);
    }

    void Forget(Room room)
    {
        mRooms.Remove(room);
        // a party that has moved on has its next room already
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
        if (visitor.IsSigningIn) return;
        visitor.IsSigningIn = true;
        string zone = login.GetText("zone") ?? "";
        visitor.IsForChat = zone == ChatCommands.ZONE;
        visitor.IsForVoice = zone == VoiceCommands.ZONE;
        bool isZone = zone == RoomSignIn.ZONE || visitor.IsForChat || visitor.IsForVoice;
        bool hasKey = world.ApiKey.Length == 0 || data.GetText(RoomSignIn.API_KEY) == world.ApiKey;
        if (!isZone || !hasKey)
        {
            Refuse(visitor);
            return;
        }
        string token = data.GetText(Profile.OSTRA_ENGINE_TOKEN) ?? "";
        loop.Await(visitor.IsForVoice ? world.Accounts.SignInToVoiceAsync(token)
            : world.Accounts.SignInAsync(token), account => Welcome(visitor, account, data), () => Refuse(visitor));
    }

    static void Refuse(Visitor visitor, string why = "Not signed in")
    {
        visitor.Link.Send(new Frame(FrameKind.Refused, 0, why, null));
        visitor.Link.Close(why);
    }

    void Welcome(Visitor visitor, RoomPlayer? account, KeyValues data)
    {
        if (account is null)
        {
            Refuse(visitor);
            return;
        }
        if (visitor is { IsForChat: false, IsForVoice: false } && IsShutOut(account, data))
        {
            Refuse(visitor, RoomSignIn.OUTDATED);
            return;
        }
        if (!visitor.Link.IsOpen) return;
        visitor.Account = account;
        visitor.Bill = world.Bills.Of(account.Id);
        visitor.Number = mNextVisitor++;
        mVisitors.Add(visitor);
        visitor.Link.Send(new Frame(FrameKind.LoggedIn, visitor.Number, "", null));
        if (visitor.IsForVoice)
        {
            mVoice.Welcome(visitor);
            return;
        }
        visitor.Link.Send(ZoneHandleCommands.SIGNIN_SUCCESS, world.HouseRules);
        if (visitor.IsForChat) mChat.Welcome(visitor, data);
    }

    /// <summary>Who has a match to come back to may play it to its end.</summary>
    bool IsShutOut(RoomPlayer account, KeyValues data) =>
        world.IsTooOld(data.GetText(Profile.APP_VERSION) ?? "") && !mRooms.Exists(room => room.Keeps(account));

    void Obey(Visitor visitor, Frame frame)
    {
        KeyValues data = frame.Data ?? new KeyValues();
        if ((visitor.IsForChat || frame.Number != 0) && data.HasTextOver(kLongestText))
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
        if (frame.Number != 0)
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
            room.Party = mParties.LastOf(visitor.Account!) ?? room.Party;
            room.Party.OpenedBy(visitor.Account!, room.Code, mParties.PutOutBy(visitor.Account!.Id));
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

    Room PublicRoom(RoomPlan plan, IReadOnlyList<Visitor> guests) =>
        mRooms.Find(r => r.IsPublic && r.Plan == plan && r.HasPlace && !guests.Any(guest => r.HasKicked(guest.Account!))) ?? Open(plan, isPublic: true);

    /// <summary>Who cannot pay the new room's fee watches there.</summary>
    void MoveAll(Room room, RoomPlan plan, bool amongOthers)
    {
        // His line may have broken since he wished it: then nobody goes away without him.
        if (room.Leader is not { } host) return;
        Room there = amongOthers ? PublicRoom(plan, room.Visitors) : OpenNext(room, plan);
        if (amongOthers)
        {
            room.PlayTogether(room.Visitors.Select(visitor => visitor.Account!));
            room.Party.WentOutFrom = (room.Code, room.Plan);
            there.VisitingParties.Add(room.Party);
        }
        List<Visitor> friends = [.. room.Visitors.Where(visitor => visitor != host)];
        // Whoever comes first leads there, too.
        Move(host, () => friends.ForEach(friend => Move(friend)));

        void Move(Visitor visitor, Action? then = null)
        {
            Ask(visitor, plan, admission =>
            {
                // He may have gone elsewhere while accounts were asked.
                if (visitor.Room != room) return;
                visitor.CameWithHost = true;
                // Among strangers, too, a party fights on one side.
                if (visitor != host) visitor.Follows = host.Account!.Id;
                Enter(visitor, there, admission == Admission.Welcome ? JoinAs.PLAYER_THEN_SPECTATOR : JoinAs.SPECTATOR_ONLY);
                room.BringGuests(there);
                then?.Invoke();
            });
        }
    }

    /// <summary>It has the same code: who was invited before, or was told it, finds the party there. Whom that has kicked or locked out stays out.</summary>
    Room OpenNext(Room room, RoomPlan plan)
    {
        Room next = Open(plan, isPublic: false, room.Code);
        room.GoesOnIn(next);
        return next;
    }

    void Join(Visitor visitor, KeyValues data, bool isRejoin)
    {
        string code = (data.GetText(RequestKeys.CODE) ?? "").Trim().ToUpperInvariant();
        // A match that his friends have begun without him he watches.
        var wish = new JoinWish(code, isRejoin ? JoinAs.PLAYER_THEN_SPECTATOR : (JoinAs)data.GetByte("as"), isRejoin, data.GetText(kFriend) ?? "");
        visitor.Follows = wish.Friend;
        if (Find(wish, visitor.Account!, data) is { } room) Knock(visitor, room, wish);
        else visitor.TurnAway(!isRejoin && OpensSoon(code, visitor.Account!) ? ErrorCode.WAITING_FOR_HOST : ErrorCode.CODE_NOT_FOUND);
    }

    /// <summary>Friends still read their results, and the first of them opens their room again. Whoever only guesses codes doesn't learn it.</summary>
    bool OpensSoon(string code, RoomPlayer player) => !mWrongCodes.IsSpent(player.Id, world.Now) && mParties.At(code) is { Readers.Count: > 0 };

    /// <summary>The room to which a code leads, also one that opens only now.</summary>
    Room? Find(JoinWish wish, RoomPlayer player, KeyValues data)
    {
        if (mWrongCodes.IsSpent(player.Id, world.Now)) return null;
        if ((SeatOf(player, wish) ?? mParties.Find(wish.Code, player) ?? Expected(wish.Code)) is { } open) return open;
        mWrongCodes.Count(player.Id, world.Now);
        return Reopen(wish.Code, data);
    }

    /// <summary>The match out of which he was torn, should nobody be there any more and his friends elsewhere.</summary>
    Room? SeatOf(RoomPlayer player, JoinWish wish) =>
        wish.IsRejoin ? mRooms.Find(room => room.Code == wish.Code && room.IsPlaying && room.Keeps(player)) : null;

    /// <summary>Nothing if he may come in, as far as room and friends have a say in it.</summary>
    static ErrorCode Judge(RoomPlayer player, Room room, JoinWish wish)
    {
        ErrorCode error = room.Refuses(player, wish.As);
        if (error == ErrorCode.KICKED_FROM_GAME) return error;
        // Who comes back finds his own seat or, among strangers, none.
        if (wish.IsRejoin && !room.TakesBack(player)) return ErrorCode.GAME_ALREADY_ENDED;
        if (room.VisitorsFrom(wish.Code) is not { } friends || friends.Has(player)) return error;
        return friends.HasPutOut(player, friends.LeaderAt(wish.Code)) ? ErrorCode.KICKED_FROM_GAME : ErrorCode.WAITING_FOR_HOST;
    }

    void Knock(Visitor visitor, Room room, JoinWish wish)
    {
        RoomPlayer player = visitor.Account!;
        ErrorCode error = Judge(player, room, wish);
        if (error != ErrorCode.NONE) visitor.TurnAway(error);
        // Who has a seat has paid for it already.
        else if (room.Keeps(player)) Enter(visitor, room, wish.As);
        else Ask(visitor, room.Plan, admission =>
        {
            // While accounts were asked, the party may have gone on into another room.
            if (mParties.Find(wish.Code, player) is { } next && next != room) Knock(visitor, next, wish);
            else Admit(visitor, room, wish, admission);
        });
    }

    void Admit(Visitor visitor, Room room, JoinWish wish, Admission admission)
    {
        // Who comes back to his friends among strangers may have paid for this very match.
        bool watches = admission == Admission.NoTicket && room.VisitorsFrom(wish.Code) is not null;
        JoinAs joinAs = watches ? JoinAs.SPECTATOR_ONLY : wish.As;
        if (admission != Admission.Welcome && !watches) visitor.TurnAway(admission);
        // Somebody else may have taken the last place meanwhile, or the match has begun.
        else if (room.Refuses(visitor.Account!, joinAs) is var late and not ErrorCode.NONE) visitor.TurnAway(late);
        else
        {
            Enter(visitor, room, joinAs);
            if (visitor.Room == room) room.CountAmongFriends(visitor.Account!, mChat.AreFriends(visitor.Account!.Id, wish.Friend) ? wish.Friend : null);
        }
    }

    /// <summary>A room to which one of the game's people has invited opens for the first who comes; the host follows him in.</summary>
    Room? Expected(string code) => mNeighbours.PlanFor(code) is { } plan ? Open(plan, isPublic: true, code) : null;

    /// <summary>Friends whose room has closed, maybe with the server, meet again by its code: the first of them says what they played.</summary>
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
        Ask(visitor, plan, admission =>
        {
            if (admission == Admission.Welcome) then();
            else visitor.TurnAway(admission);
        });
    }

    /// <summary>Who was banned since he signed in is put out here.</summary>
    void Ask(Visitor visitor, RoomPlan plan, Action<Admission> then) =>
        loop.Await(world.Accounts.AdmitAsync(visitor.Account!, plan.EventId), admission =>
        {
            if (admission == Admission.Banned) visitor.TurnAway(admission);
            else then(admission);
        }, () => visitor.TurnAway(ErrorCode.GAME_ALREADY_ENDED));

    void Enter(Visitor visitor, Room room, JoinAs joinAs)
    {
        // He may have hung up while accounts were asked, and would never be seen leaving.
        if (!visitor.Link.IsOpen) return;
        if (visitor.Room is { } old)
        {
            if (old == room) return;
            // Without this word the program takes the change for a lost connection.
            visitor.Send(RoomHandleCommands.PLAYER_CHANGING_ROOM, new KeyValues());
            old.Leave(visitor, byChoice: true);
        }
        foreach (Room other in mRooms)
            if (other != room && other.Keeps(visitor.Account!)) other.FreeSeatOf(visitor.Account!);
        // While accounts were asked, the last player may have left it.
        if (!mRooms.Contains(room)) mRooms.Add(room);
        visitor.Bill.AddMessage(kEntry);
        mParties.ReadsNoMore(visitor.Account!.Id);
        room.Enter(visitor, joinAs);
        visitor.CameWithHost = false;
        visitor.Follows = "";
    }

    void Leave(Visitor visitor, bool byChoice) => visitor.Room?.Leave(visitor, byChoice);

    /// <summary>The player changed something about himself: the record tells what it is now.</summary>
    void Refresh(Visitor visitor, bool tellRecord)
    {
        visitor.WantsRecord |= tellRecord;
        visitor.HasChanged = true;
        Read(visitor);
    }

    /// <summary>Who changes something ten times while his record is read, or just after, gets one answer, about the last of them.</summary>
    void Read(Visitor visitor)
    {
        if (visitor.IsBeingRead) return;
        (visitor.HasChanged, visitor.IsBeingRead) = (false, true);
        loop.Await(world.Accounts.FindAsync(visitor.Account!.Id), account =>
        {
            if (account is null || visitor.HasChanged)
            {
                ReadOn(visitor);
                return;
            }
            Renew(visitor, account);
            mLater.After(kRenewsAgainAfter, () => visitor.Bill.Pay(() => ReadOn(visitor)));
        }, () => mLater.After(kAsksAgainAfter, () =>
        {
            visitor.IsBeingRead = false;
            if (visitor.Link.IsOpen) Read(visitor);
        }));
    }

    void ReadOn(Visitor visitor)
    {
        visitor.IsBeingRead = false;
        if (visitor.HasChanged) Read(visitor);
    }

    static void Renew(Visitor visitor, RoomPlayer account)
    {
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
        Room room = RoomKinds.Create(world, loop, plan, code ?? NewCode(), mNextRoom++, isPublic);
        room.MoveAll = MoveAll;
        room.Begins = mParties.Part;
        room.ReadAgain = visitor => Refresh(visitor, tellRecord: false);
        room.MayOthersCome = MayOthersCome;
        mRooms.Add(room);
        return room;
    }

    /// <summary>Somebody is here who neither waits in that room nor plays elsewhere.</summary>
    bool MayOthersCome(Room room) =>
        mVisitors.Exists(v => !room.Keeps(v.Account!) && !mRooms.Exists(other => other.IsPlaying && other.Keeps(v.Account!)));

    string NewCode()
    {
        LobbyRules.CodeRules rules = world.Lobby.Code;
        while (true)
        {
            string code = rules.Prefix + new string(world.Chance.GetItems<char>(rules.Letters, rules.Length - rules.Prefix.Length));
            if (mParties.At(code) is null && mNeighbours.PlanFor(code) is null) return code;
        }
    }

    /// <param name="IsRejoin">He was torn out of a match.</param>
    /// <param name="Friend">Who invited him, or whom he saw there; empty if he has only typed the code.</param>
    sealed record JoinWish(string Code, JoinAs As, bool IsRejoin, string Friend);
}
