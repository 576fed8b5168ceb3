using Protocol;
using Protocol.Rooms;
using Server.Rooms;

namespace Server.Chat;

/// <summary>What bots do outside matches: they go online and offline, invite their friends to play, and come when they are invited.</summary>
/// <remarks>They only do so while a player is signed in to the chat.</remarks>
public sealed class BotPresence
{
    /// <summary>Statuses as clients number them.</summary>
    internal const int kOffline = 0, kOnline = 1, kLobby = 2, kInGame = 5;

    /// <summary>Types of messages to one player, beside those in <see cref="ChatCommands"/>.</summary>
    const int kFriendRequest = 1, kFriendAnswer = 3, kMatchAnswer = 6;

    /// <summary>What a request or an answer is about: friendship, or joining a room.</summary>
    const int kFriendType = (int)Api.RequestType.Friend, kMatchType = (int)Api.RequestType.Match;

    /// <summary>Seconds between two calls of <see cref="Tick"/>.</summary>
    const double kTickInterval = 1;

    /// <summary>Shortest time from a poke, a new friendship or a friend's sign-in until a bot comes online, in seconds. The longest is twice as long.</summary>
    const double kWakeDelay = 4;

    /// <summary>Seconds until the bots are loaded again if that has failed.</summary>
    const double kLoadRetryDelay = 4;

    /// <summary>Shortest time between two saves of when bots were last seen, in seconds.</summary>
    const double kSaveInterval = 20;

    /// <summary>Share of the online bots that aren't in a match.</summary>
    const double kFreeShare = 0.6;

    /// <summary>Range of the seconds since a bot was last seen. They are drawn at random for bots whose last time online isn't saved yet.</summary>
    const int kShortestAbsence = 600, kLongestAbsence = 200_000;

    readonly RoomWorld mWorld;
    readonly RoomLoop mLoop;
    readonly Schedule mLater;
    readonly Random mChance;
    readonly PeopleRules mRules;
    readonly IReadOnlyList<Room> mRooms;
    readonly Func<string> mNewCode;
    readonly Dictionary<string, BotState> mBots = [];
    readonly Dictionary<string, DateTimeOffset> mNextInvitation = [];
    DateTimeOffset mNextSave;
    bool mIsRunning, mIsLoading, mHasUnsavedChanges;

    public BotPresence(RoomWorld world, RoomLoop loop, IReadOnlyList<Room> rooms, Func<string> newCode)
    {
        mWorld = world;
        mLoop = loop;
        mRooms = rooms;
        mNewCode = newCode;
        mLater = new Schedule(world);
        // These random numbers are separate from those of the matches, so that matches with the same seed stay the same.
        mChance = new Random(world.Chance.Next());
        mRules = world.Content.Rules.Read<PeopleRules>();
        world.Accounts.Poked += id => loop.Post(() => WakeSoon(id));
    }

    /// <summary>Called when a bot's status has changed, with its id, the status, the data for joining it and when it was last seen.</summary>
    internal Action<string, int, string, long>? Changed { get; set; }

    /// <summary>Called when a bot sends a message to a player, with the bot's id, the player's id and the message.</summary>
    internal Action<string, string, KeyValues>? MessageSent { get; set; }

    /// <summary>Returns the players who are signed in to the chat.</summary>
    internal Func<IEnumerable<ChatUser>> Users { get; set; } = () => [];

    public void Step() => mLater.Step();

    /// <summary>Called when a player signs in. Loads the bots if they aren't running.</summary>
    internal void Greet(ChatUser user)
    {
        if (mIsRunning) Welcome(user);
        // Once the bots are loaded, Start welcomes all players who are signed in.
        else Load();
    }

    /// <summary>Plans a bot's next invitation to the player and, if all their friends among the bots are offline, lets one come online soon.</summary>
    void Welcome(ChatUser user)
    {
        var friends = FriendsOf(user).ToList();
        bool areAllOffline = friends.TrueForAll(friend => friend.Status == kOffline);
        if (friends.Count > 0 && areAllOffline) WakeSoon(friends[mChance.Next(friends.Count)].Account.Id);
        mNextInvitation.TryAdd(user.Id, mWorld.Now + DelayFrom(mRules.InviteEvery));
    }

