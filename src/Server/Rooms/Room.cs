using Protocol;
using Protocol.Rooms;
using Server.Voice;

namespace Server.Rooms;

/// <summary>A place where players meet: keeps who is connected to it and carries messages.</summary>
public abstract class Room(RoomWorld world, RoomLoop loop, RoomPlan plan, string code, int number)
{
    const string kElsewhere = "Signed in elsewhere";

    /// <summary>More friends than a room holds are asked only to fill the server's memory.</summary>
    const int kMostInvited = 100;

    readonly List<Visitor> mVisitors = [];

    /// <summary>The game's people who are here for a friend's sake, and his account.</summary>
    readonly List<(RoomPlayer Person, string FriendId)> mGuests = [];
    readonly FrameBuffer mFrames = new();

    /// <summary>Whom a vote has put out.</summary>
    readonly HashSet<string> mVotedOut = [];

    /// <summary>For whom its host has asked, the latest last.</summary>
    readonly List<string> mInvited = [];
    IReadOnlyList<RoomPlayer> mToldReaders = [];
    bool mIsAnswering;

    public RoomWorld World { get; } = world;
    public RoomLoop Loop { get; } = loop;
    public Schedule Later { get; } = new(world);
    public string Code { get; } = code;

    /// <summary>The number by which the link names the room.</summary>
    public int Number { get; } = number;
    public string Name => "room-" + Number;
    public RoomPlan Plan
    {
        get;
        protected set
        {
            if (value == field) return;
            field = value;
            SendToAll(RoomHandleCommands.RULES, TellRules());
        }
    } = plan;

    public IReadOnlyList<Visitor> Visitors => mVisitors;
    public bool IsPublic { get; set; }

    /// <summary>Whoever comes by himself only watches, and not whom its host has asked for.</summary>
    public abstract bool IsLocked { get; set; }

    /// <summary>Those who came together, also after a match or two and in another room.</summary>
    public PartyOfFriends Party
    {
        get;
        set
        {
            field = value;
            value.MeetAt(Code);
        }
    } = new(code);

    /// <summary>Whoever only leads friends until their leader is back puts nobody out and lets no strangers in.</summary>
    public bool OnlyStandsIn(RoomPlayer host) => Master is { } leader && leader != host.Id;

    /// <inheritdoc cref="PartyOfFriends.LeaderAt"/>
    string? Master => Party.LeaderAt(Code);

    /// <summary>Friends who have come among these strangers for one match, and then go back to a room of their own.</summary>
    public List<PartyOfFriends> VisitingParties { get; } = [];

    /// <summary>The match is decided: their codes lead back to a room of their own now, where the first will wait for those who read on here.</summary>
    public void EndVisits()
    {
        foreach (PartyOfFriends party in VisitingParties) party.ReadOn(mVisitors.Select(visitor => visitor.Account!).Where(party.Has));
        VisitingParties.Clear();
    }

    /// <summary>He is out of the match, and may read for long what it has brought him.</summary>
    protected void LetRead(RoomPlayer account) => VisitingParties.Append(Party).FirstOrDefault(party => party.Has(account))?.ReadOn([account]);

    /// <summary>Those of them to whom that code belongs.</summary>
    public PartyOfFriends? VisitorsFrom(string code) => VisitingParties.Find(party => party.MeetsAt(code));

    /// <summary>They play something else there from now on. Whom they have put or locked out stays out.</summary>
    public void GoesOnIn(Room next)
    {
        next.Party = Party;
        next.IsLocked = IsLocked;
        next.mVotedOut.UnionWith(mVotedOut);
        next.mInvited.AddRange(mInvited);
    }

    public bool IsOpenTo(RoomPlayer account) => !IsLocked || Party.Has(account) || mInvited.Contains(account.Id);

    /// <summary>The host, while he is connected.</summary>
    public abstract Visitor? Leader { get; }

    /// <summary>Takes all players to a public room that plays something else.</summary>
    public Action<Room, RoomPlan, bool>? MoveAll { get; set; }

    /// <summary>Hears that friends begin a match.</summary>
    public Action<Room>? Begins { get; set; }

    /// <summary>Whether there is anybody on the server who could still join.</summary>
    public Func<Room, bool>? MayOthersCome { get; set; }

