using Protocol;
using Protocol.Rooms;
using Server.Rooms;

namespace Server.Chat;

/// <summary>The life of bots outside matches: they come online and leave, invite their friends to play, and come when they are invited.</summary>
/// <remarks>They only live while a player is signed in to the chat.</remarks>
public sealed class BotPresence
{
    internal const int kOffline = 0, kOnline = 1, kLobby = 2, kInGame = 5;
    const int kFriendRequest = 1, kFriendAnswer = 3, kMatchAnswer = 6;
    const int kFriendType = 1, kMatchType = 3;

    /// <summary>Seconds between two steps, until a bot wakes up, and between two saves of when bots were last seen.</summary>
    const double kStepInterval = 1, kWakeDelay = 4, kSaveInterval = 20;

    /// <summary>Share of the bots online that isn't playing.</summary>
    const double kFreeShare = 0.6;

    readonly RoomWorld mWorld;
    readonly RoomLoop mLoop;
    readonly Schedule mLater;
    readonly Random mChance;
    readonly PeopleRules mRules;
    readonly IReadOnlyList<Room> mRooms;
    readonly Func<string> mNewCode;
    readonly Dictionary<string, Neighbour> mPeople = [];
    readonly Dictionary<string, DateTimeOffset> mNextInvitation = [];
    DateTimeOffset mNextSave;
    bool mIsAwake, mIsLoading, mHasUnsavedChanges;

    public BotPresence(RoomWorld world, RoomLoop loop, IReadOnlyList<Room> rooms, Func<string> newCode)
    {
        mWorld = world;
        mLoop = loop;
        mRooms = rooms;
        mNewCode = newCode;
        mLater = new Schedule(world);
        // Bots get random numbers of their own, so that their moods don't change what a match does with the same seed.
        mChance = new Random(world.Chance.Next());
        mRules = world.Content.Rules.Read<PeopleRules>();
        world.Accounts.Poked += id => loop.Post(() => WakeSoon(id));
    }

    /// <summary>Called when a bot's status has changed, with its id, the status, the data for joining it and when it was last seen.</summary>
    internal Action<string, int, string, long>? Changed { get; set; }

    /// <summary>Called when a bot sends a message to a player, with the ids of both.</summary>
    internal Action<string, string, KeyValues>? MessageSent { get; set; }

    /// <summary>Returns the players who are signed in to the chat.</summary>
    internal Func<IEnumerable<ChatUser>> Users { get; set; } = () => [];

    public void Step() => mLater.Step();

    /// <summary>Called when a player signs in. If all their friends among the bots are offline, one comes online soon.</summary>
    internal void Greet(ChatUser user)
    {
        if (!mIsAwake)
        {
            Wake();
            return;
        }
        var friends = FriendsOf(user).ToList();
        if (friends.Count > 0 && friends.TrueForAll(friend => friend.Status == kOffline)) WakeSoon(friends[mChance.Next(friends.Count)].Account.Id);
        mNextInvitation.TryAdd(user.Id, mWorld.Now + DelayFrom(mRules.InviteEvery));
    }

    internal (int Status, string Text, long LastSeen) Of(string id) =>
        mPeople.TryGetValue(id, out Neighbour? person) ? (person.Status, person.Text, person.LastSeen) : (kOffline, "", 0);

    /// <summary>Called when a player becomes friends with a bot. The bot was just here for it, and soon comes online.</summary>
    internal void Befriend(string id)
    {
        if (!mPeople.TryGetValue(id, out Neighbour? person) || person.Status != kOffline) return;
        person.LastSeen = mWorld.Clock.UtcSeconds;
        WakeSoon(id);
    }

    /// <summary>Called when a player's client sends a request to a bot, which answers after a while.</summary>
    internal void ReceiveRequest(ChatUser from, string id, KeyValues message)
    {
        int type = message.GetInt(ChatCommands.MESSAGE_TYPE);
        bool mayAsk = type == kFriendRequest || from.Ties.Friends.Contains(id);
        if (!mayAsk || !mPeople.TryGetValue(id, out Neighbour? person)) return;
        switch (type)
        {
            case kFriendRequest: mLater.After(mRules.AcceptAfter[1] + kStepInterval, () => AnswerFriends(from)); break;
            case ChatCommands.ASKS_TO_PLAY:
                string room = Json.ReadObject(message.GetText(ChatCommands.REQUEST_DATA) ?? "")?.GetValueOrDefault("room") as string ?? "";
                double until = DelayFrom(mRules.ComeAfter).TotalSeconds * (person.Status == kOffline ? 2 : 1);
                mLater.After(until, () => Answer(from, person, room, message.GetText(ChatCommands.SIGNATURE) ?? ""));
                break;
        }
    }

    /// <summary>The plan for a room to which a bot has invited somebody, if the room hasn't been opened yet; otherwise null.</summary>
    internal RoomPlan? PlanFor(string code) => mPeople.Values.FirstOrDefault(person => person.Code == code && !person.HasArrived)?.Plan;

