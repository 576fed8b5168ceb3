using Protocol;
using Server.Rooms;

namespace Server.Chat;

/// <summary>The text chat. Shows friends each other's status, manages the channels and passes messages from one player to another.</summary>
public sealed class ChatHub
{
    const int kLongestId = 64, kLongestStatusText = 1000;
    const int kMostFollowed = 1000, kMostChannels = 1000, kMaxPublicChannels = 10, kPrivateMessagesPerMinute = 60, kMaxLastSeen = 10_000;

    /// <summary>
    /// Messages per minute that one player gets from all strangers together. Friend requests beyond that still appear in the list of open requests.
    /// </summary>
    const int kStrangerMessagesPerMinute = 20;

    /// <summary>
    /// Bytes charged to a player who enters or leaves a channel of friends, for each reader who is notified. This is far more than the message
    /// takes, so that nobody can flood a friend by entering and leaving without end.
    /// </summary>
    const int kBytesPerReader = 10_000;

    /// <summary>Type of a message that contains text for a channel. The other types are sent from one player to another.</summary>
    const int kTextType = 0;

    /// <summary>Parts in the name of a channel of two friends: both player ids and the ending.</summary>
    const int kFriendsNameParts = 3;

    readonly RoomWorld mWorld;
    readonly RoomLoop mLoop;
    readonly Schedule mLater;
    readonly PeopleRules mBotRules;
    readonly TextLimits mTexts;
    readonly Dictionary<string, ChatUser> mUsers = [];
    readonly Dictionary<string, ChatChannel> mChannels = [];
    readonly BotPresence mBots;

    /// <summary>When players last left the chat, in Unix seconds.</summary>
    readonly Dictionary<string, long> mLastSeen = [];

    public ChatHub(RoomWorld world, RoomLoop loop, BotPresence bots)
    {
        mBots = bots;
        bots.Users = () => mUsers.Values;
        bots.Changed = SendStatusOfBot;
        bots.MessageSent = SendMessageOfBot;
        mWorld = world;
        mLoop = loop;
        mLater = new Schedule(world);
        mBotRules = world.Content.Rules.Read<PeopleRules>();
        mTexts = new TextLimits(world.Content);
        world.Accounts.LineForgotten += (channel, number) => loop.Post(() => mChannels.GetValueOrDefault(channel)?.Forget(number));
        world.Accounts.TiesChanged += (id, hasNewOwnLists) => loop.Post(() => RefreshTies(id, hasNewOwnLists));
    }

    /// <summary>Called with the id of a player who has left the chat, or who reports a status other than "in a match".</summary>
    public Action<string>? LeftMatch { get; init; }

    /// <summary>Called when a player invites another player or a bot to play, with the ids of both.</summary>
    public Action<string, string>? InvitedToPlay { get; init; }

    /// <summary>Called with the ids of two new friends, in both orders, and possibly more than once.</summary>
    public Action<string, string>? BecameFriends { get; init; }

    /// <summary>Whether two players are friends, as last read from the backend. Always false while the first player isn't signed in to the chat.</summary>
    public bool AreFriends(string playerId, string other) => mUsers.TryGetValue(playerId, out ChatUser? user) && user.Ties.Friends.Contains(other);

    public void Step()
    {
        mLater.Step();
        mBots.Step();
        // Each player is charged for what is sent to their friends.
        foreach (ChatUser user in mUsers.Values.Where(user => user.HasNewStatus)) user.Visitor.Bill.RunAndCharge(() => SendStatusToFriends(user));
    }

    /// <summary>Signs a player in to the chat. An older connection of theirs is closed, but friends don't see them go offline.</summary>
    public void Welcome(Visitor visitor, KeyValues login)
    {
        string id = visitor.Account!.Id;
        if (mUsers.Remove(id, out ChatUser? old))
        {
            LeaveAll(old);
            old.Visitor.Link.Close("Signed in elsewhere");
        }
        var user = new ChatUser(visitor) { Status = login.GetInt(ChatCommands.STATUS_CODE), Text = Shorten(login.GetText(ChatCommands.STATUS_TEXT)) };
        mUsers[id] = user;
        ReadTies(user, () => mBots.Greet(user));
    }