    /// <summary>Reads the account of somebody here again.</summary>
    public Action<Visitor>? ReadAgain { get; set; }

    /// <summary>How fast it fills up and begins.</summary>
    public LobbyRules.PaceRules Pace => MayOthersCome?.Invoke(this) == false ? World.Lobby.Alone : World.Lobby.Pace;

    /// <summary>Nobody will come back; the hall forgets the room.</summary>
    public abstract bool IsOver { get; }
    public abstract bool IsPlaying { get; }

    /// <summary>Whether quick play may send somebody here.</summary>
    public abstract bool HasPlace { get; }

    /// <summary>Why the player cannot come in, or nothing when he can; a spectator's seat may be taken instead.</summary>
    public abstract ErrorCode Refuses(RoomPlayer account, JoinAs joinAs);

    public abstract void Enter(Visitor visitor, JoinAs joinAs);
    public abstract void Receive(Visitor visitor, string command, KeyValues data);

    /// <summary>The visitor is gone: by choice, or because the connection broke.</summary>
    public abstract void Leave(Visitor visitor, bool byChoice);

    /// <summary>Where a player of this room stands for the voice chat; null when he has no seat.</summary>
    public abstract VoicePlace? VoicePlaceOf(string playerId);

    /// <summary>Who has a seat here, connected or not; bots left out.</summary>
    public abstract IEnumerable<string> PeopleIds { get; }

    /// <summary>Who has a seat here, bots included.</summary>
    public abstract IEnumerable<(RoomPlayer Who, bool IsBot)> Seated { get; }

    /// <summary>Whether a seat waits for this player.</summary>
    public abstract bool Keeps(RoomPlayer account);

    /// <summary>Somebody who was here has lost his line or his program.</summary>
    public bool TakesBack(RoomPlayer account) => Keeps(account) || (!IsPublic && Party.Has(account));

    public bool HasKicked(RoomPlayer account) => Party.HasPutOut(account, Master) || mVotedOut.Contains(account.Id);

    /// <summary>Where he decides, somebody whom the others have voted out may come back, too.</summary>
    public void Forgive(string master, string playerId)
    {
        if (!IsPublic && Master == master) mVotedOut.Remove(playerId);
        Party.Forgive(master, playerId);
    }

    /// <summary>A lock keeps nobody out for whom its host has asked.</summary>
    public void Invite(string master, string playerId)
    {
        if (Master != master) return;
        mInvited.Remove(playerId);
        if (mInvited.Count == kMostInvited) mInvited.RemoveAt(0);
        mInvited.Add(playerId);
    }

    /// <summary>Among strangers nobody comes back as their leader.</summary>
    /// <inheritdoc cref="PartyOfFriends.Choose"/>
    protected T? ChooseLeader<T>(IReadOnlyList<T> there, T? leads) where T : class, IRoomGuest =>
        (IsPublic ? new PartyOfFriends(Code) : Party).Choose(Code, there, leads, World.Now, World.Lobby.KeepSeat.Party);

    /// <summary>One of the game's people comes because he was invited, if there is a place for him.</summary>
    public bool TakeIn(RoomPlayer person, string friendId)
    {
        if (HasKicked(person) || !Seat(person, friendId)) return false;
        mGuests.RemoveAll(guest => guest.Person.Id == person.Id);
        mGuests.Add((person, friendId));
        return true;
    }

    /// <summary>Guests go where their friends are: back into this lobby after a match, or along into another room.</summary>
    public void BringGuests(Room there)
    {
        foreach (var (person, friendId) in mGuests.ToList())
            if (there.PeopleIds.Contains(friendId)) there.TakeIn(person, friendId);
    }