    internal (int Status, string Text, long LastSeen) Of(string id) =>
        mBots.TryGetValue(id, out BotState? bot) ? (bot.Status, bot.Text, bot.LastSeen) : (kOffline, "", 0);

    /// <summary>Called when a player becomes friends with a bot. An offline bot counts as seen now, and soon comes online.</summary>
    internal void Befriend(string id)
    {
        if (!mBots.TryGetValue(id, out BotState? bot) || bot.Status != kOffline) return;
        bot.LastSeen = mWorld.Clock.UtcSeconds;
        WakeSoon(id);
    }

    /// <summary>Called when a player sends a message to a bot. The bot answers friend requests and invitations to play, after a while.</summary>
    internal void ReceiveRequest(ChatUser from, string id, KeyValues message)
    {
        int type = message.GetInt(ChatCommands.MESSAGE_TYPE);
        bool mayAsk = type == kFriendRequest || from.Ties.Friends.Contains(id);
        if (!mayAsk || !mBots.TryGetValue(id, out BotState? bot)) return;
        switch (type)
        {
            case kFriendRequest:
                // The backend has drawn the time at which the bot accepts. A second after the longest possible delay, that time has come.
                double longestDelay = mRules.AcceptAfter[1];
                mLater.After(longestDelay + 1, () => AnswerFriends(from));
                break;
            case ChatCommands.ASKS_TO_PLAY:
                Dictionary<string, object?>? link = Json.ReadObject(message.GetText(ChatCommands.REQUEST_DATA));
                string room = link?.GetValueOrDefault("room") as string ?? "";
                double delay = DelayFrom(mRules.ComeAfter).TotalSeconds;
                if (bot.Status == kOffline) delay *= 2;
                mLater.After(delay, () => Answer(from, bot, room, message.GetText(ChatCommands.SIGNATURE) ?? ""));
                break;
        }
    }

    /// <summary>The plan for the room to which a bot has invited a player; null if no bot waits for a room with this code.</summary>
    internal RoomPlan? PlanFor(string code) => mBots.Values.FirstOrDefault(bot => bot.Code == code && !bot.HasArrived)?.Plan;

    /// <summary>Loads the bots and starts them, unless they are running. They stop when no player is signed in any more.</summary>
    void Load()
    {
        if (mIsLoading || mIsRunning) return;
        mIsLoading = true;
        mLoop.Await(LoadAsync(), loaded => Start(loaded.Accounts, loaded.LastSeen), otherwise: RetryLater);
    }

    void Start(IReadOnlyList<RoomPlayer> accounts, IReadOnlyDictionary<string, long> savedLastSeen)
    {
        mIsLoading = false;
        mIsRunning = true;
        long now = mWorld.Clock.UtcSeconds;
        foreach (RoomPlayer account in accounts)
        {
            if (!mBots.TryGetValue(account.Id, out BotState? bot))
            {
                long lastSeen = savedLastSeen.TryGetValue(account.Id, out long saved) ? saved : now - mChance.Next(kShortestAbsence, kLongestAbsence);
                bot = new BotState(account) { LastSeen = lastSeen };
                mBots[account.Id] = bot;
                mHasUnsavedChanges = true;
            }
            DrawStatus(bot);
            // The first change comes at a random time, so that not all bots change at once.
            bot.Until = mWorld.Now + DelayFrom(mRules.StaysFor) * mChance.NextDouble();
        }
        foreach (ChatUser user in Users()) Welcome(user);
        mLater.After(kTickInterval, Tick);
    }

    void RetryLater()
    {
        mIsLoading = false;
        mLater.After(kLoadRetryDelay, () =>
        {
            if (Users().Any()) Load();
        });
    }