    public void Receive(Visitor visitor, string command, KeyValues data)
    {
        if (UserOf(visitor) is not { } user) return;
        switch (command)
        {
            case ChatCommands.STATUS:
                user.Status = data.GetInt(ChatCommands.STATUS_CODE);
                user.Text = Shorten(data.GetText(ChatCommands.STATUS_TEXT));
                user.HasNewStatus = true;
                if (user.Status != BotPresence.kInGame) LeftMatch?.Invoke(user.Id);
                break;
            case ChatCommands.FOLLOW: Follow(user, data.GetTexts(ChatCommands.PLAYER_IDS) ?? []); break;
            case ChatCommands.UNFOLLOW: user.Followed.ExceptWith(data.GetTexts(ChatCommands.PLAYER_IDS) ?? []); break;
            case ChatCommands.PRIVATE: Deliver(user, data); break;
            // The friendship may be newer than what is known here.
            case ChatCommands.JOIN: ReadTies(user, () => Join(user, data.GetObjects(ChatCommands.CHANNELS) ?? [])); break;
            case ChatCommands.LEAVE:
                foreach (string name in data.GetTexts(ChatCommands.CHANNELS) ?? [])
                    if (mChannels.TryGetValue(name, out ChatChannel? channel)) Leave(user, channel);
                break;
            case ChatCommands.PUBLISH: Publish(user, data); break;
        }
    }

    public void Gone(Visitor visitor)
    {
        if (UserOf(visitor) is not { } user) return;
        mUsers.Remove(user.Id);
        LeaveAll(user);
        user.Status = BotPresence.kOffline;
        user.Text = "";
        mLastSeen[user.Id] = mWorld.Clock.UtcSeconds;
        if (mLastSeen.Count > kMaxLastSeen) mLastSeen.Remove(mLastSeen.MinBy(seen => seen.Value).Key);
        SendStatusToFriends(user);
        LeftMatch?.Invoke(user.Id);
    }

    /// <summary>The player who is signed in to the chat with this connection; null if there is none, or if the player has signed in again since.</summary>
    ChatUser? UserOf(Visitor visitor)
    {
        if (visitor.Account is not { } account) return null;
        ChatUser? user = mUsers.GetValueOrDefault(account.Id);
        return user?.Visitor == visitor ? user : null;
    }

    bool IsHere(ChatUser user) => mUsers.GetValueOrDefault(user.Id) == user;

    /// <summary>Reads the player's friends and blocks from the backend, then calls `then`. If the player leaves meanwhile, nothing happens.</summary>
    void ReadTies(ChatUser user, Action then)
    {
        user.TiesRequested++;
        int request = user.TiesRequested;
        mLoop.Await(mWorld.Accounts.TiesOfAsync(user.Id), ties =>
        {
            if (!IsHere(user)) return;
            // On a busy server, an older answer may arrive after a newer one.
            if (request > user.TiesAnswered) UpdateTies(user, ties, isFirst: user.TiesAnswered == 0);
            user.TiesAnswered = Math.Max(request, user.TiesAnswered);
            then();
        });
    }

    /// <summary>Called when the backend reports that a player's friends or blocks have changed.</summary>
    void RefreshTies(string id, bool hasNewOwnLists)
    {
        if (!mUsers.TryGetValue(id, out ChatUser? user)) return;
        ReadTies(user, () =>
        {
            // Players don't learn that somebody has blocked or unblocked them.
            if (hasNewOwnLists) user.Visitor.Send(ChatCommands.TIES, new KeyValues());
        });
    }

    /// <param name="isFirst">True for the first answer after the player has signed in. The friends in it aren't new ones.</param>
    void UpdateTies(ChatUser user, ChatTies ties, bool isFirst)
    {
        ChatTies old = user.Ties;
        user.Ties = ties;
        foreach (string id in ties.Friends)
        {
            if (old.Friends.Contains(id)) continue;
            if (!isFirst) Befriend(user.Id, id);
            if (mUsers.TryGetValue(id, out ChatUser? friend))
            {
                SendStatus(friend, user);
                SendStatus(user, friend);
            }
            else SendStatusOfAbsent(user, id);
        }
        foreach (string id in old.Friends)
            if (!ties.Friends.Contains(id) && mUsers.TryGetValue(id, out ChatUser? stranger)) Separate(user, stranger);
    }

