/*
 * Runs a server and plays the spoilsport against it, with oversized texts, odd values, floods of
 * calls and connections, and guesses at account keys. All tests but one start a server of their
 * own through RunningServer and so share only constants; the remaining one asks a Doorkeeper from
 * a StagedBackend directly. State that would take long to reach by calls is planted in the data
 * folder, which needs a player who has already registered. Refusals come in two forms, an
 * RpcException with a status code or a normal reply with an ErrorCode, and each test expects a
 * certain one. Effects that no reply shows are read from the stored accounts, the bills or the
 * clock.
 */
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using Api;
using Google.Protobuf;
using Grpc.Core;
using Protocol;
using GameMap = Protocol.Rooms.GameMap;
using GameMode = Protocol.Rooms.GameMode;

namespace Server.Tests;

/// <summary>Tests that nobody can harm the server or other players with their calls and connections.</summary>
public sealed class SpoilsportTests
{
    /// <summary>
    /// Twenty times the 5000 by which the stored data may grow in the test of long texts, so
    /// keeping it in full even once fails that test.
    /// </summary>
    static readonly string kLongText = new('1', 100_000);

    /// <summary>The call to register, sent as a stream that never ends.</summary>
    static readonly Method<ProfileRegistrationRequest, ProfileRegistrationReply> sEndless = new(MethodType.ClientStreaming, "api.Player", "RegisterProfile",
        Marshallers.Create(message => message.ToByteArray(), ProfileRegistrationRequest.Parser.ParseFrom),
        Marshallers.Create(message => message.ToByteArray(), ProfileRegistrationReply.Parser.ParseFrom));

    /// <summary>
    /// Each call may succeed or be refused; what counts is the stored size. The growth is measured
    /// from a single starting point, so the calls share the allowance of 5000 and small additions
    /// add up.
    /// </summary>
    [Fact]
    public async Task Long_texts_in_calls_cannot_make_an_account_large()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        // The order below names gems as its currency. They are added before the first measurement,
        // so that they don't count as growth.
        AccountEditor.Fill(server.DataFolder, player.Id, "gem", 100);
        // The functions run only in the loop below, after the size has been measured. The text
        // beside each one is what a failed assertion shows.
        var calls = new (string What, Func<Task> Call)[]
        {
            ("match", async () => await new Match.MatchClient(player.Channel).StartMatchAsync(
                new() { PlayerId = player.Id, EventId = kLongText }, player.Headers)),
            ("room match", async () => await new Match.MatchClient(player.Channel).StartMatchAsync(
                new() { PlayerId = player.Id, Context = { [Matches.kRoomMatch] = new Value { StringValue = kLongText } } }, player.Headers)),
            ("country", async () => await player.Account.RegisterProfileAsync(
                new() { Type = ProfileType.AndroidDevice, ProfileId = "other", Country = new string('x', 400) })),
            ("colour", async () => await player.Account.UpdatePlayerForGameAsync(
                new() { PlayerId = player.Id,
                    PlayerForGame = new() { Inventory = new() { Equipped = { new EquippedItem { Slot = "color", ItemId = kLongText } } } } }, player.Headers)),
            ("colour in zeros", async () => await player.Account.UpdatePlayerForGameAsync(
                new() { PlayerId = player.Id,
                    PlayerForGame = new() { Inventory = new() { Equipped = { new EquippedItem { Slot = "color", ItemId = new string('0', 400) + "1" } } } } },
                    player.Headers)),
            ("pet", async () => await player.Account.UpdatePlayerForGameAsync(
                new() { PlayerId = player.Id,
                    PlayerForGame = new() { CustomInfo = { ["IGP-000"] = new Value { StringValue = new string(' ', 15_000) + "{}" } } } }, player.Headers)),
            ("video ad", async () => await new Escrow.EscrowClient(player.Channel)
                .RegisterWatchAdAsync(new() { PlayerId = player.Id, PlacementId = "home#" + kLongText }, player.Headers)),
            ("video ads", async () =>
            {
                // One such text of over 400 characters would fit into the allowance, but twenty
                // for different places come to more than 8000. The first refusal throws and so
                // ends this loop early.
                for (var i = 0; i < 20; i++)
                    await new Escrow.EscrowClient(player.Channel).RegisterWatchAdAsync(
                        new() { PlayerId = player.Id, PlacementId = $"free_ad_crate#{i}{kLongText[..400]}" }, player.Headers);
            }),
            ("platform", async () => await player.Account.RegisterProfileAsync(
                new() { Type = ProfileType.Facebook, ProfileId = kLongText, PlayerId = player.Id, Proof = "x" }, player.Headers)),
            ("push", async () => await player.Account.UpdatePlayerAsync(new() { Profile = WithPushId(player.Profile, kLongText) }, player.Headers)),
            ("order", async () => await new Purchase.PurchaseClient(player.Channel).MakePurchaseAsync(
                new()
                {
                    PlayerId = player.Id,
                    ItemId = "IAC-1",
                    Currency = "gem",
                    CostId = "4",
                    Context = { ["order"] = new Value { StringValue = kLongText } },
                }, player.Headers)),
            ("document", async () => await player.Account.UpdateClientManagedPlayerAsync(
                new() { PlayerId = player.Id, ClientDataAsJson = new string('x', 1_000_000) }, player.Headers)),
        };
        var before = Size();
        foreach (var (what, call) in calls)
        {
            try
            {
                await call();
            }
            catch (RpcException refused)
            {
                // A reply with an error code throws nothing and skips this check, so such a call
                // is judged by its size alone.
                Assert.True(refused.StatusCode is StatusCode.InvalidArgument or StatusCode.ResourceExhausted, what);
            }
            Assert.True(Size() < before + 5000, what);
        }

