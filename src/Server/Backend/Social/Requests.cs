using Api;
using Protocol;

namespace Server;

/// <summary>What players ask of each other: to be friends, to join a match. A request stays until it is answered or has expired.</summary>
public sealed class Requests(People people, LobbyRules lobby, Random chance, PushPost post)
{
    const string kAccept = "accept";
    const string kReject = "reject";

    /// <summary>What the signature of a friend request begins with.</summary>
    const string kFriend = "FRIEND";

    /// <summary>Neither over nor, after a date that was wrong, on for longer than any can be.</summary>
    static readonly string sIsOpen = $"(expires = 0 OR expires BETWEEN $3 + 1 AND $3 + {ChatCommands.INVITATION_SECONDS})";

    /// <summary>Of one friend to another, and of all strangers to one player.</summary>
    const int kMostInvitations = 10;

    /// <summary>Open friend requests of one player; the oldest makes room.</summary>
    const int kMostAsked = 200;

    public ErrorCode Send(PlayerCall call, RequestData data, long expires)
    {
        var (sender, receiver) = (call.Account.Id, data.ReceiverId);
        if (data.Type is not (RequestType.Friend or RequestType.Match) || receiver == sender || !IsSignature(data, sender) ||
            (call.Store.Find(receiver) ?? people.Find(receiver)) is null || Friendships.IsBlocked(call.Store, sender, receiver))
            return ErrorCode.RequestSendInvalid;
        // Whom the receiver has blocked sees what he sees of somebody who declines.
        if (Friendships.IsBlocked(call.Store, receiver, sender))
            return ErrorCode.Success;
        if (data.Type == RequestType.Friend && Friendships.Are(call.Store, sender, receiver))
            return ErrorCode.Success;
        // Who asks somebody that has asked him wants the same.
        if (data.Type == RequestType.Friend && call.Store.Query("SELECT 1 FROM requests WHERE type = $1 AND signature = $2 AND sender = $3", _ => true,
            (int)data.Type, data.Signature, receiver).Count > 0)
        {
            Close(call.Store, data.Type, data.Signature);
            Friendships.Make(call.Store, sender, receiver, call.Now);
            return ErrorCode.Success;
        }
        var joinLink = data.Type == RequestType.Match ? CleanJoinLink(data.DataAsJson) : "";
        if (joinLink is null)
            return ErrorCode.RequestSendInvalid;
        Store(call.Store, data.Type, data.Signature, sender, receiver, joinLink, call.Now,
            data.Type == RequestType.Match ? Math.Clamp(expires, call.Now, call.Now + ChatCommands.INVITATION_SECONDS) : 0,
            People.IsOne(receiver) && data.Type == RequestType.Friend
                ? call.Now + chance.Next(people.Rules.AcceptAfter[0], people.Rules.AcceptAfter[1] + 1)
                : 0);
        if (data.Type == RequestType.Friend)
        {
            call.Store.Execute("""
                DELETE FROM requests WHERE +type = $1 AND sender = $2 AND signature <> $3 AND signature NOT IN
                    (SELECT signature FROM requests WHERE +type = $1 AND sender = $2 AND signature <> $3 ORDER BY at DESC, signature LIMIT $4)
                """, (int)data.Type, sender, data.Signature, kMostAsked - 1);
            post.Send(call, receiver, "freq", data.Signature, [new("view", "friends")]);
        }
        return ErrorCode.Success;
    }

    public static RequestData ToBeFriends(string sender, string receiver) =>
        new() { Type = RequestType.Friend, SenderId = sender, ReceiverId = receiver, Signature = SignatureOf(kFriend, sender, receiver) };