    void Befriend(string one, string other)
    {
        // Only matters if the other one is a bot.
        mBots.Befriend(other);
        BecameFriends?.Invoke(one, other);
        BecameFriends?.Invoke(other, one);
    }

    /// <summary>Separates two players who are no longer friends. They no longer see each other's status, nor read their common channel.</summary>
    void Separate(ChatUser one, ChatUser other)
    {
        foreach ((ChatUser reader, ChatUser about) in new[] { (one, other), (other, one) })
        {
            if (reader.Followed.Contains(about.Id)) SendStatus(reader, about.Id, BotPresence.kOffline, text: "");
            var common = reader.Channels.Where(channel => channel.IsOfFriends && FriendOf(reader.Id, channel.Name) == about.Id).ToList();
            foreach (ChatChannel channel in common) Leave(reader, channel);
        }
    }

    void Follow(ChatUser user, string[] ids)
    {
        foreach (string id in ids)
        {
            if (user.Followed.Count >= kMostFollowed) return;
            if (id.Length > kLongestId) continue;
            bool isNew = user.Followed.Add(id);
            if (!isNew) continue;
            if (mUsers.TryGetValue(id, out ChatUser? friend)) SendStatus(user, friend);
            else SendStatusOfAbsent(user, id);
        }
    }

    /// <summary>Sends the status of a friend who isn't signed in to the chat: a bot, or a player who was here before.</summary>
    void SendStatusOfAbsent(ChatUser reader, string id)
    {
        if (!reader.SeesStatusOf(id)) return;
        if (BotAccounts.IsBot(id))
        {
            var (status, text, lastSeen) = mBots.Of(id);
            SendStatus(reader, id, status, text, lastSeen);
        }
        else if (mLastSeen.TryGetValue(id, out long at)) SendStatus(reader, id, BotPresence.kOffline, text: "", at);
    }

    void SendStatusOfBot(string id, int status, string text, long lastSeen)
    {
        foreach (ChatUser user in mUsers.Values)
            if (user.SeesStatusOf(id)) SendStatus(user, id, status, text, lastSeen);
    }

    void SendMessageOfBot(string id, string receiver, KeyValues message)
    {
        if (mUsers.TryGetValue(receiver, out ChatUser? user) && !user.Ties.Blocked.Contains(id)) SendMessage(user, id, message);
    }

    void Deliver(ChatUser from, KeyValues data)
    {
        if (!from.PrivateMessages.TryCount(mWorld.Now, kPrivateMessagesPerMinute, seconds: 60)) return;
        if (data.GetObject(ChatCommands.MESSAGE) is not { } message) return;
        DisconnectIfBanned(from);
        string receiver = data.GetText(ChatCommands.PLAYER_ID) ?? "";
        int type = message.GetInt(ChatCommands.MESSAGE_TYPE);
        if (type == ChatCommands.ASKS_TO_PLAY) InvitedToPlay?.Invoke(from.Id, receiver);
        if (BotAccounts.IsBot(receiver)) mBots.ReceiveRequest(from, receiver, message);
        if (!mUsers.TryGetValue(receiver, out ChatUser? to)) return;
        // Each list names blocks in both directions, but the list of one of the two may not have been read yet.
        if (to.Ties.Blocked.Contains(from.Id) || from.Ties.Blocked.Contains(to.Id)) return;
        if (!to.Ties.Friends.Contains(from.Id))
        {
            // Only friends may ask what somebody is doing, or show a text on their screen.
            if (type is ChatCommands.ASKS_STATUS or ChatCommands.INVITES) return;
            if (!to.FromStrangers.TryCount(mWorld.Now, kStrangerMessagesPerMinute, seconds: 60)) return;
        }
        Correct(message, from.Id, receiver);
        SendMessage(to, from.Id, message);
    }

