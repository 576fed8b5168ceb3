using Api;
using Protocol;

namespace Server;

/// <summary>Requests between players: to be friends, or to join a match.</summary>
/// <remarks>
/// In the SQL, the plus sign before "type" keeps SQLite from using the primary key, which begins with the type. Otherwise SQLite would read all requests of
/// that type instead of only those of one player.
/// </remarks>
public sealed class Requests(BotAccounts bots, LobbyRules lobby, Random chance, PushPost post)
{
    const string kAccept = "accept";
    const string kReject = "reject";

    /// <summary>Beginning of the signature of a friend request.</summary>
    const string kFriend = "FRIEND";

    /// <summary>
    /// SQL condition for requests that haven't expired, with the present time as $3. An expiry that is further away than an invitation lasts was set while the
    /// date was wrong, so such a request counts as expired.
    /// </summary>
    static readonly string sIsOpen = $"(expires = 0 OR expires BETWEEN $3 + 1 AND $3 + {ChatCommands.INVITATION_SECONDS})";

    /// <summary>Open match invitations that a player can have from the same friend, or from all strangers together. A new one replaces the oldest.</summary>
    const int kMaxInvitations = 10;

    /// <summary>Greatest number of open friend requests by one player. A further one replaces the oldest.</summary>
    const int kMaxFriendRequests = 200;

    /// <summary>Longest text among the details of a link for joining a room, in characters.</summary>
    const int kMaxDetailLength = 40;

    public ErrorCode Send(PlayerCall call, RequestData data, long expires)
    {
        string sender = call.Account.Id;
        string receiver = data.ReceiverId;
        if (data.Type is not (RequestType.Friend or RequestType.Match) || receiver == sender || !IsSignature(data, sender))
            return ErrorCode.RequestSendInvalid;
        var receiverAccount = call.Store.Find(receiver) ?? bots.Find(receiver);
        if (receiverAccount is null || Friendships.IsBlocked(call.Store, sender, receiver))
            return ErrorCode.RequestSendInvalid;
        // To a sender whom the receiver has blocked, it looks as if the receiver had declined.
        if (Friendships.IsBlocked(call.Store, receiver, sender))
            return ErrorCode.Success;
        return data.Type == RequestType.Friend ? SendFriendRequest(call, data) : SendInvitation(call, data, expires);
    }

    ErrorCode SendFriendRequest(PlayerCall call, RequestData data)
    {
        string sender = call.Account.Id;
        string receiver = data.ReceiverId;
        if (Friendships.Are(call.Store, sender, receiver))
            return ErrorCode.Success;
        // If two players have asked each other, both want to be friends.
        if (HasSent(call.Store, receiver, data))
        {
            Close(call.Store, data.Type, data.Signature);
            Friendships.Make(call.Store, sender, receiver, call.Now);
            return ErrorCode.Success;
        }
        long acceptedAt = 0;
        if (BotAccounts.IsBot(receiver))
            acceptedAt = call.Now + chance.Next(bots.Rules.AcceptAfter[0], bots.Rules.AcceptAfter[1] + 1);
        Save(call.Store, data.Type, data.Signature, sender, receiver, data: "", call.Now, expires: 0, acceptedAt);
        // Only the newest friend requests of the sender are kept. This one always is, even if others were sent in the same second.
        call.Store.Execute("""
            DELETE FROM requests WHERE +type = $1 AND sender = $2 AND signature <> $3 AND signature NOT IN
                (SELECT signature FROM requests WHERE +type = $1 AND sender = $2 AND signature <> $3 ORDER BY at DESC, signature LIMIT $4)
            """, (int)data.Type, sender, data.Signature, kMaxFriendRequests - 1);
        post.Send(call, receiver, kind: "freq", tag: data.Signature, link: [new("view", "friends")]);
        return ErrorCode.Success;
    }

