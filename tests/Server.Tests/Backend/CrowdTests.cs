/*
 * Starts real servers, fills their account stores directly on disk, and asks through the same
 * client calls that players use for ranks, searches and timings. Fill and SetTrophies open a
 * second store on the data folder of a running server, so a test must start the server before it
 * adds accounts. Ranks and Search wrap the calls that several tests share, and Time measures one
 * call. One test needs no server and works on a store in a temporary folder. The speed test
 * compares two servers with each other instead of using a fixed limit in milliseconds, so it
 * doesn't depend on how fast the machine is.
 */
using System.Diagnostics;
using Api;
using Protocol;
using Xunit.Abstractions;

namespace Server.Tests;

/// <summary>Tests leaderboards, search and speed of a server with many accounts.</summary>
[Collection(nameof(MeasuredAlone))]
public sealed class CrowdTests(ITestOutputHelper output)
{
    /// <summary>
    /// With 60 samples for each server, the speed test reads the sorted times at index 30.
    /// </summary>
    const int kFewAccounts = 128, kManyAccounts = 10_000, kSamples = 60;

    [Fact]
    public async Task Each_player_has_a_rank_of_their_own_even_far_below_the_first_page()
    {
        await using var server = await RunningServer.StartAsync();
        var me = await server.NewPlayerAsync();
        // Twenty accounts have more trophies than any bot, and two hundred have none.
        Fill(server.DataFolder, 20, i => 100_000 + i, "top");
        Fill(server.DataFolder, 200, _ => 0, "low");
        // Puts the player below the twenty accounts with 100,000 to 100,019 trophies and above all
        // others, so the expected rank is 21.
        SetTrophies(server.DataFolder, me.Id, 50_000);

        var first = await Ranks(me, page: 1, size: 10);
        Assert.Equal(Enumerable.Range(1, 10), first.Standings.Select(entry => entry.Position));
        // The trophies of the top accounts are 100,000 + i for i from 0 to 19, so the best one has
        // 100,019.
        Assert.Equal(100_019, first.Standings[0].Properties["sc"].IntValue);
        Assert.Equal(21, first.Self.Position);
        const int kPageSize = 30;
        var all = new List<LeaderboardEntry>();
        bool isLastPage = false;
        // A page with fewer than 30 entries is the last one. If the number of entries is a
        // multiple of 30, one more request returns an empty page and ends the loop.
        for (var page = 1; !isLastPage; page++)
        {
            var standings = (await Ranks(me, page, kPageSize)).Standings;
            all.AddRange(standings);
            isLastPage = standings.Count < kPageSize;
        }
        Assert.Equal(Enumerable.Range(1, all.Count), all.Select(entry => entry.Position));
        // If an entry were repeated at the border of two pages, the positions could still be
        // right, but there would be fewer different players than entries.
        Assert.Equal(all.Count, all.DistinctBy(entry => entry.Player.PlayerId).Count());
        int[] scores = [.. all.Select(entry => entry.Properties["sc"].IntValue)];
        Assert.Equal(scores.OrderDescending(), scores);
        // Index 20 is position 21, because the list starts at 0.
        Assert.Equal(me.Id, all[20].Player.PlayerId);
        // Bots are ranked, too.
        Assert.True(all.Count > 20 + 200 + 1);

        var around = await new Tournament.TournamentClient(me.Channel).StandingAsync(
            new() { PlayerId = me.Id, TournamentId = "QUORREL-GLOBAL-LB", RecordsBefore = 2, RecordsAfter = 1 }, me.Headers);
        // The player is at index 20. Two entries before and one after are the indices 18 to 21,
        // and the end of the range, 22, is excluded.
        Assert.Equal(all[18..22].Select(entry => entry.Player.PlayerId), around.Standings.Select(entry => entry.Player.PlayerId));
    }