    /// <summary>Corrects what a changed client may have written into a message to another player.</summary>
    static void Correct(KeyValues message, string from, string receiver)
    {
        CorrectNumber(message, ChatCommands.MESSAGE_TYPE);
        CorrectNumber(message, ChatCommands.REQUEST_TYPE);
        // Between two players there is only one friend request, however often it is sent under other signatures. The 0 lets it never expire.
        if (message.GetInt(ChatCommands.REQUEST_TYPE) == (int)Api.RequestType.Friend)
            message.PutUtf(ChatCommands.SIGNATURE, Requests.ToBeFriends(from, receiver).Signature).PutLong(ChatCommands.EXPIRES, 0);
        // The sender is known from the connection, whatever the message says. An answer still names who sent the request and who received it, so
        // there the player who answers is the receiver.
        bool isAnswer = message.Has(ChatCommands.ANSWER) && message.Has(ChatCommands.RECEIVER);
        if (isAnswer) message.PutUtf(ChatCommands.RECEIVER, from);
        else message.PutUtf(ChatCommands.SENDER, from);
    }

    /// <summary>Writes a number back as the server reads it. The receiver's client could otherwise read another one, for example from a text.</summary>
    static void CorrectNumber(KeyValues message, string key)
    {
        if (message.Has(key)) message.PutInt(key, message.GetInt(key));
    }

    static void SendMessage(ChatUser to, string from, KeyValues message) =>
        to.Visitor.Send(ChatCommands.PRIVATE, new KeyValues(capacity: 2).PutUtf(ChatCommands.PLAYER_ID, from).PutObject(ChatCommands.MESSAGE, message));

    /// <summary>
    /// Asks the backend whether the player was banned after signing in, and then disconnects them. Messages that they send until the answer comes are still
    /// delivered.
    /// </summary>
    void DisconnectIfBanned(ChatUser user) => mLoop.Await(mWorld.Accounts.AdmitAsync(user.Visitor.Account!, eventId: ""), admission =>
    {
        if (admission == Admission.Banned) user.Visitor.TurnAway(admission);
    });

    void SendStatusToFriends(ChatUser user)
    {
        user.HasNewStatus = false;
        foreach (string id in user.Ties.Friends)
            if (mUsers.TryGetValue(id, out ChatUser? other)) SendStatus(other, user);
    }

    void SendStatus(ChatUser reader, ChatUser about)
    {
        // If the friends of only one of the two have been read so far, UpdateTies sends the status later.
        if (reader.SeesStatusOf(about.Id) && about.Ties.Friends.Contains(reader.Id))
            SendStatus(reader, about.Id, about.Status, about.Text, mLastSeen.GetValueOrDefault(about.Id));
    }

    /// <param name="lastSeen">When the player was last online, in Unix seconds. Only sent if the player is offline and the time is known.</param>
    static void SendStatus(ChatUser reader, string about, int status, string text, long lastSeen = 0)
    {
        KeyValues data = new KeyValues(capacity: 4).PutUtf(ChatCommands.PLAYER_ID, about).PutInt(ChatCommands.STATUS_CODE, status)
            .PutUtf(ChatCommands.STATUS_TEXT, text);
        if (status == BotPresence.kOffline && lastSeen > 0) data.PutLong(ChatCommands.LAST_SEEN, lastSeen);
        reader.Visitor.Send(ChatCommands.STATUS, data);
    }

    static string Shorten(string? text)
    {
        if (text is null) return "";
        return text.Length > kLongestStatusText ? text[..kLongestStatusText] : text;
    }

    void Join(ChatUser user, KeyValues[] requests)
    {
        int publicChannels = user.Channels.Count(channel => !channel.IsOfFriends);
        // The answer for a channel may contain many messages, so a channel that is named several times is answered only once.
        foreach (KeyValues request in requests.DistinctBy(request => request.GetText(ChatCommands.CHANNEL)))
        {
            string name = request.GetText(ChatCommands.CHANNEL) ?? "";
            if (user.Channels.Count >= kMostChannels || !MayRead(user, name)) continue;
            bool isPublic = FriendOf(user.Id, name) is null;
            if (isPublic)
            {
                publicChannels++;
                if (publicChannels > kMaxPublicChannels) continue;
            }
            Open(name, channel => Join(user, channel, after: request.GetLong(ChatCommands.NUMBER)));
        }
    }