    /// <summary>Tells a friend on his desktop of an open invitation.</summary>
    public bool Announce(PlayerCall call, string receiver, string signature)
    {
        var open = call.Store.Query("SELECT data, expires FROM requests WHERE type = $1 AND signature = $2 AND sender = $3 AND receiver = $4 AND expires > $5",
            row => (Link: row.GetString(0), Expires: row.GetInt64(1)), (int)RequestType.Match, signature, call.Account.Id, receiver, call.Now);
        if (open is not [var (link, expires)] || Json.ReadObject(link) is not { } parts)
            return false;
        var texts = parts.Select(part => KeyValuePair.Create(part.Key, part.Value as string ?? Json.Write(part.Value)));
        post.Send(call, receiver, "mreq", signature, texts, expires);
        return true;
    }

    /// <summary>Only the receiver answers; the sender of a match invitation may take it back.</summary>
    public static ErrorCode Answer(PlayerCall call, RespondRequest answer)
    {
        var caller = call.Account.Id;
        var request = call.Store.Query("SELECT sender, receiver FROM requests WHERE type = $1 AND signature = $2 AND " + sIsOpen,
            row => (Sender: row.GetString(0), Receiver: row.GetString(1)), (int)answer.Type, answer.Signature, call.Now).FirstOrDefault();
        var mayAnswer = request.Receiver == caller && answer.Action is kAccept or kReject;
        var mayCancel = request.Sender == caller && answer is { Type: RequestType.Match, Action: kReject };
        if (request.Sender is null || !(mayAnswer || mayCancel))
            return answer is { Type: RequestType.Friend, Action: kAccept } && AreFriends(call, answer.Signature) ? ErrorCode.Success : ErrorCode.UnknownError;
        Close(call.Store, answer.Type, answer.Signature);
        if (answer is { Type: RequestType.Friend, Action: kAccept })
            Friendships.Make(call.Store, request.Sender, request.Receiver, call.Now);
        return ErrorCode.Success;
    }