    async Task<(IReadOnlyList<RoomPlayer> Accounts, IReadOnlyDictionary<string, long> LastSeen)> LoadAsync() =>
        (await mWorld.Accounts.GetBotsAsync(), await mWorld.Accounts.GetBotsLastSeenAsync());

    /// <summary>Saves when bots were last seen. Does nothing if no status has changed, or if the last save was only a short time ago.</summary>
    void SaveLastSeen()
    {
        if (!mHasUnsavedChanges || mWorld.Now < mNextSave) return;
        mHasUnsavedChanges = false;
        mNextSave = mWorld.Now + TimeSpan.FromSeconds(kSaveInterval);
        long now = mWorld.Clock.UtcSeconds;
        var lastSeen = mBots.Values.ToDictionary(bot => bot.Account.Id, bot => bot.Status == kOffline ? bot.LastSeen : now);
        mLoop.Run(mWorld.Accounts.SaveBotsLastSeenAsync(lastSeen));
    }

    void Tick()
    {
        DateTimeOffset now = mWorld.Now;
        SaveLastSeen();
        foreach (BotState bot in mBots.Values)
        {
            if (bot.HasRoom) FollowRoom(bot);
            else if (bot.Until <= now) DrawStatus(bot);
        }
        var users = Users().ToList();
        ShowFriendsInRooms(users);
        SendDueInvitations(users, now);
        mIsRunning = users.Count > 0;
        if (mIsRunning) mLater.After(kTickInterval, Tick);
        else mNextInvitation.Clear();
    }

    /// <summary>
    /// Changes the status of bots to "in a match" if a room has filled a seat with them. Only checks the friends of players who are signed in to the chat,
    /// since a bot's status is sent only to its friends.
    /// </summary>
    void ShowFriendsInRooms(List<ChatUser> users)
    {
        var friends = users.SelectMany(FriendsOf).Distinct();
        foreach (BotState friend in friends.Where(friend => !friend.HasRoom))
            if (mRooms.FirstOrDefault(room => room.HasSeatOf(friend.Account)) is { } room) ShowAsPlaying(friend, room);
    }

    void SendDueInvitations(List<ChatUser> users, DateTimeOffset now)
    {
        foreach (ChatUser user in users)
        {
            bool isDue = mNextInvitation.TryGetValue(user.Id, out DateTimeOffset due) && due <= now;
            if (!isDue) continue;
            mNextInvitation[user.Id] = mWorld.Now + DelayFrom(mRules.InviteEvery);
            InviteToPlay(user);
        }
        // For all players who are signed in, the next invitation is now in the future. Those that are still due belong to players who have left, and who
        // shouldn't be invited as soon as they come back.
        var playersGone = mNextInvitation.Where(next => next.Value <= now).Select(next => next.Key).ToList();
        foreach (string gone in playersGone) mNextInvitation.Remove(gone);
    }

    /// <summary>Draws a status for a bot, and how long it lasts.</summary>
    void DrawStatus(BotState bot)
    {
        double draw = mChance.NextDouble();
        bot.Until = mWorld.Now + DelayFrom(mRules.StaysFor);
        int status = kOnline;
        if (draw > mRules.Online) status = kOffline;
        else if (draw > mRules.Online * kFreeShare) status = kInGame;
        Set(bot, status, text: "");
    }

    void WakeSoon(string id) => mLater.After(kWakeDelay + mChance.NextDouble() * kWakeDelay, () => WakeNow(id));

    /// <summary>Brings an offline bot online, for example because it answers a player.</summary>
    internal void WakeNow(string id)
    {
        if (!mBots.TryGetValue(id, out BotState? bot) || bot.Status != kOffline) return;
        bot.Until = mWorld.Now + DelayFrom(mRules.StaysFor);
        Set(bot, kOnline, text: "");
    }

    void Set(BotState bot, int status, string text)
    {
        if (bot.Status == status && bot.Text == text) return;
        if (status == kOffline) bot.LastSeen = mWorld.Clock.UtcSeconds;
        bot.Status = status;
        bot.Text = text;
        mHasUnsavedChanges = true;
        Changed?.Invoke(bot.Account.Id, status, text, bot.LastSeen);
    }

