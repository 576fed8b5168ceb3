using Api;
using Protocol;

namespace Server;

/// <summary>What players see of each other, and what they may change in their own profile.</summary>
public sealed class Players(Registration names, BotAccounts bots, Random chance)
{
    const int kMostDescribed = 200;
    const int kMostReasons = 20;

    /// <summary>Largest number of stored reports by one player. A new one replaces the oldest.</summary>
    const int kMostReports = 200;
    const int kLongestReport = 1000;
    const int kMutualFriendsType = 100;

    /// <summary>Mutual friends that are sent with their names. Of the others, only the ids are sent.</summary>
    const int kNamedMutualFriends = 10;

    /// <summary>Greatest number of search results that are skipped to reach a page.</summary>
    const int kMostSkipped = 1000;

    /// <summary>Largest number of players on a page of search results, which is more than a client shows.</summary>
    const int kLargestPage = 20;

    /// <summary>Greatest number of devices and platform accounts that one player can have.</summary>
    const int kMostIdentities = Sessions.MostDevices + Identities.MostLinked;

    /// <summary>Characters that a search term needs to be found inside names, and not only at their beginning.</summary>
    const int kMinLengthInsideNames = 3;

    /// <summary>Finds the account of a bot or a player, for reading only; null if there is none.</summary>
    public ISeenAccount? Find(StoreTransaction store, string id) => bots.Find(id) ?? store.Read(id);

    /// <summary>Makes some bots friends of a new player, so that nobody starts without friends.</summary>
    public void Introduce(PlayerCall call)
    {
        string name = BotAccounts.LettersOf(call.Account.DisplayName);
        var withOtherNames = bots.All.Where(bot => BotAccounts.LettersOf(bot.DisplayName) != name);
        foreach (var friend in withOtherNames.OrderBy(_ => chance.Next()).Take(bots.Rules.FriendsFromStart))
            Friendships.Make(call.Store, call.Account.Id, friend.Id, call.Now);
    }

    public GetPlayerReply Profile(PlayerCall call, string playerId)
    {
        if (playerId == "" || playerId == call.Account.Id)
        {
            // With this code, the client asks the player whether to keep the account. It still reads the profile.
            var code = call.Account.DeleteAt > 0 ? ErrorCode.PlayerDeleterequestRegistered : ErrorCode.Success;
            var reply = Calls.ReplyWith<GetPlayerReply>(code);
            reply.Profile = PlayerMessages.OwnProfile(call.Account, call.Store);
            return reply;
        }
        return Find(call.Store, playerId) is { } other
            ? new GetPlayerReply { Profile = PlayerMessages.PublicProfile(other) }
            : Calls.ReplyWith<GetPlayerReply>(ErrorCode.InvalidPlayer);
    }

    /// <summary>
    /// Changes the player's names, gender, country, time zone and push ids. The client sends back the whole profile, but nothing else is taken from it.
    /// </summary>
    public UpdatePlayerReply Update(PlayerCall call, PlayerProfile? sent)
    {
        if (sent is null)
            return Calls.ReplyWith<UpdatePlayerReply>(ErrorCode.MissingData);
        var account = call.Account;
        var isNameAllowed = sent.DisplayName == account.DisplayName || names.IsDisplayName(sent.DisplayName);
        var isUsernameAllowed = sent.Username == account.Username || Registration.IsUsername(sent.Username);
        if (!isNameAllowed || !isUsernameAllowed)
            return Calls.ReplyWith<UpdatePlayerReply>(ErrorCode.PlayerUpdateplayerInvalidName);
        if (names.IsTaken(call.Store, sent.Username, exceptFor: account.Id))
            return Calls.ReplyWith<UpdatePlayerReply>(ErrorCode.PlayerUpdateplayerNonuniqueName);
        account.DisplayName = sent.DisplayName;
        account.Username = sent.Username;
        account.Gender = (int)sent.Gender;
        account.Timezone = sent.Timezone;
        if (Registration.IsCountry(sent.Country))
            account.Country = sent.Country;
        foreach (var identity in sent.Profiles.Take(kMostIdentities))
            Identities.SetPushId(call.Store, account.Id, identity);
        return new UpdatePlayerReply { Profile = PlayerMessages.OwnProfile(account, call.Store) };
    }