    void Wake()
    {
        if (mIsLoading || mIsAwake) return;
        mIsLoading = true;
        mLoop.Await(LoadAsync(), loaded =>
        {
            var (people, seen) = loaded;
            mIsLoading = false;
            mIsAwake = true;
            long now = mWorld.Clock.UtcSeconds;
            foreach (RoomPlayer account in people)
            {
                if (!mPeople.TryGetValue(account.Id, out Neighbour? person))
                {
                    long lastSeen = seen.TryGetValue(account.Id, out long at) ? at : now - mChance.Next(600, 200_000);
                    mPeople[account.Id] = person = new Neighbour(account) { LastSeen = lastSeen };
                    mHasUnsavedChanges = true;
                }
                DrawStatus(person);
                // The first change comes at a random time, so that not all bots change at once.
                person.Until = mWorld.Now + DelayFrom(mRules.StaysFor) * mChance.NextDouble();
            }
            foreach (ChatUser user in Users()) Greet(user);
            mLater.After(kStepInterval, Tick);
        }, () =>
        {
            mIsLoading = false;
            mLater.After(kWakeDelay, () =>
            {
                if (Users().Any()) Wake();
            });
        });
    }

    async Task<(IReadOnlyList<RoomPlayer> People, IReadOnlyDictionary<string, long> Seen)> LoadAsync() =>
        (await mWorld.Accounts.GetBotsAsync(), await mWorld.Accounts.GetBotsLastSeenAsync());

    /// <summary>Saves when bots were last seen, so that players find them unchanged after a restart.</summary>
    void SaveLastSeen()
    {
        if (!mHasUnsavedChanges || mWorld.Now < mNextSave) return;
        mHasUnsavedChanges = false;
        mNextSave = mWorld.Now + TimeSpan.FromSeconds(kSaveInterval);
        long now = mWorld.Clock.UtcSeconds;
        mLoop.Run(mWorld.Accounts.SaveBotsLastSeenAsync(mPeople.Values.ToDictionary(
            person => person.Account.Id, person => person.Status == kOffline ? person.LastSeen : now)));
    }

    void Tick()
    {
        DateTimeOffset now = mWorld.Now;
        SaveLastSeen();
        foreach (Neighbour person in mPeople.Values)
        {
            if (person.Code.Length > 0) FollowRoom(person);
            else if (person.Until <= now) DrawStatus(person);
        }
        var users = Users().ToList();
        foreach (Neighbour friend in users.SelectMany(FriendsOf).Distinct().Where(friend => friend.Code.Length == 0))
            if (mRooms.FirstOrDefault(room => room.HasSeatOf(friend.Account)) is { } room) Join(friend, room);
        foreach (ChatUser user in users)
            if (mNextInvitation.TryGetValue(user.Id, out DateTimeOffset due) && due <= now) InviteToPlay(user);
        // Players who have left in the meantime shouldn't be invited as soon as they come back.
        foreach (string gone in mNextInvitation.Where(next => next.Value <= now).Select(next => next.Key).ToList()) mNextInvitation.Remove(gone);
        mIsAwake = users.Count > 0;
        if (mIsAwake) mLater.After(kStepInterval, Tick);
        else mNextInvitation.Clear();
    }

    /// <summary>Gives a bot another status, drawn at random.</summary>
    void DrawStatus(Neighbour person)
    {
        double mood = mChance.NextDouble();
        person.Until = mWorld.Now + DelayFrom(mRules.StaysFor);
        int statusOnline = mood > mRules.Online * kFreeShare ? kInGame : kOnline;
        Set(person, mood > mRules.Online ? kOffline : statusOnline, "");
    }

    void WakeSoon(string id) => mLater.After(kWakeDelay + mChance.NextDouble() * kWakeDelay, () => WakeNow(id));

    /// <summary>Brings a bot online that is offline, for example because it answers somebody.</summary>
    internal void WakeNow(string id)
    {
        if (!mPeople.TryGetValue(id, out Neighbour? person) || person.Status != kOffline) return;
        person.Until = mWorld.Now + DelayFrom(mRules.StaysFor);
        Set(person, kOnline, "");
    }

    void Set(Neighbour person, int status, string text)
    {
        if (person.Status == status && person.Text == text) return;
        if (status == kOffline) person.LastSeen = mWorld.Clock.UtcSeconds;
        person.Status = status;
        person.Text = text;
        mHasUnsavedChanges = true;
        Changed?.Invoke(person.Account.Id, status, text, person.LastSeen);
    }

    /// <summary>Seats a bot in the room that it waits for, leaves it there for as long as the room keeps it, and then sends it home.</summary>
    void FollowRoom(Neighbour person)
    {
        Room? room = RoomOf(person.Code);
        if (room?.HasSeatOf(person.Account) == true)
        {
            person.HasArrived = true;
            if (room.IsPlaying) Set(person, kInGame, person.Text);
            return;
        }
        if (!person.HasArrived && room is not null && room.TakeIn(person.Account, room.Visitors.FirstOrDefault()?.Account?.Id ?? "")) return;
        if (!person.HasArrived && person.Until > mWorld.Now && room is null) return;
        person.Code = "";
        person.Plan = null;
        person.HasArrived = false;
        person.Until = mWorld.Now + DelayFrom(mRules.StaysFor);
        Set(person, kOnline, "");
    }