    /// <summary>
    /// Seats a bot in the room that it waits for, and leaves it there for as long as the room keeps it. After that, or if nobody opens the room in time
    /// or the room doesn't take the bot, the bot is free again.
    /// </summary>
    void FollowRoom(BotState bot)
    {
        Room? room = RoomOf(bot.Code);
        if (room is null)
        {
            // The invited friend opens the room, and may still come.
            bool isStillWaiting = !bot.HasArrived && bot.Until > mWorld.Now;
            if (!isStillWaiting) LeaveRoom(bot);
            return;
        }
        if (room.HasSeatOf(bot.Account))
        {
            bot.HasArrived = true;
            if (room.IsPlaying) Set(bot, kInGame, bot.Text);
            return;
        }
        // A bot that has lost its seat doesn't try to get another.
        bool getsSeat = !bot.HasArrived && SitDown(bot, room);
        if (!getsSeat) LeaveRoom(bot);
    }

    /// <summary>Seats a bot in the room to which it has invited a friend. Returns false if the room doesn't take the bot.</summary>
    static bool SitDown(BotState bot, Room room)
    {
        // The room was opened when the invited friend came, so that is its first visitor.
        string friendId = room.Visitors.FirstOrDefault()?.Account?.Id ?? "";
        return room.TakeIn(bot.Account, friendId);
    }

    /// <summary>Makes the bot free again.</summary>
    void LeaveRoom(BotState bot)
    {
        bot.Code = "";
        bot.Plan = null;
        bot.HasArrived = false;
        bot.Until = mWorld.Now + DelayFrom(mRules.StaysFor);
        Set(bot, kOnline, text: "");
    }

    /// <summary>Shows that a bot is playing because it fills a seat in a room. Its friends can't join it there.</summary>
    void ShowAsPlaying(BotState bot, Room room)
    {
        bot.Code = room.Code;
        bot.HasArrived = true;
        Set(bot, kInGame, text: "");
    }

    Room? RoomOf(string code) => mRooms.FirstOrDefault(room => room.Code == code);

    /// <summary>Lets a free bot invite a friend to play. Does nothing if there is no free bot, or if the player isn't in the menus.</summary>
    void InviteToPlay(ChatUser user)
    {
        var free = FriendsOf(user).Where(friend => friend.Status == kOnline && !friend.HasRoom).ToList();
        var plans = mRules.InviteTo.Select(mWorld.Events.ById).OfType<RoomPlan>().ToList();
        // Players only notice the invitation in time if they are in the menus. The status is the same on all screens there, not only on the home screen.
        bool isOnHomeScreen = user.Status == kOnline;
        if (!isOnHomeScreen || free.Count == 0 || plans.Count == 0) return;
        BotState host = free[mChance.Next(free.Count)];
        host.Plan = plans[mChance.Next(plans.Count)];
        host.Code = mNewCode();
        host.HasArrived = false;
        host.Until = mWorld.Now + TimeSpan.FromSeconds(ChatCommands.INVITATION_SECONDS);
        string link = LinkTo(host.Plan, host.Code);
        Set(host, kLobby, link);
        mLoop.Await(mWorld.Accounts.InviteAsync(host.Account.Id, user.Id, host.Code, link), signature =>
        {
            bool areStillFriends = signature.Length > 0;
            if (!areStillFriends) return;
            KeyValues invitation = Request(ChatCommands.ASKS_TO_PLAY, kMatchType, host.Account.Id, user.Id, signature)
                .PutUtf(ChatCommands.REQUEST_DATA, link)
                .PutLong(ChatCommands.EXPIRES, mWorld.Clock.UtcSeconds + ChatCommands.INVITATION_SECONDS);
            MessageSent?.Invoke(host.Account.Id, user.Id, invitation);
        });
    }