    [Fact]
    public async Task Players_are_found_by_any_part_of_their_name_and_by_their_id()
    {
        await using var server = await RunningServer.StartAsync();
        var me = await server.NewPlayerAsync();
        Fill(server.DataFolder, 1, _ => 0, "Xqbeldrix");
        // This name has the searched letters in the middle, behind a quotation mark, which must be
        // searchable like any other character.
        Fill(server.DataFolder, 1, _ => 0, "Ohm\"Xqba");
        // Both names contain these two letters, but a term this short finds just the name that
        // begins with them. The next search has three letters and also finds them inside a name.
        Assert.Equal(["Xqbeldrix0"], await Found("xq"));
        Assert.Equal(["Xqbeldrix0", "Ohm\"Xqba0"], await Found("XQB"));
        Assert.Equal(["Ohm\"Xqba0"], await Found("m\"x"));
        Assert.Equal(["Xqbeldrix0"], await Found("SXQBELDRIX0")); // its short ID
        Assert.Empty(await Found("Wobbles")); // the searching player's own name

        // Bots can't be told from players by their short ID.
        string shortId = (await Search("LampPost")).Single().ShortId;
        Assert.All([me.Profile.ShortId, shortId], id => Assert.Matches("^[2-9A-HJ-NP-Z]{8}$", id));
        Assert.Equal(["LampPost"], await Found(shortId));

        async Task<IEnumerable<string>> Found(string term) => (await Search(term)).Select(player => player.DisplayName);

        async Task<IEnumerable<PlayerProfile>> Search(string term) =>
            (await me.Account.SearchPlayersAsync(new SearchPlayersRequest { SearchTerm = term, RecordsPerPage = 11, PageNumber = 1 }, me.Headers)).Players;
    }