    /// <summary>Whoever comes after a friend to where strangers are, too, belongs to those with whom that one is, as he would behind their own door.</summary>
    /// <param name="friend">His id; null if the guest has only typed the code.</param>
    public void CountAmongFriends(RoomPlayer guest, string? friend)
    {
        // behind their own door he also does if their match has begun without him, unless it is locked
        if (!IsPublic && IsPlaying && IsOpenTo(guest)) Party.TakeWatcher(guest);
        if (!IsPublic || PartyOf(friend) is not { } party) return;
        var (code, plan) = party == Party ? (Code, Plan) : party.WentOutFrom;
        if (party.HasPutOut(guest, party.LeaderAt(code))) return;
        party.Meet([guest], World.Now);
        List<Visitor> friends = mVisitors.FindAll(visitor => party.Has(visitor.Account!));
        KeyValues told = new KeyValues(5).PutUtf(RequestKeys.CODE, code).PutUtf(RequestKeys.EVENT_ID, plan.EventId)
            .PutByte(RequestKeys.MODE, (byte)plan.Mode).PutByte(RequestKeys.MAP, (byte)plan.Map)
            .PutTexts(ResponseKeys.FRIENDS, friends.Select(visitor => visitor.Account!.Id));
        friends.ForEach(visitor => visitor.Send(RoomHandleCommands.FRIENDS, told));
    }

    /// <summary>With whom he is here. The code alone leads to those who have opened this room, if friends did.</summary>
    PartyOfFriends? PartyOf(string? friend) =>
        VisitingParties.Append(Party).FirstOrDefault(party => friend is null ? party == Party && party.HasMembers : party.Has(friend));

    /// <summary>Friends begin a match, here or among strangers.</summary>
    public void PlayTogether(IEnumerable<RoomPlayer> players)
    {
        if (IsPublic) return;
        Begins?.Invoke(this);
        Party.PlayTogether([.. players], Leader?.Account, World.Now);
    }

    public void PlayTogether(IEnumerable<IRoomGuest> seated) =>
        PlayTogether(seated.Where(guest => guest is { IsBot: false, IsSpectator: false }).Select(guest => guest.Account));

    protected abstract bool Seat(RoomPlayer person, string friendId);

    /// <summary>Who of the game's people may fill a seat: nobody who is here already, could be taken for somebody here, or has too long a name.</summary>
    internal IEnumerable<RoomPlayer> Strangers(IReadOnlyList<RoomPlayer> people)
    {
        var names = Seated.Select(seat => People.LettersOf(seat.Who.Name)).ToHashSet();
        int letters = Plan.SizeIn(World.Lobby).Letters;
        return people.Where(person => person.Name.Length <= letters && !names.Contains(People.LettersOf(person.Name)));
    }

    /// <summary>One of them for the next seat: people must be told apart, so he has looks that few here have, and other people come each time.</summary>
    internal RoomPlayer? Choose(IEnumerable<RoomPlayer> strangers, Func<RoomPlayer, int> countAlike) =>
        strangers.GroupBy(countAlike).MinBy(group => group.Key) is { } distinct ? World.Turns.Next([.. distinct]) : null;

    /// <summary>A bot that could be taken for him goes, unless it is here for a friend's sake.</summary>
    void SendTwinHome(RoomPlayer newcomer)
    {
        string name = People.LettersOf(newcomer.Name);
        var twin = Seated.FirstOrDefault(seat => seat.IsBot && People.LettersOf(seat.Who.Name) == name).Who;
        if (!IsPlaying && twin is not null && !mGuests.Exists(guest => guest.Person.Id == twin.Id)) GiveUpSeat(twin);
    }

    /// <summary>Somebody has written in the lobby: who came for his sake answers, once at a time.</summary>
    internal void LetGuestAnswer(string friendId)
    {
        if (IsPlaying || mIsAnswering || mGuests.FindLast(guest => guest.FriendId == friendId).Person is not { } person) return;
        mIsAnswering = true;
        var rules = World.Content.Rules.Read<PeopleRules>();
        var (seconds, line) = rules.Answer(rules.LobbyAnswers, World.Chance);
        Later.After(seconds, () =>
        {
            mIsAnswering = false;
            if (!IsPlaying && Keeps(person)) Say(person, line);
        });
    }

    /// <summary>In the chat of the lobby.</summary>
    protected abstract void Say(RoomPlayer person, string line);

    /// <summary>The player goes into another room, maybe from another program: he has one seat on this server.</summary>
    public void FreeSeatOf(RoomPlayer account)
    {
        if (mVisitors.Find(v => v.Account!.Id == account.Id) is { } elsewhere)
        {
            Leave(elsewhere, byChoice: true);
            elsewhere.Link.Close(kElsewhere);
        }
        else GiveUpSeat(account);
    }