    ErrorCode SendInvitation(PlayerCall call, RequestData data, long expires)
    {
        if (CleanJoinLink(data.DataAsJson) is not { } joinLink)
            return ErrorCode.RequestSendInvalid;
        expires = Math.Clamp(expires, call.Now, call.Now + ChatCommands.INVITATION_SECONDS);
        Save(call.Store, data.Type, data.Signature, call.Account.Id, data.ReceiverId, joinLink, call.Now, expires, acceptedAt: 0);
        return ErrorCode.Success;
    }

    static bool HasSent(StoreTransaction store, string sender, RequestData data) =>
        store.Query("SELECT 1 FROM requests WHERE type = $1 AND signature = $2 AND sender = $3", _ => true, (int)data.Type, data.Signature, sender).Count > 0;

    public static RequestData ToBeFriends(string sender, string receiver) =>
        new() { Type = RequestType.Friend, SenderId = sender, ReceiverId = receiver, Signature = SignatureOf(kFriend, sender, receiver) };

    /// <summary>Sends a push to the player whom the caller has invited to a match. Returns false if that invitation isn't open.</summary>
    public bool Announce(PlayerCall call, string receiver, string signature)
    {
        var open = call.Store.Query("SELECT data, expires FROM requests WHERE type = $1 AND signature = $2 AND sender = $3 AND receiver = $4 AND expires > $5",
            row => (Link: row.GetString(0), Expires: row.GetInt64(1)), (int)RequestType.Match, signature, call.Account.Id, receiver, call.Now);
        if (open.Count == 0)
            return false;
        var (link, expires) = open[0];
        if (Json.ReadObject(link) is not { } parts)
            return false;
        var texts = parts.Select(part => KeyValuePair.Create(part.Key, part.Value as string ?? Json.Write(part.Value)));
        post.Send(call, receiver, kind: "mreq", tag: signature, link: texts, expires);
        return true;
    }

    /// <summary>
    /// Accepts or rejects a request for its receiver, or takes back a match invitation for its sender. Accepting a friend request makes the two friends.
    /// </summary>
    public static ErrorCode Answer(PlayerCall call, RespondRequest answer)
    {
        var caller = call.Account.Id;
        var request = call.Store.Query("SELECT sender, receiver FROM requests WHERE type = $1 AND signature = $2 AND " + sIsOpen,
            row => (Sender: row.GetString(0), Receiver: row.GetString(1)), (int)answer.Type, answer.Signature, call.Now).FirstOrDefault();
        // If no open request was found, the sender and the receiver are null, so the caller may neither answer nor cancel.
        var mayAnswer = request.Receiver == caller && answer.Action is kAccept or kReject;
        var mayCancel = request.Sender == caller && answer is { Type: RequestType.Match, Action: kReject };
        var acceptsFriend = answer is { Type: RequestType.Friend, Action: kAccept };
        if (!mayAnswer && !mayCancel)
        {
            var wasAcceptedBefore = acceptsFriend && AreFriends(call, answer.Signature);
            return wasAcceptedBefore ? ErrorCode.Success : ErrorCode.UnknownError;
        }
        Close(call.Store, answer.Type, answer.Signature);
        if (acceptsFriend)
            Friendships.Make(call.Store, request.Sender, request.Receiver, call.Now);
        return ErrorCode.Success;
    }

    /// <summary>The player's open requests, both sent and received. A client takes a sent request as answered if it is missing here.</summary>
    public static IEnumerable<RequestData> Pending(PlayerCall call, RequestType type) => call.Store.Query($"""
        SELECT signature, sender, receiver, data, at, expires FROM requests
        WHERE +type = $1 AND (sender = $2 OR receiver = $2) AND {sIsOpen} ORDER BY at DESC, signature
        """, row => new RequestData
    {
        GameId = PlayerMessages.kGameId,
        Type = type,
        Signature = row.GetString(0),
        SenderId = row.GetString(1),
        ReceiverId = row.GetString(2),
        DataAsJson = row.GetString(3),
        Timestamp = row.GetInt64(4),
        Expiry = row.GetInt64(5),
    }, (int)type, call.Account.Id, call.Now);