        long Size()
        {
            // UNION ALL keeps both sums even if they are equal, where UNION would merge them: 700
            // and 700 must count as 1400.
            const string kSizes = "SELECT SUM(length(data)) FROM accounts UNION ALL SELECT SUM(length(profile_id) + length(push_id)) FROM identities";
            using var store = new AccountStore(server.DataFolder);
            return store.Run(open => open.Query(kSizes, row => row.GetInt64(0))).Sum();
        }

        static PlayerProfile WithPushId(PlayerProfile profile, string pushId)
        {
            // Changing a copy keeps the long id out of player.Profile, which belongs to the player
            // for the whole test. The profile must list at least one entry, or the index below
            // throws.
            var sent = profile.Clone();
            sent.Profiles[0].PushId = pushId;
            return sent;
        }
    }

    /// <summary>
    /// A full account refuses what would add another reward, while matches go on and claiming makes
    /// room again. The steps depend on their order: the same ad is refused before the claim and
    /// accepted after it.
    /// </summary>
    [Fact]
    public async Task A_full_account_can_still_start_matches_and_claim_rewards_but_not_watch_video_ads()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        var ads = new Escrow.EscrowClient(player.Channel);
        // This store is disposed before the next call to the server. The account must exist by
        // now, since the result of Find is used without a check for null.
        using (var store = new AccountStore(server.DataFolder))
            store.Run(open =>
            {
                for (var i = 0; i < 2000; i++)
                    open.Find(player.Id)!.Game!.Held.Add(new HeldReward { Id = "reward " + i, For = HeldFor.Task, Goods = [new Goods("gold", 1)] });
            });
        var full = await Assert.ThrowsAsync<RpcException>(async () => await RegisterAd());
        Assert.Equal(StatusCode.ResourceExhausted, full.StatusCode);
        // This goes to the accounts without a network call and returns nothing that is checked;
        // the step passes if it doesn't throw.
        await server.Local.Accounts.MatchStartedAsync(new MatchStart("room", (int)GameMode.QUORREL, (int)GameMap.PUMBLE_WAR, EventId: "", [player.Id]));
        Assert.NotEmpty((await new Match.MatchClient(player.Channel).StartMatchAsync(new() { PlayerId = player.Id }, player.Headers)).MatchId);
        // The ids must match those planted above, from "reward 0" to "reward 1999". One call
        // claims them all.
        var all = new ClaimEscrowRequest { PlayerId = player.Id, EscrowIds = { Enumerable.Range(0, 2000).Select(i => "reward " + i) } };
        Assert.Equal(ErrorCode.Success, (await ads.ClaimEscrowAsync(all, player.Headers)).Status.Code);
        Assert.NotNull((await RegisterAd()).Escrow);

        async Task<RegisterWatchAdReply> RegisterAd() => await ads.RegisterWatchAdAsync(new() { PlayerId = player.Id, PlacementId = "home" }, player.Headers);
    }

    /// <summary>
    /// These refusals must arrive as the status InvalidArgument. An error code within a normal
    /// reply would fail the test.
    /// </summary>
    [Fact]
    public async Task Calls_with_values_that_no_real_client_sends_are_refused()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        var events = new Analytics.AnalyticsClient(player.Channel);
        await Refused(() => player.Account.SearchPlayersAsync(new() { SearchTerm = "Wob\0", RecordsPerPage = 10 }, player.Headers));
        // The 2001 events have two characters each, about 4 KB of text in all, so the call stands
        // out by its count and not by its size.
        await Refused(() => events.PublishEventsAsync(new() { EventAsJson = { Enumerable.Repeat("{}", 2001) } }, player.Headers));
        // A protobuf float can carry both values. NaN is neither below nor above any bound, so a
        // check that only looks for values outside a range would let it pass.
        foreach (var timezone in new[] { float.NaN, float.PositiveInfinity })
        {
            var profile = player.Profile.Clone();
            profile.Timezone = timezone;
            await Refused(() => player.Account.UpdatePlayerAsync(new() { Profile = profile }, player.Headers));
        }

        // Takes a function instead of a running call, so that an exception thrown while the call
        // starts is caught by the assertion too.
        static async Task Refused<T>(Func<AsyncUnaryCall<T>> call)
        {
            var refusal = await Assert.ThrowsAsync<RpcException>(async () => await call());
            Assert.Equal(StatusCode.InvalidArgument, refusal.StatusCode);
        }
    }

    /// <summary>
    /// Two limits are tried in turn: twelve links to one account, of which ten succeed, and then
    /// twenty further devices that restore it through the first of these links.
    /// </summary>
    [Fact]
    public async Task Linked_accounts_and_devices_are_limited_and_a_new_device_replaces_the_oldest()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync("first");
        var linked = 0;
        for (var i = 0; i < 12; i++)
        {
            // Each link has an id of its own. One beyond the limit is refused by the code in the
            // reply, without an exception, so the loop runs to its end.
            var link = new ProfileRegistrationRequest { Type = ProfileType.Facebook, ProfileId = "me " + i, PlayerId = player.Id, Proof = "right" };
            var reply = await player.Account.RegisterProfileAsync(link, player.Headers);
            if (reply.Status.Code == ErrorCode.Success) linked++;
        }
        Assert.Equal(10, linked);

        for (var i = 0; i < 20; i++)
        {
            // Without this step, devices could share the same time, and it would be unclear which
            // one is the oldest.
            server.Local.Clock.Advance(TimeSpan.FromSeconds(1));
            Assert.Equal(ErrorCode.Success, (await player.Account.RestoreProfileAsync(
                new() { Type = ProfileType.Facebook, ProfileId = "me 0", Proof = "right", DeviceId = "device " + i })).Status.Code);
        }
        // With "first", 21 devices have used the account. The oldest is locked out while "device
        // 0", the next in age, still gets in, which fits a limit of 20.
        Assert.Equal(ErrorCode.InvalidPlayer, await Open("first"));
        Assert.Equal(ErrorCode.Success, await Open("device 0"));
        Assert.Equal(ErrorCode.Success, await Open("device 19"));
        Assert.NotEqual(player.Id, (await server.NewPlayerAsync("first")).Id); // a new account

        async Task<ErrorCode> Open(string device) =>
            (await player.Account.CreateSessionAsync(new() { PlayerId = player.Id, DeviceId = device, Force = true })).Status.Code;
    }

    /// <summary>
    /// Each case puts the line break into one field and leaves the other one valid, so neither
    /// check can hide a gap in the other. The break is at the end because in a .NET pattern $ also
    /// matches before a final \n.
    /// </summary>
    [Theory]
    [InlineData("Wob\n", "wob")]
    [InlineData("Wob", "wob\n")]
    public async Task A_name_has_one_line(string name, string username)
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        var changed = player.Profile.Clone();
        changed.DisplayName = name;
        changed.Username = username;
        var reply = await player.Account.UpdatePlayerAsync(new() { Profile = changed }, player.Headers);
        Assert.Equal(ErrorCode.PlayerUpdateplayerInvalidName, reply.Status.Code);
    }

    /// <summary>
    /// Tries both ways to earn more than a day's worth: first collecting many rewards and claiming
    /// them together, then claiming each one at once. The gold is compared only at the end, so it
    /// covers both.
    /// </summary>
    [Fact]
    public async Task Registering_many_video_ads_before_claiming_their_rewards_does_not_pay_more()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        var ads = new Escrow.EscrowClient(player.Channel);
        var gold = await player.CoinsAsync("gold");
        List<string> rewards = [];
        // Another ad for the same place replaces the unclaimed reward. Ads for places with a number are refused, since this kind of ad has no target.
        foreach (var place in Enumerable.Range(0, 10).SelectMany(i => new[] { "coinstore", "coinstore#" + i }))
        {
            var ad = await ads.RegisterWatchAdAsync(new() { PlayerId = player.Id, PlacementId = place }, player.Headers);
            // A refused ad shows as a reply without an escrow. The list may also hold ids of
            // rewards that a later ad has replaced.
            if (ad.Escrow is not null) rewards.Add(ad.Escrow.EscrowId);
        }
        // Replaced rewards are claimed as well. The replies are ignored, because the gold at the
        // end tells what was really paid.
        foreach (var reward in rewards)
            await ads.ClaimEscrowAsync(new() { PlayerId = player.Id, EscrowId = reward }, player.Headers);
        // Uses up whatever the day still allows. Whether the first part paid for one ad or for
        // three, the total must come to 3 * 40 = 120 gold.
        for (var i = 0; i < 10; i++)
        {
            var ad = await ads.RegisterWatchAdAsync(new() { PlayerId = player.Id, PlacementId = "coinstore" }, player.Headers);
            if (ad.Escrow is not null)
                await ads.ClaimEscrowAsync(new() { PlayerId = player.Id, EscrowId = ad.Escrow.EscrowId }, player.Headers);
        }
        const int kAdsADay = 3, kGoldForAd = 40;
        Assert.Equal(gold + kAdsADay * kGoldForAd, await player.CoinsAsync("gold"));
    }

    [Fact]
    public async Task Only_the_latest_200_friend_requests_and_blocked_players_are_kept()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        // A player who hasn't finished a match may not store so many requests.
        AccountEditor.Put(server.DataFolder, player.Id, "$.Game.Statistics.gms", "1");
        // The SQL below finds these accounts by the beginning of their names. With 201 of them,
        // requests and blocks are each one over the limit before the test makes a call of its own.
        CrowdTests.Fill(server.DataFolder, count: 201, trophies: i => i, "Pixel");
        // The rows are written directly and get the time 1, so the request and the block that are
        // later made by calls count as the latest.
        using (var store = new AccountStore(server.DataFolder))
            store.Run(open => open.Execute("""
                INSERT INTO requests (type, signature, sender, receiver, data, at, expires, accepted_at)
                    SELECT 1, id, $1, id, '', 1, 0, 0 FROM accounts WHERE name LIKE 'Pixel%';
                INSERT INTO blocks (account, blocked, at) SELECT $1, id, 1 FROM accounts WHERE name LIKE 'Pixel%';
                """, player.Id));
        var other = await server.NewPlayerAsync("other");
        var signature = SocialTests.SignatureOf(player.Id, other.Id);
        var requests = new Request.RequestClient(player.Channel);
        await requests.SendAsync(new() { PlayerId = player.Id, Data = new() { Type = RequestType.Friend, ReceiverId = other.Id, Signature = signature } },
            player.Headers);
        var open = (await requests.PendingRequestsAsync(new() { RequestingId = player.Id, Type = RequestType.Friend }, player.Headers)).Requests;
        // The 201 planted requests and the sent one would make 202. Only 200 come back, and the
        // newest is first, which its signature proves.
        Assert.Equal((200, signature), (open.Count, open[0].Signature));

        var friends = new Friend.FriendClient(player.Channel);
        Assert.Equal(200, (await Blocked(page: 1)).Count); // as many as fit on a page
        // The list was full, so the new block must push out an older one. The empty second page
        // shows that the surplus is gone and has not just moved on.
        await friends.BlockFriendAsync(new() { FriendId = other.Id }, player.Headers);
        Assert.Contains(other.Id, await Blocked(page: 1));
        Assert.Empty(await Blocked(page: 2));

        async Task<List<string>> Blocked(int page) =>
            [.. (await friends.GetBlockedListAsync(new() { Count = 10_000, Page = page }, player.Headers)).Friends.Select(blocked => blocked.PlayerId)];
    }

    /// <summary>
    /// The client sends 40 calls but reads only the headers of the responses. The server should
    /// then stop producing answers instead of holding 40 large documents in memory.
    /// </summary>
    [Fact]
    public async Task The_server_stops_answering_a_client_that_does_not_read_its_responses()
    {
        await using var server = await RunningServer.StartAsync();
        var mob = await server.NewPlayerAsync("device-1");
        var ann = await server.NewPlayerAsync("device-2");
        // The document is larger than what a connection buffers. Only players who have finished a match may store that much.
        AccountEditor.Put(server.DataFolder, mob.Id, "$.Game.Statistics.gms", "1");
        // The euro sign takes three bytes in UTF-8, so 99,000 of them make a document of 297,000
        // bytes.
        await mob.Account.UpdateClientManagedPlayerAsync(new() { PlayerId = mob.Id, ClientDataAsJson = new string('\u20ac', 99_000) }, mob.Headers);
        using var client = new HttpClient(RunningServer.Handler(server.Local.Certificate));
        // The message must stay below 256 bytes, because the frame built from it writes the length
        // into a single byte and leaves the three higher ones at zero.
        var message = new GetClientManagedPlayerRequest { PlayerId = mob.Id }.ToByteArray();
        // One byte says that the message isn't compressed, and four bytes hold its length.
        byte[] request = [0, 0, 0, 0, (byte)message.Length, .. message];
        var answered = 0;
        // The tasks are dropped on purpose: calls that the server holds back don't end during the
        // test, so awaiting them would hang.
        for (var i = 0; i < 40; i++)
            _ = AskAsync();
        // Makes sure that the server has begun to answer. Otherwise, a small count at the end
        // could simply mean that it was slow.
        while (Volatile.Read(ref answered) == 0)
            await Task.Delay(10);
        // While another player is served, the server would have time to answer all 40 calls.
        for (var i = 0; i < 20; i++)
            await ann.RecordAsync();
        Assert.InRange(Volatile.Read(ref answered), 1, 20);

        // Builds the gRPC call by hand, since a generated client would read the whole response by
        // itself. It counts answers with Interlocked because many of these tasks run at once.
        async Task AskAsync()
        {
            using var call = new HttpRequestMessage(HttpMethod.Post, $"https://127.0.0.1:{server.Local.BackendPort}/api.Player/GetClientManagedPlayer")
            {
                Version = HttpVersion.Version20,
                VersionPolicy = HttpVersionPolicy.RequestVersionExact,
                Content = new ByteArrayContent(request) { Headers = { ContentType = new("application/grpc") } },
                Headers = { { "TE", "trailers" }, { "Authorization", "Bearer " + mob.Token } },
            };
            // Returns once the headers are there and leaves the body unread. HTTP/2 flow control
            // then keeps the server from sending the rest.
            await client.SendAsync(call, HttpCompletionOption.ResponseHeadersRead);
            Interlocked.Increment(ref answered);
        }
    }

    /// <summary>
    /// First, 90 short calls at once all get an answer, since each one that ends makes room for
    /// another. Then 90 endless calls show how many the server lets in together.
    /// </summary>
    [Fact]
    public async Task Calls_beyond_the_limit_of_a_connection_wait_until_others_have_ended()
    {
        await using var server = await RunningServer.StartAsync();
        var connection = server.Connect();
        var config = new Config.ConfigClient(connection);
        var answers = await Task.WhenAll(Enumerable.Range(0, 90).Select(_ => config.GetStatusAsync(new()).ResponseAsync));
        Assert.All(answers, answer => Assert.NotEmpty(answer.Entries));

        // ToList starts each call exactly once. Without it, every count below would run the query
        // again and begin 90 more calls.
        var beginnings = Enumerable.Range(0, 90).Select(_ => BeginEndlessCall(connection)).ToList();
        // This ends only if the limit is at most 90, the number of calls begun above.
        while (beginnings.Count(beginning => beginning.IsCompleted) < AnswerLimit.MaxCallsPerConnection)
            await Task.Delay(10);
        var other = new Config.ConfigClient(server.Connect());
        // While another connection is served, further endless calls would have time to begin.
        for (var i = 0; i < 20; i++)
            await other.GetStatusAsync(new());
        Assert.Equal(AnswerLimit.MaxCallsPerConnection, beginnings.Count(beginning => beginning.IsCompleted));
    }

    /// <summary>Begins a call that never ends. Completes when the connection has room for it and its first data is sent.</summary>
    static Task BeginEndlessCall(ChannelBase connection)
    {
        // Neither completes the request stream nor disposes of the call, and that keeps it open.
        // The caller only gets the task of the first write.
        var call = connection.CreateCallInvoker().AsyncClientStreamingCall(sEndless, host: null, options: default);
        // The server ends calls that send too slowly. After so much data at the beginning, that takes more than a minute.
        return call.RequestStream.WriteAsync(new() { DisplayName = new string('x', 20_000) });
    }

    [Fact]
    public async Task Calls_that_never_end_do_not_block_new_players_of_the_same_household()
    {
        await using var server = await RunningServer.StartAsync();
        // With so many open calls, the server answers only one call of each caller at a time.
        for (var i = 0; i < 30; i++)
        {
            // Every round opens a new connection from the same address, so all of them and the new
            // player below belong to one household.
            var mob = server.Connect();
            for (var call = 0; call < AnswerLimit.MaxCallsPerCaller; call++)
                await BeginEndlessCall(mob);
        }
        // The time limit is shorter than the minute or more for which the server puts up with an
        // endless call, so the player has to get in while such calls are still open.
        await server.NewPlayerAsync().WaitAsync(TimeSpan.FromSeconds(30));
    }

    /// <summary>
    /// The flood comes from 60 connections without a session, all from the address of the new
    /// player, who must still be served within 30 seconds.
    /// </summary>
    [Fact]
    public async Task Costly_calls_without_a_session_do_not_block_new_players_of_the_same_household()
    {
        await using var server = await RunningServer.StartAsync();
        var longest = (await new Config.ConfigClient(server.Connect()).GetStatusAsync(new())).Entries.First(file => file.Name == "gameelements");
        var mobs = Enumerable.Range(0, 60).Select(_ => new Config.ConfigClient(server.Connect())).ToList();
        // Together, these calls cost more than a single connection may cost in a minute.
        List<Task> answers = [];
        foreach (var mob in mobs)
            for (int call = 0; call < AnswerLimit.MaxCallsPerCaller; call++)
                answers.Add(mob.FetchConfigAsync(new() { Name = longest.Name, Label = longest.Label }).ResponseAsync);
        // Waits for the first answer, so that the server is already busy with the flood when the
        // new player arrives.
        await Task.WhenAny(answers);
        await server.NewPlayerAsync().WaitAsync(TimeSpan.FromSeconds(30));
        // The costly calls may be delayed but not dropped: each must get its answer in the end,
        // and one that failed throws here.
        await Task.WhenAll(answers);
    }

    [Fact]
    public async Task The_server_limits_guesses_of_an_account_key_and_the_number_of_new_accounts()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        await player.Account.RegisterProfileAsync(
            new() { Type = ProfileType.Facebook, ProfileId = "me", PlayerId = player.Id, Proof = "right" }, player.Headers);
        // These wrong guesses use up what is allowed. The correct proof, with which the account
        // was linked above, is then refused as well.
        for (var i = 0; i < 20; i++)
            Assert.NotEqual(ErrorCode.Success, await Restore("wrong"));
        Assert.NotEqual(ErrorCode.Success, await Restore("right"));

        var created = 0;
        for (var i = 0; i < 100; i++)
        {
            var reply = await player.Account.RegisterProfileAsync(new() { Type = ProfileType.AndroidDevice, ProfileId = "device " + i });
            if (reply.Status.Code == ErrorCode.Success) created++;
        }
        // A household can create 60 accounts in ten minutes, and the test's own player was the first.
        Assert.Equal(59, created);
        // A known device still gets in.
        Assert.Equal(player.Id, (await server.NewPlayerAsync()).Id);

        async Task<ErrorCode> Restore(string proof) =>
            (await player.Account.RestoreProfileAsync(new() { Type = ProfileType.Facebook, ProfileId = "me", Proof = proof, DeviceId = "new" })).Status.Code;
    }

    /// <summary>
    /// Asks the Doorkeeper directly, with time that the test moves on by itself, because the limit
    /// for a day can't be reached by waiting.
    /// </summary>
    [Fact]
    public void A_caller_who_returns_every_ten_minutes_can_create_600_accounts_in_a_day()
    {
        using var backend = new StagedBackend();
        var door = backend.The<Doorkeeper>();
        var caller = new StagedPlayer(backend, "first");
        int made = 1; // the caller's own
        // At 60 accounts in ten minutes, ten visits are enough to reach 600. The other ten must
        // add nothing, which shows that a second, longer limit applies.
        for (int visit = 0; visit < 20; visit++)
        {
            // LetsRegister only asks, and CountRegistration records, so both are needed for each
            // account. The bound of 1000 ends the loop if the limit fails.
            while (made < 1000 && door.LetsRegister(caller))
            {
                door.CountRegistration(caller);
                made++;
            }
            backend.Wait(TimeSpan.FromMinutes(10));
        }
        Assert.Equal(600, made);
        backend.Wait(days: 1);
        Assert.True(door.LetsRegister(caller));
    }

    /// <summary>
    /// Compares four players: one who has never played, one with a finished match, one who owns
    /// something and one who is banned. Only the first may lose the account, and only in the second
    /// round of deletion.
    /// </summary>
    [Fact]
    public async Task An_account_that_has_never_played_can_store_little_and_is_deleted_after_a_month()
    {
        await using var server = await RunningServer.StartAsync();
        var mob = await server.NewPlayerAsync("mob");
        var ann = await server.NewPlayerAsync("ann");
        var bob = await server.NewPlayerAsync("bob");
        // Of the 400 messages sent, at least four remain, because the last one to each of the four
        // friends is kept.
        Assert.InRange(await Chat(mob), 4, 50);
        Assert.InRange(await Fill(mob), 1, 50);
        // The last message to each friend is kept, so there is soon no room left for messages to further friends.
        ChatLine?[] toFurtherFriends = await Task.WhenAll(Enumerable.Range(4, 3).Select(friend => Say(mob, friend)));
        Assert.Contains(toFurtherFriends, line => line is null);
        // Ann has finished a match, so she can store more.
        AccountEditor.Put(server.DataFolder, ann.Id, "$.Game.Statistics.gms", "1");
        Assert.Equal(100, await Fill(ann));
        Assert.Equal(400, await Chat(ann));

        // Bob's account is kept because he has won something, and that of a banned player because the ban needs it.
        AccountEditor.Fill(server.DataFolder, bob.Id, "gold", 1);
        var banned = await server.NewPlayerAsync("banned");
        server.Local.Notices.Current = new Notices { Bans = [new Ban(banned.Id) { Devices = true }] };
        server.Local.Clock.Advance(TimeSpan.FromDays(31));
        await server.Local.EraseAbandonedAsync();
        // Nothing is deleted the first time, because the date may be wrong.
        Assert.NotEmpty(AccountEditor.TablesWith(server.DataFolder, mob.Id));
        // The second round does delete. The other three accounts must survive it for their
        // different reasons.
        await server.Local.EraseAbandonedAsync();
        Assert.All([ann, bob, banned], player => Assert.NotEmpty(AccountEditor.TablesWith(server.DataFolder, player.Id)));
        Assert.Empty(AccountEditor.TablesWith(server.DataFolder, mob.Id));

        // Sends a hundred messages to each of four friends, and returns how many of them are kept.
        async Task<int> Chat(TestPlayer player)
        {
            // The four channels grow in step. A line's number goes on counting up to 100 even
            // after older lines have been dropped, so it isn't the number of lines kept.
            for (var line = 1; line <= 100; line++)
                for (var friend = 0; friend < 4; friend++)
                    Assert.Equal(line, (await Say(player, friend))?.Number);
            var kept = await Task.WhenAll(Enumerable.Range(0, 4).Select(friend => server.Local.Accounts.LinesOfAsync(ChannelOf(player, friend))));
            // The newest line comes last and must have survived. The index would throw if a
            // channel had no lines at all.
            Assert.All(kept, lines => Assert.Equal(100, lines[^1].Number));
            return kept.Sum(lines => lines.Count);
        }

        static string ChannelOf(TestPlayer player, int friend) => $"{friend}_{player.Id}_pr";

        Task<ChatLine?> Say(TestPlayer player, int friend) =>
            server.Local.Accounts.KeepAsync(ChannelOf(player, friend), new KeyValues(capacity: 1).PutUtf("msg", new string('x', 200)), player.Id);

        // Stores up to a hundred links, and returns how many the account could take.
        static async Task<int> Fill(TestPlayer player)
        {
            var links = new Links.LinksClient(player.Channel);
            for (var i = 0; i < 100; i++)
            {
                try
                {
                    await links.KeepAsync(new() { PlayerId = player.Id, Address = $"quorrels://{i}{new string('x', 400)}" }, player.Headers);
                }
                catch (RpcException full) when (full.StatusCode == StatusCode.ResourceExhausted)
                {
                    // Counting starts at zero, so i is the number of links stored before the
                    // refused one: a refusal at i = 7 means that links 0 to 6 were kept. Any other
                    // status fails the test.
                    return i;
                }
            }
            return 100;
        }
    }

    /// <summary>
    /// A refused call still makes the server read its data, so it has to cost something; otherwise,
    /// refused calls would be a free way to keep it busy.
    /// </summary>
    [Fact]
    public async Task Reading_a_long_document_is_charged_to_the_player_even_if_it_is_refused()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        var bill = server.Local.World.Bills.Of(player.Id);
        // The document is too long for a call, but its size is charged all the same.
        var refused = new UpdateClientManagedPlayerRequest { PlayerId = player.Id, ClientDataAsJson = new string('\u20ac', 100_001) };
        // If the clock ran, the player would pay off the debt during the test.
        server.Time.Hold();
        for (var i = 0; i < 20; i++)
            await Assert.ThrowsAsync<RpcException>(async () => await player.Account.UpdateClientManagedPlayerAsync(refused, player.Headers));
        // A PaidAt in the future is debt. Twenty calls of about 300 KB each must add up to more
        // than ten seconds, so more than half a second for each.
        Assert.True(bill.PaidAt > server.Local.Clock.Steady.AddSeconds(10));
    }

    /// <summary>
    /// The client completes the handshake and then sends nothing. The bill must rise all the same,
    /// on the port for rooms as well as on that for calls.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task A_TLS_handshake_is_charged_to_the_household_even_if_nothing_follows(bool toRooms)
    {
        await using var server = await RunningServer.StartAsync();
        var household = server.Local.World.Bills.Of(Callers.HouseholdOf(IPAddress.Loopback));
        // Must be read before the socket is opened, or the charge could already be included.
        var before = household.PaidAt;
        using var socket = new TcpClient("127.0.0.1", toRooms ? server.Local.RoomPort : server.Local.BackendPort);
        var certificate = server.Local.Certificate.GetCertHashString();
        // Accepts only the certificate of this server, by its hash. If none is shown, the
        // comparison with null is false and the handshake fails.
        using var caller = new SslStream(socket.GetStream(), leaveInnerStreamOpen: false, (_, shown, _, _) => shown?.GetCertHashString() == certificate);
        var options = new SslClientAuthenticationOptions { TargetHost = "localhost", ApplicationProtocols = [SslApplicationProtocol.Http2] };
        await caller.AuthenticateAsClientAsync(options);
        // The test waits for only half of the timeout, because being disconnected after it costs something too.
        Assert.True(SpinWait.SpinUntil(() => household.PaidAt > before, LinkLimits.Handshake / 2));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task One_address_cannot_take_all_connections(bool toRooms)
    {
        await using var server = await RunningServer.StartAsync();
        var port = toRooms ? server.Local.RoomPort : server.Local.BackendPort;
        const int kMaxConnections = 400;
        // The constructor connects at once, and a connection over the limit is still accepted at
        // first. The server's refusal shows only when it closes the connection.
        var mob = Enumerable.Range(0, kMaxConnections + 1).Select(_ => new TcpClient("127.0.0.1", port)).ToList();
        var endings = mob.ConvertAll(WaitForEnd);
        // The server closes a refused connection at once. It gives the others some seconds to send something.
        await Task.WhenAny(endings).WaitAsync(TimeSpan.FromMinutes(1));
        // Counts right after the first ending, while the connections within the limit are still
        // open. Counting later would include those closed for their silence.
        var refused = endings.Count(ending => ending.IsCompleted);
        Assert.Equal(1, refused);
        // Ends the reads that are still waiting on the open connections.
        mob.ForEach(connection => connection.Dispose());

        // Completes when the server closes the connection. A regular end makes ReadExactlyAsync
        // throw an EndOfStreamException, which is an IOException like that of a reset, so both are
        // caught.
        static async Task WaitForEnd(TcpClient connection)
        {
            try
            {
                await connection.GetStream().ReadExactlyAsync(new byte[1]);
            }
            catch (IOException)
            {
                // The server has closed the connection.
            }
        }
    }
}