    public SearchPlayersReply Search(PlayerCall call, SearchPlayersRequest request)
    {
        var reply = new SearchPlayersReply();
        var term = request.SearchTerm.Trim();
        if (term == "" || request.RecordsPerPage < 1)
            return reply;
        // The client asks for one player more than it shows, to see whether there is another page. That page begins with this player.
        var shownPerPage = Math.Clamp(request.RecordsPerPage - 1, 1, kLargestPage);
        var sentPerPage = shownPerPage + 1;
        // A long, since the client may send a page number for which the product doesn't fit into an int.
        var pagesBefore = Math.Max(1, request.PageNumber) - 1L;
        var skipped = (int)Math.Min(pagesBefore * shownPerPage, kMostSkipped);
        // One more than needed, since the player who searches may be among the results and is left out.
        var most = skipped + sentPerPage + 1;
        var found = Named(call.Store, term, most).Concat(bots.Named(term)).Where(id => id != call.Account.Id);
        var page = found.Skip(skipped).Take(sentPerPage);
        foreach (var account in page.Select(id => Find(call.Store, id)).OfType<ISeenAccount>())
        {
            reply.Players.Add(PlayerMessages.PublicProfile(account));
            if (PlayerMessages.PublicRecord(account) is { } record)
                reply.PlayerGames.Add(record);
        }
        return reply;
    }

    /// <summary>Ids of the players whose short id is the term, or whose name begins with it. Longer terms are also found inside names.</summary>
    static IEnumerable<string> Named(StoreTransaction store, string term, int most)
    {
        var found = store.Query("SELECT id FROM accounts WHERE short_id = upper($1)", row => row.GetString(0), term);
        // All names that begin with the term sort before the term followed by the last of all characters.
        found.AddRange(store.Query(
            "SELECT id FROM accounts WHERE name >= $1 AND name < ($1 || char(0x10FFFF)) ORDER BY name, id LIMIT $2", row => row.GetString(0), term, most));
        if (term.Length >= kMinLengthInsideNames && found.Count < most)
        {
            var quoted = '"' + term.Replace("\"", "\"\"") + '"';
            found.AddRange(store.Query("SELECT account FROM name_parts JOIN names ON number = name_parts.rowid WHERE name_parts MATCH $1 LIMIT $2",
                row => row.GetString(0), quoted, most));
        }
        return found.Distinct();
    }

    public DescribePlayersReply Describe(PlayerCall call, DescribePlayersRequest request)
    {
        var reply = new DescribePlayersReply();
        foreach (var id in request.PlayerIds.Distinct().Take(kMostDescribed))
            if (Find(call.Store, id) is { } account)
                reply.Descriptions[id] = Describe(call, account);
        return reply;
    }

    public PlayerDescriptions Describe(PlayerCall call, ISeenAccount account)
    {
        var shared = Friendships.Mutual(call.Store, call.Account.Id, account.Id);
        var withNames = shared.Take(kNamedMutualFriends).Select(id => Find(call.Store, id)).OfType<ISeenAccount>()
            .Select(friend => new Dictionary<string, object> { ["un"] = friend.Username, ["dn"] = friend.DisplayName, ["id"] = friend.Id, ["av"] = "" });
        var others = shared.Skip(kNamedMutualFriends).Select(id => new Dictionary<string, object> { ["id"] = id });
        var mutual = withNames.Concat(others).ToList();
        return new PlayerDescriptions
        {
            Player = PlayerMessages.Reference(account),
            List = { new PlayerDescription { Type = kMutualFriendsType, JsonData = Json.Write(new Dictionary<string, object> { ["mutual"] = mutual }) } },
        };
    }

    /// <summary>Returns the document that the client stores here. The server never looks inside.</summary>
    public static GetClientManagedPlayerReply ReadDocument(PlayerCall call)
    {
        var kept = call.Store.Query("SELECT document FROM documents WHERE account = $1", row => row.GetString(0), call.Account.Id);
        return new GetClientManagedPlayerReply { ClientDataAsJson = kept.FirstOrDefault() ?? "" };
    }

    public static UpdateClientManagedPlayerReply KeepDocument(PlayerCall call, string document)
    {
        call.Store.Write("documents", ("account", call.Account.Id), ("document", document));
        return new UpdateClientManagedPlayerReply();
    }

    public ReportPlayerReply Report(PlayerCall call, ReportPlayerRequest request)
    {
        if (Find(call.Store, request.UserId) is null)
            return Calls.ReplyWith<ReportPlayerReply>(ErrorCode.InvalidPlayer);
        var reasons = string.Join(',', request.Reasons.Distinct().Take(kMostReasons));
        var message = ChatText.Clean(request.Message, kLongestReport);
        call.Store.Write("reports",
            ("at", call.Now), ("account", call.Account.Id), ("reported", request.UserId), ("reasons", reasons), ("message", message));
        call.Store.Execute("""
            DELETE FROM reports WHERE account = $1 AND rowid NOT IN (SELECT rowid FROM reports WHERE account = $1 ORDER BY rowid DESC LIMIT $2)
            """, call.Account.Id, kMostReports);
        return new ReportPlayerReply();
    }
}