    /// <summary>Lets bots accept the friend requests that the player has sent them a while ago. Returns the bots that do so now.</summary>
    /// <remarks>Call this only where the client also learns of the friendship, since a request that has merely disappeared looks declined.</remarks>
    public static IReadOnlyList<(string Bot, string Signature)> LetBotsAnswer(StoreTransaction store, string playerId, long now)
    {
        // A time that is more than a day ahead comes from a wrong date, and counts as due.
        var due = store.Query("SELECT receiver, signature FROM requests WHERE sender = $1 AND accepted_at > 0 AND accepted_at NOT BETWEEN $2 + 1 AND $2 + $3",
            row => (Bot: row.GetString(0), Signature: row.GetString(1)), playerId, now, Seasons.kDay);
        foreach (var (bot, signature) in due)
        {
            Close(store, RequestType.Friend, signature);
            Friendships.Make(store, playerId, bot, now);
        }
        return due;
    }

    /// <summary>Stores a bot's invitation to a player to join a room. Returns the signature, or an empty text if the two aren't friends.</summary>
    public static string Invite(StoreTransaction store, string bot, string playerId, string room, string link, long now)
    {
        if (!Friendships.Are(store, bot, playerId))
            return "";
        var signature = SignatureOf(room, bot, playerId);
        Save(store, RequestType.Match, signature, bot, playerId, link, now, now + ChatCommands.INVITATION_SECONDS, acceptedAt: 0);
        return signature;
    }

    /// <summary>Deletes an invitation that a bot has answered.</summary>
    public static bool Settle(StoreTransaction store, string bot, string signature)
    {
        store.Execute("DELETE FROM requests WHERE type = $1 AND signature = $2 AND receiver = $3", (int)RequestType.Match, signature, bot);
        // Nobody needs a result, but a transaction must have one.
        return true;
    }

    /// <summary>Now and then sends the player a friend request from a bot of their last match.</summary>
    public void SendFriendRequestFromBot(PlayerCall call, GameRecord game)
    {
        var rules = bots.Rules.SendRequests;
        // A last request in the future comes from a wrong date, and doesn't count.
        var isTooSoon = call.Now >= game.AskedByPeopleAt && call.Now < game.AskedByPeopleAt + rules.Every;
        if (game.Statistic(PlayerStatistics.MATCHES) < rules.AfterMatches || game.AskedByPeople >= rules.Most || isTooSoon)
            return;
        var strangers = game.Met.FindAll(id => bots.Find(id) is not null && IsStranger(id));
        if (strangers.Count == 0)
            return;
        var bot = strangers[chance.Next(strangers.Count)];
        game.AskedByPeople++;
        game.AskedByPeopleAt = call.Now;
        var signature = SignatureOf(kFriend, bot, call.Account.Id);
        Save(call.Store, RequestType.Friend, signature, bot, call.Account.Id, data: "", call.Now, expires: 0, acceptedAt: 0);

        bool IsStranger(string id) => !Friendships.Are(call.Store, call.Account.Id, id) && !Friendships.IsBlocked(call.Store, call.Account.Id, id)
            && !Exists(call.Store, RequestType.Friend, SignatureOf(kFriend, id, call.Account.Id));
    }

    /// <param name="expires">Unix time in seconds; 0 if the request never expires.</param>
    /// <param name="acceptedAt">When the receiving bot accepts the request, as Unix time in seconds; 0 if no bot does.</param>
    static void Save(StoreTransaction store, RequestType type, string signature, string sender, string receiver, string data, long now, long expires,
        long acceptedAt)
    {
        store.Execute("DELETE FROM requests WHERE expires > 0 AND expires <= $1", now);
        if (type == RequestType.Match)
            MakeRoomForInvitation(store, sender, receiver);
        store.Write("requests", ("type", (int)type), ("signature", signature), ("sender", sender), ("receiver", receiver), ("data", data),
            ("at", now), ("expires", expires), ("accepted_at", acceptedAt));
    }