    /// <summary>Open requests in both directions: the client takes a sent one that is missing as answered.</summary>
    public IEnumerable<RequestData> Pending(PlayerCall call, GameRecord game, RequestType type)
    {
        if (type == RequestType.Friend)
            AskAsOneOfThePeople(call, game);
        // The plus sign keeps the store from reading all requests of the type.
        return call.Store.Query($"""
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
    }

    /// <summary>The game's people accept friend requests after a while; tells who does so now.</summary>
    /// <remarks>Only where the player hears of the friendship too: a request that is merely gone looks declined.</remarks>
    public static IReadOnlyList<(string Person, string Signature)> LetPeopleAnswer(StoreTransaction store, string playerId, long now)
    {
        var due = store.Query("SELECT receiver, signature FROM requests WHERE sender = $1 AND accepted_at > 0 AND accepted_at NOT BETWEEN $2 + 1 AND $2 + $3",
            row => (Person: row.GetString(0), Signature: row.GetString(1)), playerId, now, Seasons.kDay);
        foreach (var (person, signature) in due)
        {
            Close(store, RequestType.Friend, signature);
            Friendships.Make(store, playerId, person, now);
        }
        return due;
    }

    /// <summary>One of the people invites a friend into a room.</summary>
    public static string Invite(StoreTransaction store, string person, string playerId, string room, string link, long now)
    {
        if (!Friendships.Are(store, person, playerId))
            return "";
        var signature = SignatureOf(room, person, playerId);
        Store(store, RequestType.Match, signature, person, playerId, link, now, now + ChatCommands.INVITATION_SECONDS, 0);
        return signature;
    }

    /// <summary>One of the people has answered an invitation that he got.</summary>
    public static bool Settle(StoreTransaction store, string person, string signature)
    {
        store.Execute("DELETE FROM requests WHERE type = $1 AND signature = $2 AND receiver = $3", (int)RequestType.Match, signature, person);
        return true;
    }

    /// <summary>Now and then one of the people asks somebody with whom he has just played to be friends.</summary>
    void AskAsOneOfThePeople(PlayerCall call, GameRecord game)
    {
        var rules = people.Rules.SendRequests;
        var isSoon = call.Now >= game.AskedByPeopleAt && call.Now < game.AskedByPeopleAt + rules.Every;
        if (game.Statistic(PlayerStatistics.MATCHES) < rules.AfterMatches || game.AskedByPeople >= rules.Most || isSoon)
            return;
        var strangers = game.Met.FindAll(id => people.Find(id) is not null
            && !Friendships.Are(call.Store, call.Account.Id, id) && !Friendships.IsBlocked(call.Store, call.Account.Id, id)
            && !IsOpen(call.Store, RequestType.Friend, SignatureOf(kFriend, id, call.Account.Id)));
        if (strangers.Count == 0)
            return;
        var person = strangers[chance.Next(strangers.Count)];
        game.AskedByPeople++;
        game.AskedByPeopleAt = call.Now;
        Store(call.Store, RequestType.Friend, SignatureOf(kFriend, person, call.Account.Id), person, call.Account.Id, "", call.Now, 0, 0);
    }

    static void Store(StoreTransaction store, RequestType type, string signature, string sender, string receiver, string data, long now, long expires,
        long acceptedAt)
    {
        store.Execute("DELETE FROM requests WHERE expires > 0 AND expires <= $1", now);
        // Each room has an invitation of its own, and who makes up rooms could bury somebody under them; strangers have no more all together.
        if (type == RequestType.Match)
            store.Execute("""
                DELETE FROM requests WHERE +type = $1 AND signature IN (SELECT signature FROM requests WHERE +type = $1 AND receiver = $2
                    AND (sender = $3 OR $4 AND sender NOT IN (SELECT friend FROM friends WHERE account = $2)) ORDER BY at DESC LIMIT -1 OFFSET $5)
                """, (int)type, receiver, sender, Friendships.Are(store, receiver, sender) ? 0 : 1, kMostInvitations - 1);
        store.Write("requests", ("type", (int)type), ("signature", signature), ("sender", sender), ("receiver", receiver), ("data", data),
            ("at", now), ("expires", expires), ("accepted_at", acceptedAt));
    }

    static bool IsOpen(StoreTransaction store, RequestType type, string signature) =>
        store.Query("SELECT 1 FROM requests WHERE type = $1 AND signature = $2", _ => true, (int)type, signature).Count > 0;

    static void Close(StoreTransaction store, RequestType type, string signature) =>
        store.Execute("DELETE FROM requests WHERE type = $1 AND signature = $2", (int)type, signature);

    /// <summary>Who never heard that his yes has arrived says it again.</summary>
    static bool AreFriends(PlayerCall call, string signature) =>
        signature.Split('_') is [_, var one, var other] && (one == call.Account.Id || other == call.Account.Id) && Friendships.Are(call.Store, one, other);

    /// <summary>The client makes the signature; it must name the two players, so that nobody writes over a request of others.</summary>
    bool IsSignature(RequestData data, string sender)
    {
        var about = data.Signature.Split('_')[0];
        return data.Signature == SignatureOf(about, sender, data.ReceiverId) && (data.Type == RequestType.Friend ? about == kFriend : IsRoomCode(about));
    }

    static string SignatureOf(string about, string one, string other) =>
        string.CompareOrdinal(one, other) > 0 ? $"{about}_{one}_{other}" : $"{about}_{other}_{one}";

    bool IsRoomCode(string text) => text.Length == lobby.Code.Length && text.All(char.IsAsciiLetterOrDigit);

    /// <summary>The receiver's client follows this like a link, so only the parts of a join link get through.</summary>
    string? CleanJoinLink(string json)
    {
        if (Json.ReadObject(json) is not { } link || link.GetValueOrDefault("room") is not string room || !IsRoomCode(room))
            return null;
        var clean = new Dictionary<string, object?> { ["view"] = "join", ["type"] = "mreq", ["room"] = room };
        if (link.GetValueOrDefault("data") is Dictionary<string, object?> details)
            clean["data"] = details.Where(entry => entry.Key is "region" or "room" or "mode" or "map" or "canPlay" or "isSpectator" or "eventId"
                && entry.Value is long or bool or string { Length: <= 40 })
                .ToDictionary(entry => entry.Key, entry => entry.Value);
        return Json.Write(clean);
    }
}