    static bool MayRead(ChatUser user, string name)
    {
        bool isOfCountry = name.Length == 2 && name.All(char.IsAsciiLetterUpper);
        if (name == ChatCommands.GLOBAL || isOfCountry) return true;
        return FriendOf(user.Id, name) is { } friend && user.Ties.Friends.Contains(friend);
    }

    /// <summary>Id of the player's friend in a channel of two friends; null if the name isn't that of such a channel, or the player isn't in it.</summary>
    static string? FriendOf(string player, string name)
    {
        string[] parts = name.Split('_');
        if (parts.Length != kFriendsNameParts || !name.EndsWith(ChatCommands.FRIENDS_END, StringComparison.Ordinal)) return null;
        // The ids are in order, so that two friends have only one channel.
        if (string.CompareOrdinal(parts[0], parts[1]) >= 0) return null;
        if (parts[0] == player) return parts[1];
        return parts[1] == player ? parts[0] : null;
    }

    /// <summary>Calls `then` with the channel as soon as its old messages are loaded.</summary>
    void Open(string name, Action<ChatChannel> then)
    {
        ChatChannel channel = mChannels.GetValueOrDefault(name) ?? BeginLoading(name);
        channel.WhenLoaded(() => then(channel));
    }

    /// <summary>Creates a channel, and asks the backend for its old messages.</summary>
    ChatChannel BeginLoading(string name)
    {
        var channel = new ChatChannel(name);
        mChannels[name] = channel;
        mLoop.Await(mWorld.Accounts.LinesOfAsync(name), Finish, otherwise: () => mChannels.Remove(name));
        return channel;

        void Finish(IReadOnlyList<ChatLine> lines)
        {
            channel.FinishLoading(lines);
            CloseIfIdle(channel);
        }
    }

    void Join(ChatUser user, ChatChannel channel, long after)
    {
        if (!IsHere(user)) return;
        if (user.Channels.Add(channel))
        {
            ReportReader(channel, ChatCommands.READER_CAME, user);
            channel.Readers.Add(user);
        }
        KeyValues joined = new KeyValues(capacity: 3).PutUtf(ChatCommands.CHANNEL, channel.Name).PutLong(ChatCommands.NUMBER, channel.Last);
        if (channel.IsOfFriends) joined.PutTexts(ChatCommands.PLAYER_IDS, channel.Readers.Select(reader => reader.Id));
        user.Visitor.Send(ChatCommands.JOINED, joined);
        SendLines(user, channel, channel.Lines.Where(line => line.Number > after));
    }

    void Leave(ChatUser user, ChatChannel channel)
    {
        if (!user.Channels.Remove(channel)) return;
        channel.Readers.Remove(user);
        ReportReader(channel, ChatCommands.READER_LEFT, user);
        CloseIfIdle(channel);
    }

    void LeaveAll(ChatUser user)
    {
        foreach (ChatChannel channel in user.Channels.ToList()) Leave(user, channel);
    }

    void CloseIfIdle(ChatChannel channel)
    {
        if (channel.Readers.Count == 0 && channel.UnsavedLines.Count == 0 && !channel.IsAnswering) mChannels.Remove(channel.Name);
    }

    static void ReportReader(ChatChannel channel, string command, ChatUser about)
    {
        if (!channel.IsOfFriends) return;
        foreach (ChatUser reader in channel.Readers)
        {
            about.Visitor.Bill.AddMessage(kBytesPerReader);
            reader.Visitor.Send(command, new KeyValues(capacity: 2).PutUtf(ChatCommands.CHANNEL, channel.Name).PutUtf(ChatCommands.PLAYER_ID, about.Id));
        }
    }

    void Publish(ChatUser user, KeyValues data)
    {
        ChatChannel? channel = user.Channels.FirstOrDefault(c => c.Name == data.GetText(ChatCommands.CHANNEL));
        if (channel is null || data.GetObject(ChatCommands.MESSAGE) is not { } message) return;
        long key = message.GetLong(ChatCommands.MESSAGE_KEY);
        if (channel.Has(user.Id, key)) return;
        if (!user.ChannelMessages.TryCount(mWorld.Now, mWorld.Lobby.Chat.PerMinute, seconds: 60))
        {
            Refuse(user, ChatCommands.TOO_FAST, channel, key);
            return;
        }
        DisconnectIfBanned(user);
        bool isSaid = Say(channel, user.Visitor.Account!, message.GetText(ChatCommands.MESSAGE), key, writer: user.Id);
        if (!isSaid) return;
        if (FriendOf(user.Id, channel.Name) is { } friend && BotAccounts.IsBot(friend)) LetAnswer(channel, friend, user.Id);
    }