    /// <summary>
    /// Deletes the oldest invitations that the player has from this friend or, if the sender is a stranger, from all strangers together. Each room has its own
    /// invitations, so somebody could flood a player with invitations into rooms that don't exist.
    /// </summary>
    static void MakeRoomForInvitation(StoreTransaction store, string sender, string receiver)
    {
        const string fromSender = "sender = $3";
        const string fromAnyStranger = "sender NOT IN (SELECT friend FROM friends WHERE account = $2)";
        var senderCondition = Friendships.Are(store, receiver, sender) ? fromSender : fromAnyStranger;
        store.Execute($"""
            DELETE FROM requests WHERE +type = $1 AND receiver = $2 AND {senderCondition} AND signature NOT IN
                (SELECT signature FROM requests WHERE +type = $1 AND receiver = $2 AND {senderCondition} ORDER BY at DESC LIMIT $4)
            """, (int)RequestType.Match, receiver, sender, kMaxInvitations - 1);
    }

    static bool Exists(StoreTransaction store, RequestType type, string signature) =>
        store.Query("SELECT 1 FROM requests WHERE type = $1 AND signature = $2", _ => true, (int)type, signature).Count > 0;

    static void Close(StoreTransaction store, RequestType type, string signature) =>
        store.Execute("DELETE FROM requests WHERE type = $1 AND signature = $2", (int)type, signature);

    /// <summary>
    /// Whether the caller and the other player of a friend request are friends already. A client that has missed the answer accepts the request again.
    /// </summary>
    static bool AreFriends(PlayerCall call, string signature)
    {
        if (signature.Split('_') is not [_, var one, var other])
            return false;
        var isOwn = one == call.Account.Id || other == call.Account.Id;
        return isOwn && Friendships.Are(call.Store, one, other);
    }

    /// <summary>
    /// Whether the signature is right for this request. It is created by the client and must contain both players, so that nobody can overwrite a
    /// request between others.
    /// </summary>
    bool IsSignature(RequestData data, string sender)
    {
        var about = data.Signature.Split('_')[0];
        if (data.Signature != SignatureOf(about, sender, data.ReceiverId))
            return false;
        return data.Type == RequestType.Friend ? about == kFriend : IsRoomCode(about);
    }

    /// <summary>Signature of a request between two players. It doesn't depend on which of them sends it.</summary>
    static string SignatureOf(string about, string one, string other) =>
        string.CompareOrdinal(one, other) > 0 ? $"{about}_{one}_{other}" : $"{about}_{other}_{one}";

    bool IsRoomCode(string text) => text.Length == lobby.Code.Length && text.All(char.IsAsciiLetterOrDigit);

    /// <summary>
    /// Removes everything unknown from a link for joining a room, since the receiver's client follows the link. Returns null if it is a link of another kind.
    /// </summary>
    string? CleanJoinLink(string json)
    {
        if (Json.ReadObject(json) is not { } link || link.GetValueOrDefault("room") is not string room || !IsRoomCode(room))
            return null;
        var clean = new Dictionary<string, object?> { ["view"] = "join", ["type"] = "mreq", ["room"] = room };
        if (link.GetValueOrDefault("data") is Dictionary<string, object?> details)
            clean["data"] = details.Where(IsAllowed).ToDictionary(entry => entry.Key, entry => entry.Value);
        return Json.Write(clean);

        static bool IsAllowed(KeyValuePair<string, object?> detail) =>
            detail.Key is "region" or "room" or "mode" or "map" or "canPlay" or "isSpectator" or "eventId"
            && detail.Value is long or bool or string { Length: <= kMaxDetailLength };
    }
}