    /// <summary>Lets a bot answer a player's invitation into a room. The bot accepts if it is free and gets a seat there.</summary>
    void Answer(ChatUser from, BotState bot, string code, string signature)
    {
        Room? room = RoomOf(code);
        // A bot in the middle of a match stays there.
        bool isFree = bot is { Status: not kInGame, HasRoom: false };
        bool canCome = isFree && room is { IsPlaying: false } && room.Visitors.Any(visitor => visitor.Account!.Id == from.Id);
        bool comes = canCome && room!.TakeIn(bot.Account, from.Id);
        if (comes)
        {
            bot.Code = code;
            bot.HasArrived = true;
            Set(bot, kLobby, LinkTo(room!.Plan, code));
        }
        mLoop.Run(mWorld.Accounts.SettleInvitationAsync(bot.Account.Id, signature));
        KeyValues answer = Request(kMatchAnswer, kMatchType, from.Id, bot.Account.Id, signature).PutBool(ChatCommands.ANSWER, comes);
        MessageSent?.Invoke(bot.Account.Id, from.Id, answer);
    }

    void AnswerFriends(ChatUser from) => mLoop.Await(mWorld.Accounts.LetBotsAnswerAsync(from.Id), answers =>
    {
        foreach ((string bot, string signature) in answers)
            MessageSent?.Invoke(bot, from.Id, Request(kFriendAnswer, kFriendType, from.Id, bot, signature).PutBool(ChatCommands.ANSWER, true));
    });

    /// <summary>Creates a request or the answer to one. An answer names the sender and receiver of the request.</summary>
    KeyValues Request(int messageType, int requestType, string sender, string receiver, string signature) => new KeyValues(capacity: 9)
        .PutInt(ChatCommands.MESSAGE_TYPE, messageType).PutUtf(ChatCommands.SENDER, sender).PutUtf(ChatCommands.RECEIVER, receiver)
        .PutUtf(ChatCommands.SIGNATURE, signature).PutLong(ChatCommands.SAID_AT, mWorld.Clock.UtcSeconds).PutInt(ChatCommands.REQUEST_TYPE, requestType);

    static string LinkTo(RoomPlan plan, string code) => Json.Write(new Dictionary<string, object?>
    {
        ["view"] = "join",
        ["type"] = "mreq",
        ["room"] = code,
        ["data"] = new Dictionary<string, object?>
        {
            ["room"] = code,
            // Clients don't read the region.
            ["region"] = 0,
            ["mode"] = (int)plan.Mode,
            ["map"] = (int)plan.Map,
            ["canPlay"] = true,
            ["isSpectator"] = false,
            ["eventId"] = "",
        },
    });

    IEnumerable<BotState> FriendsOf(ChatUser user) => user.Ties.Friends.Select(mBots.GetValueOrDefault).OfType<BotState>();

    /// <summary>Draws a delay at random between the two ends of a range.</summary>
    TimeSpan DelayFrom(IReadOnlyList<int> seconds) => TimeSpan.FromSeconds(seconds[0] + mChance.NextDouble() * (seconds[1] - seconds[0]));

    /// <summary>What a bot is doing outside matches.</summary>
    sealed class BotState(RoomPlayer account)
    {
        public RoomPlayer Account => account;
        public int Status { get; set; }
        /// <summary>Link with which friends can join the bot; empty if they can't.</summary>
        public string Text { get; set; } = "";

        /// <summary>When the bot was last online, in Unix seconds. Only kept up to date while the bot is offline.</summary>
        public long LastSeen { get; set; }

        /// <summary>When the bot changes its status or, if it waits for a room, when it stops waiting.</summary>
        public DateTimeOffset Until { get; set; }

        /// <summary>Code of the room that the bot waits for or sits in; empty if there is none.</summary>
        public string Code { get; set; } = "";
        public bool HasRoom => Code.Length > 0;

        /// <summary>The plan for the room to which the bot has invited a player; null if there is none.</summary>
        public RoomPlan? Plan { get; set; }
        /// <summary>True once the bot sits in the room.</summary>
        public bool HasArrived { get; set; }
    }
}