    /// <summary>Nobody comes back to the seat that waits for this player.</summary>
    protected abstract void GiveUpSeat(RoomPlayer account);

    /// <summary>Whoever leads here hears whom he would leave behind if he began now.</summary>
    public void TellWhoMayFollow()
    {
        mToldReaders = Party.Readers;
        TellWhoMayFollow([.. mToldReaders.Select(reader => reader.Name)]);
    }

    protected abstract void TellWhoMayFollow(string[] names);

    /// <summary>The visitor's account has changed.</summary>
    public abstract void Refresh(Visitor visitor);

    /// <summary>The match is over for a player. Once he is paid the others learn what level he has reached.</summary>
    public void Pay(MatchOutcome outcome) => Loop.Run(World.Accounts.MatchEndedAsync(outcome), () =>
    {
        if (mVisitors.Find(v => v.Account!.Id == outcome.PlayerId) is { } visitor) ReadAgain?.Invoke(visitor);
    });

    /// <summary>The numbers of the mode, as the event that is played here changes them.</summary>
    public T Numbers<T>() => World.Content.Rules.Read<T>(World.Modes[Plan.Mode].Numbers, Plan.Rules);

    /// <summary>Guests play by this server's numbers, whatever their own game has.</summary>
    KeyValues TellRules()
    {
        var told = new KeyValues();
        foreach (string table in World.Modes[Plan.Mode].Tables) told.PutUtf(table, World.Content.Rules.Tell(table, Plan.Rules));
        return told;
    }

    /// <summary>Puts everybody out.</summary>
    public void Close(LeaveGameReason reason)
    {
        foreach (Visitor visitor in mVisitors.ToList())
        {
            SendEviction(visitor, reason);
            Dismiss(visitor);
        }
    }

    public virtual void Step()
    {
        Later.Step();
        if (mToldReaders != Party.Readers) TellWhoMayFollow();
    }

    /// <summary>Tells everybody at once; the message is put into its wire form only once.</summary>
    public void SendToAll(string command, KeyValues data, Visitor? except = null)
    {
        if (mVisitors.Count == 0) return;
        mFrames.Clear();
        mFrames.Add(new Frame(FrameKind.Command, Number, command, data));
        foreach (Visitor visitor in mVisitors)
            if (visitor != except) visitor.Link.Send(mFrames.Written);
    }

    protected void Admit(Visitor visitor)
    {
        SendTwinHome(visitor.Account!);
        visitor.Room = this;
        mVisitors.Add(visitor);
        visitor.Link.Send(new Frame(FrameKind.RoomJoined, Number, Name, null));
        visitor.Send(RoomHandleCommands.RULES, TellRules());
    }

    protected static void SendEviction(Visitor visitor, LeaveGameReason reason) =>
        visitor.Send(RoomHandleCommands.EVICT_PLAYER, new KeyValues(1).PutObject(ResponseKeys.EVENT_DATA,
            new KeyValues(1).PutByte(ResponseKeys.LEAVE_GAME_REASON, (byte)reason)));

    /// <summary>What was decided by a vote counts only here, the word of a host wherever he leads.</summary>
    protected void KeepOut(RoomPlayer account)
    {
        if (IsPlaying) mVotedOut.Add(account.Id);
        if (!IsPublic) Party.PutOut(account, Code, IsPlaying ? null : Master);
    }

    /// <summary>Who comes back to his seat may still have another connection here.</summary>
    protected void CutOld(Visitor? old, Visitor visitor)
    {
        if (old is null || old == visitor) return;
        Dismiss(old);
        old.Link.Close(kElsewhere);
    }

    protected void Dismiss(Visitor visitor)
    {
        if (LetGo(visitor)) visitor.Link.Send(new Frame(FrameKind.RoomLeft, Number, "", null));
    }

    /// <summary>He hears nothing more from here, also not that he is out: his program goes when he wants to.</summary>
    protected bool LetGo(Visitor visitor)
    {
        if (!mVisitors.Remove(visitor)) return false;
        visitor.Room = null;
        return true;
    }
}