    /// <summary>
    /// Saves a message and sends it to the channel's readers. The sender's name and look come from their account. Returns false if no text is left after
    /// cleaning it.
    /// </summary>
    /// <param name="key">Chosen by the sender, to recognise a message that is sent again; 0 for bots, which never do that.</param>
    /// <param name="writer">The player because of whom the message is written: its sender or, if that is a bot, the player whom it answers.</param>
    bool Say(ChatChannel channel, RoomPlayer sender, string? text, long key, string writer)
    {
        string line = mWorld.Words.Mask(ChatText.Clean(text, mTexts.Line));
        if (line.Length == 0) return false;
        KeyValues said = new KeyValues(capacity: 7)
            .PutLong(ChatCommands.SAID_AT, mWorld.Clock.UtcSeconds).PutInt(ChatCommands.MESSAGE_TYPE, kTextType).PutUtf(ChatCommands.MESSAGE, line);
        KeyValues message = ChatLine.Sign(said, sender).PutLong(ChatCommands.MESSAGE_KEY, key);
        channel.UnsavedLines.Add((sender.Id, key));
        mLoop.Await(mWorld.Accounts.KeepAsync(channel.Name, message, writer), Answer, otherwise: () => Answer(kept: null));
        return true;

        void Answer(ChatLine? kept)
        {
            channel.UnsavedLines.Remove((sender.Id, key));
            if (kept is not null)
            {
                // Saved messages may arrive here out of order. Then this one waits for earlier ones, or is sent together with later ones.
                List<ChatLine> lines = channel.Add(kept);
                foreach (ChatUser reader in channel.Readers) SendLines(reader, channel, lines);
            }
            else if (mUsers.TryGetValue(sender.Id, out ChatUser? speaker)) Refuse(speaker, ChatCommands.NOT_KEPT, channel, key);
            CloseIfIdle(channel);
        }
    }

    static void Refuse(ChatUser speaker, string why, ChatChannel channel, long key) =>
        speaker.Visitor.Send(why, new KeyValues(capacity: 2).PutUtf(ChatCommands.CHANNEL, channel.Name).PutLong(ChatCommands.MESSAGE_KEY, key));

    static void SendLines(ChatUser reader, ChatChannel channel, IEnumerable<ChatLine> lines)
    {
        // Messages of a deleted account are empty.
        ChatLine[] shown = [.. lines.Where(line => line.Message.GetText(ChatCommands.SENDER) is { } sender && !reader.Ties.Blocked.Contains(sender))];
        if (shown.Length == 0) return;
        reader.Visitor.Send(ChatCommands.LINES, new KeyValues(capacity: 3).PutUtf(ChatCommands.CHANNEL, channel.Name)
            .PutLongs(ChatCommands.NUMBERS, [.. shown.Select(line => line.Number)]).PutObjects(ChatCommands.MESSAGES, shown.Select(line => line.Message)));
    }

    /// <summary>Lets a bot answer a player's message in their common channel after a while. Does nothing if the bot is about to answer already.</summary>
    void LetAnswer(ChatChannel channel, string botId, string playerId)
    {
        if (channel.IsAnswering) return;
        channel.IsAnswering = true;
        var (seconds, line) = mBotRules.Answer(mBotRules.ChatAnswers, mWorld.Chance);
        mLater.After(seconds, () => mLoop.Await(mWorld.Accounts.FindAsync(botId), Answer, otherwise: () => Answer(account: null)));

        void Answer(RoomPlayer? account)
        {
            channel.IsAnswering = false;
            mBots.WakeNow(botId);
            if (account is not null) Say(channel, account, line, key: 0, writer: playerId);
            CloseIfIdle(channel);
        }
    }
}