    [Fact]
    public void A_leaderboard_keeps_only_its_last_two_seasons()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-");
        // The block closes the store before its folder is deleted below.
        using (var store = new AccountStore(data.FullName))
        {
            const string id = "me";
            store.Run(transaction => transaction.Add(new Account { Id = id, ShortId = id, Username = id, DisplayName = id, Game = new GameRecord() }));
            // Each season is saved in a transaction of its own under the same key, so the account
            // itself holds one result for the board. Rows of earlier seasons can come only from
            // earlier transactions.
            for (var season = 1; season <= 4; season++)
            {
                var won = new TrophiesWon { Season = season, Now = 10 + season, Before = 9 + season };
                store.Run(transaction => transaction.Find(id)!.Game!.TrophiesWon["weekly"] = won);
            }
            const string kStandings = "SELECT season, score FROM standings WHERE board = 'weekly' ORDER BY season";
            var kept = store.Run(transaction => transaction.Query(kStandings, row => (row.GetInt32(0), row.GetInt32(1))));
            // Season s has the score 10 + s, so the seasons 3 and 4 leave 13 and 14.
            Assert.Equal([(3, 13), (4, 14)], kept);
        }
        data.Delete(recursive: true);
    }

    /// <summary>Makes one call at a time, on the two servers in turn, so that other work on the machine slows down both alike.</summary>
    [LongFact]
    public async Task With_ten_thousand_accounts_no_call_takes_three_times_as_long_as_with_a_hundred()
    {
        await using var small = await RunningServer.StartAsync();
        await using var large = await RunningServer.StartAsync();
        var onSmall = await small.NewPlayerAsync();
        var onLarge = await large.NewPlayerAsync();
        Fill(small.DataFolder, kFewAccounts, MixedTrophies, "Pixel");
        // The trophies repeat after 4,000 accounts, so here each number belongs to two or three
        // accounts, and the ranking also has to cope with ties.
        Fill(large.DataFolder, kManyAccounts, MixedTrophies, "Pixel");
        var calls = new Dictionary<string, Func<TestPlayer, Task>>
        {
            ["record"] = me => me.RecordAsync(),
            ["ranks"] = me => Ranks(me, page: 1, size: 50),
            ["second page of ranks"] = me => Ranks(me, page: 2, size: 10),
            ["weekly ranks"] = me => Ranks(me, page: 1, size: 50, "QUORREL-WEEKLY-LB"),
            ["search of many"] = me => Search(me, "Pixel"),
            ["search inside"] = me => Search(me, "xel1"),
            ["search of two letters"] = me => Search(me, "xe"),
            ["search of nobody"] = me => Search(me, "qqqq"),
            ["friends"] = async me => await new Friend.FriendClient(me.Channel)
                .GetFriendsListAsync(new() { PlayerId = me.Id, Count = 100, Page = 1 }, me.Headers),
            ["requests"] = async me =>
                await new Request.RequestClient(me.Channel).PendingRequestsAsync(new() { Type = RequestType.Friend, RequestingId = me.Id }, me.Headers),
            ["session"] = async me => await me.Account.ValidateSessionAsync(new() { PlayerId = me.Id }, me.Headers),
            ["name"] = async me => await me.Account.ValidateUsernameAsync(new() { Username = "nobody" }, me.Headers),
            ["code"] = async me => await me.Account.ConsumeReferalCodeAsync(new() { PlayerId = me.Id, ReferralCode = "QQQQQQQQ" }, me.Headers),
        };
        // Slow calls are collected rather than asserted at once, so a failure names all of them
        // and the output has the times of every call.
        var slow = new List<string>();
        foreach (var (name, call) in calls)
        {
            var few = new List<double>();
            var many = new List<double>();
            for (var i = 0; i < kSamples; i++)
            {
                few.Add(await Time(() => call(onSmall)));
                many.Add(await Time(() => call(onLarge)));
            }
            few.Sort();
            many.Sort();
            // The middle of the sorted times hardly changes when a few calls are delayed by other
            // work, which an average would not withstand.
            double withFew = few[kSamples / 2], withMany = many[kSamples / 2];
            output.WriteLine($"{name}: {withFew:0.00} ms, {withMany:0.00} ms");
            if (withMany > 3 * withFew)
                slow.Add(name);
        }
        Assert.Empty(slow);

        // Numbers from 0 to 3999 in a mixed order.
        static int MixedTrophies(int account) => account * 37 % 4000;
    }

    /// <summary>
    /// Awaits the call before it reads the clock again, so the time includes the answer of the
    /// server.
    /// </summary>
    static async Task<double> Time(Func<Task> call)
    {
        var start = Stopwatch.GetTimestamp();
        await call();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    static async Task Search(TestPlayer me, string term) =>
        await me.Account.SearchPlayersAsync(new() { SearchTerm = term, RecordsPerPage = 11, PageNumber = 1 }, me.Headers);

    internal static async Task<LeaderboardReply> Ranks(TestPlayer me, int page, int size, string board = "QUORREL-GLOBAL-LB") =>
        await new Tournament.TournamentClient(me.Channel)
            .LeaderboardAsync(new() { PlayerId = me.Id, TournamentId = board, PageNumber = page, RecordsPerPage = size }, me.Headers);

    /// <summary>
    /// The account must exist already, because the result of Find is used without a check.
    /// </summary>
    static void SetTrophies(string folder, string id, int trophies)
    {
        using var accounts = new AccountStore(folder);
        accounts.Run(store => store.Find(id)!.Game!.Statistics[PlayerStatistics.TROPHIES] = trophies);
    }

    /// <summary>Adds accounts to the store, each with a device, a friend and a friend request.</summary>
    /// <param name="trophies">Returns the trophies of the account with this number.</param>
    internal static void Fill(string folder, int count, Func<int, int> trophies, string name)
    {
        // The store is open only while the accounts are added, and one transaction adds them all,
        // so the server sees either none or all of them.
        using var accounts = new AccountStore(folder);
        accounts.Run(store =>
        {
            for (var i = 0; i < count; i++)
            {
                // The weekly score is a tenth of the trophies, rounded down: 3,999 trophies give
                // 399.
                var account = new Account
                {
                    Id = Secrets.NewId(),
                    ShortId = $"S{name}{i}".ToUpperInvariant(),
                    Username = name + i,
                    DisplayName = name + i,
                    Game = new GameRecord { TrophiesWon = new() { ["QUORREL-WEEKLY-LB"] = new() { Season = 1, Now = trophies(i) / 10 } } },
                };
                account.Game.Statistics[PlayerStatistics.TROPHIES] = trophies(i);
                store.Add(account);
                Sessions.Open(store, account.Id, "device " + account.Id, now: 1);
                // Spreads the friendships over the bots 1 to 50. The accounts 0 and 50 both get
                // bot 1.
                Friendships.Make(store, account.Id, BotAccounts.IdOf(1 + i % 50), now: 1);
                // All requests go to the same bot. The signature contains the ID of the sender, so
                // it differs for each account.
                store.Execute("""
                    INSERT INTO requests (type, signature, sender, receiver, data, at, expires, accepted_at) VALUES (1, $1, $2, $3, '', 1, 0, 0)
                    """, "to " + account.Id, account.Id, BotAccounts.IdOf(1));
            }
        });
    }
}