    /// <summary>
    /// Shows a bot as playing that fills a seat in somebody's match. Its friends can't join it there, since the match belongs to others.
    /// </summary>
    void Join(Neighbour person, Room room)
    {
        person.Code = room.Code;
        person.HasArrived = true;
        Set(person, kInGame, "");
    }

    Room? RoomOf(string code) => mRooms.FirstOrDefault(room => room.Code == code);

    void InviteToPlay(ChatUser user)
    {
        mNextInvitation[user.Id] = mWorld.Now + DelayFrom(mRules.InviteEvery);
        // Players only notice the invitation in time if they are on the home screen.
        var free = FriendsOf(user).Where(friend => friend.Status == kOnline && friend.Code.Length == 0).ToList();
        var plans = mRules.InviteTo.Select(mWorld.Events.ById).OfType<RoomPlan>().ToList();
        if (user.Status != kOnline || free.Count == 0 || plans.Count == 0) return;
        Neighbour host = free[mChance.Next(free.Count)];
        host.Plan = plans[mChance.Next(plans.Count)];
        host.Code = mNewCode();
        host.HasArrived = false;
        host.Until = mWorld.Now + TimeSpan.FromSeconds(ChatCommands.INVITATION_SECONDS);
        string link = LinkTo(host.Plan, host.Code);
        Set(host, kLobby, link);
        mLoop.Await(mWorld.Accounts.InviteAsync(host.Account.Id, user.Id, host.Code, link), signature =>
        {
            if (signature.Length > 0)
                MessageSent?.Invoke(host.Account.Id, user.Id, Request(ChatCommands.ASKS_TO_PLAY, kMatchType, host.Account.Id, user.Id, signature)
                    .PutUtf(ChatCommands.REQUEST_DATA, link).PutLong(ChatCommands.EXPIRES, mWorld.Clock.UtcSeconds + ChatCommands.INVITATION_SECONDS));
        });
    }

    void Answer(ChatUser from, Neighbour person, string code, string signature)
    {
        Room? room = RoomOf(code);
        // A bot in the middle of a match stays there.
        bool comes = person is { Status: not kInGame, Code.Length: 0 } && room is { IsPlaying: false } && room.Visitors.Any(v => v.Account!.Id == from.Id)
            && room.TakeIn(person.Account, from.Id);
        if (comes)
        {
            person.Code = code;
            person.HasArrived = true;
            Set(person, kLobby, LinkTo(room!.Plan, code));
        }
        mLoop.Run(mWorld.Accounts.SettleInvitationAsync(person.Account.Id, signature));
        MessageSent?.Invoke(person.Account.Id, from.Id,
            Request(kMatchAnswer, kMatchType, from.Id, person.Account.Id, signature).PutBool(ChatCommands.ANSWER, comes));
    }

    void AnswerFriends(ChatUser from) => mLoop.Await(mWorld.Accounts.LetBotsAnswerAsync(from.Id), answers =>
    {
        foreach ((string person, string signature) in answers)
            MessageSent?.Invoke(person, from.Id, Request(kFriendAnswer, kFriendType, from.Id, person, signature).PutBool(ChatCommands.ANSWER, true));
    });

    KeyValues Request(int kind, int type, string sender, string receiver, string signature) => new KeyValues(9)
        .PutInt(ChatCommands.MESSAGE_TYPE, kind).PutUtf(ChatCommands.SENDER, sender).PutUtf(ChatCommands.RECEIVER, receiver)
        .PutUtf(ChatCommands.SIGNATURE, signature).PutLong(ChatCommands.SAID_AT, mWorld.Clock.UtcSeconds).PutInt(ChatCommands.REQUEST_TYPE, type);

    static string LinkTo(RoomPlan plan, string code) => Json.Write(new Dictionary<string, object?>
    {
        ["view"] = "join",
        ["type"] = "mreq",
        ["room"] = code,
        ["data"] = new Dictionary<string, object?>
        {
            ["room"] = code,
            ["region"] = 0,
            ["mode"] = (int)plan.Mode,
            ["map"] = (int)plan.Map,
            ["canPlay"] = true,
            ["isSpectator"] = false,
            ["eventId"] = "",
        },
    });

    IEnumerable<Neighbour> FriendsOf(ChatUser user) => user.Ties.Friends.Select(mPeople.GetValueOrDefault).OfType<Neighbour>();

    TimeSpan DelayFrom(IReadOnlyList<int> seconds) => TimeSpan.FromSeconds(seconds[0] + mChance.NextDouble() * (seconds[1] - seconds[0]));

    sealed class Neighbour(RoomPlayer account)
    {
        public RoomPlayer Account => account;
        public int Status { get; set; }
        public string Text { get; set; } = "";
        public long LastSeen { get; set; }
        public DateTimeOffset Until { get; set; }

        /// <summary>Code of the room that the bot waits for or sits in; empty if there is none.</summary>
        public string Code { get; set; } = "";
        public RoomPlan? Plan { get; set; }
        public bool HasArrived { get; set; }
    }
}
