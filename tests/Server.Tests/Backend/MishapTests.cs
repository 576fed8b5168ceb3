using System.Text.Json;
using Api;
using Protocol;
using GameMap = Protocol.Rooms.GameMap;
using GameMode = Protocol.Rooms.GameMode;

namespace Server.Tests;

/// <summary>Tests how the account services cope with trouble, such as crashes, wrong dates, a full disk or damaged data.</summary>
public sealed class MishapTests
{
    const string kEventWithFee = "TDMRB";
    const int kFee = 25;

    /// <summary>ID of a game from Pool Party. Each reported result says that the player has played this game to its end.</summary>
    const string kPartyGame = "ptb";

    [Fact]
    public async Task The_fee_of_a_match_is_refunded_once_if_the_server_stops_during_the_match()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        await Begin(player, "played");
        await Win(player, "played");
        var gold = await player.CoinsAsync("gold");
        await Begin(player, "broken off");
        await Begin(player, "broken off"); // the player rejoins
        Assert.Equal(gold - kFee, await player.CoinsAsync("gold"));

        for (var start = 0; start < 2; start++) Assert.Equal(gold, await GoldAfterRestartAsync(server));
    }

    [Fact]
    public async Task A_player_eliminated_before_the_server_stopped_is_paid_once_for_the_match()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        await Begin(player, "broken off");
        var gold = await player.CoinsAsync("gold");
        // Players who are eliminated are paid only when the match ends or breaks off.
        await server.Local.Accounts.PlayerEliminatedAsync(Victory(player, "broken off") with { Result = MatchResult.Loss });
        Assert.Equal(gold, await player.CoinsAsync("gold"));

        // The fee is refunded, and the match is paid as well.
        var paid = await GoldAfterRestartAsync(server);
        Assert.True(paid > gold + kFee, $"{paid} after {gold} and the fee");
        Assert.Equal(paid, await GoldAfterRestartAsync(server));
    }

    [Fact]
    public async Task A_player_who_can_no_longer_pay_the_whole_fee_pays_nothing_and_cannot_play()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        AccountEditor.Put(server.DataFolder, player.Id, "$.Game.Wallet.gold", $"{kFee - 1}");
        Assert.Equal([player.Id], await Begin(player, "one coin short"));
        Assert.Equal(kFee - 1, await player.CoinsAsync("gold"));
        AccountEditor.Put(server.DataFolder, player.Id, "$.Game.Wallet.gold", $"{kFee}");
        Assert.Empty(await Begin(player, "paid"));
        Assert.Equal(0, await player.CoinsAsync("gold"));
        Assert.Empty(await Begin(player, "paid")); // the player rejoins
    }

    [Theory]
    [InlineData(false, 0, 0)]
    [InlineData(true, kFee, 1)]
    public async Task A_match_that_was_too_short_pays_nothing_and_refunds_the_fee_unless_the_player_left(bool quit, int cost, int played)
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        int gold = await player.CoinsAsync("gold");
        int gems = await player.CoinsAsync("gem");
        await Begin(player, "short");
        await Win(player, "short", seconds: 8, quit);
        Assert.Equal((gold - cost, gems), (await player.CoinsAsync("gold"), await player.CoinsAsync("gem")));
        using var accounts = new AccountStore(server.DataFolder);
        foreach (string count in new[] { PlayerStatistics.MATCHES, Matches.PlayedOf(kPartyGame) })
            Assert.Equal(played, accounts.Run(store => store.Find(player.Id)!.Game!.Statistic(count)));
    }

    [Fact]
    public async Task Setting_the_date_back_does_not_prolong_the_wait_for_a_crate()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        await Win(player, "won");
        using var accounts = new AccountStore(server.DataFolder);
        CrateSlot Slot(StoreTransaction store) => store.Find(player.Id)!.Game!.Slots[0];
        // The player begins to unlock the crate.
        accounts.Run(store => Slot(store).AvailableAt = server.Local.Clock.UtcSeconds + Slot(store).Duration);
        server.Local.Clock.Advance(TimeSpan.FromDays(-1));
        // With this call, the server updates the account to the new date.
        await player.RecordAsync();
        var slot = accounts.Run(Slot);
        Assert.InRange(Crates.SecondsLeft(slot, server.Local.Clock.UtcSeconds), 0, slot.Duration);
    }

    [Fact]
    public async Task Correcting_a_date_that_was_a_month_ahead_blocks_nothing_for_more_than_a_day()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        var calendar = new CalendarReward.CalendarRewardClient(player.Channel);
        var friends = new Friend.FriendClient(player.Channel);
        // Accepts the player's friend request by itself, some time after it was sent.
        var bot = Enumerable.Range(1, 20).Select(BotAccounts.IdOf).Except(await FriendsAsync()).First();

        server.Local.Clock.Advance(TimeSpan.FromDays(30));
        await new Request.RequestClient(player.Channel).SendAsync(
            new() { PlayerId = player.Id, Data = Requests.ToBeFriends(player.Id, bot) }, player.Headers);
        string missionOfWrongDate = await PlayForADayAsync("wrong date");
        server.Local.Clock.Advance(TimeSpan.FromDays(-30));
        string missionOfRightDate = await PlayForADayAsync("right date");

        Assert.NotEqual(missionOfWrongDate, missionOfRightDate);
        Assert.Contains(bot, await FriendsAsync());
        Assert.True((await NextCalendarDayAsync()).AvailableFrom <= server.Local.Clock.UtcSeconds + Seasons.kDay);
        Assert.True(await WonThisWeekAsync(player) > 0);

        // Takes the daily gift and the reward of the calendar, and wins a match. Returns the ID of the newest daily mission.
        async Task<string> PlayForADayAsync(string match)
        {
            Assert.Equal(ErrorCode.Success, (await player.BuyAsync("OFF-DAILY-GIFT", "custom")).Status.Code);
            await calendar.CalendarRewardClaimAsync(new CalendarRewardClaimRequest { Token = (await NextCalendarDayAsync()).Token }, player.Headers);
            var open = await new Mission.MissionClient(player.Channel).FetchMissionsAsync(
                new FetchMissionsRequest { PlayerId = player.Id, MissionTypes = { "daily-free" } }, player.Headers);
            await Win(player, match);
            return open.Missions.Last().MissionId;
        }

        async Task<CalendarRewardStatus> NextCalendarDayAsync() => (await calendar.GetCalendarRewardStatusAsync(
            new GetCalendarRewardStatusRequest { CalendarType = "daily" }, player.Headers)).CalendarRewardStatusList.First(day => !day.Claimed);

        async Task<IEnumerable<string>> FriendsAsync() =>
            (await friends.GetFriendsListAsync(new() { PlayerId = player.Id }, player.Headers)).Friends.Select(friend => friend.PlayerId);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(61)]
    [InlineData(-61)]
    public async Task Belongings_lost_to_a_wrong_date_come_back_when_the_date_is_corrected(int wrongBy)
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        // Even the earliest of the wrong dates is then after the server's first day.
        server.Local.Clock.Advance(TimeSpan.FromDays(100));
        // With this call, the server updates the account to the new date.
        await player.RecordAsync();
        AccountEditor.Fill(server.DataFolder, player.Id, "gem", 380); // the price of the golden pass
        Assert.Equal(ErrorCode.Success, (await player.BuyAsync("BP-PR", "gem")).Status.Code);
        AccountEditor.Put(server.DataFolder, player.Id, "$.Game.Statistics." + PlayerStatistics.TROPHIES, "5000");
        var soon = server.Local.Clock.UtcSeconds + 9000;
        AccountEditor.Put(server.DataFolder, player.Id, "$.Game.Mods", $$"""[{"Item": "TRP-IM", "Expires": {{soon}}, "Quantity": 1}]""");
        await Win(player, "right");
        string had = await BelongingsAsync(player);
        int won = await WonThisWeekAsync(player);
        Assert.Contains("golden", had);

        server.Local.Clock.Advance(TimeSpan.FromDays(wrongBy));
        // With these calls, the server updates the account to the wrong date.
        await BelongingsAsync(player);
        await Win(player, "wrong");
        server.Local.Clock.Advance(TimeSpan.FromDays(-wrongBy));
        Assert.Equal(had, await BelongingsAsync(player));
        // The match on the wrong date may count as well.
        Assert.InRange(await WonThisWeekAsync(player), won, 10 * won);
        Assert.InRange((await player.RecordAsync()).Stats[PlayerStatistics.TROPHIES].IntValue, 5000, 5100);
    }

    /// <summary>Lists what a wrong date could take: the player's boosters, pass and missions.</summary>
    static async Task<string> BelongingsAsync(TestPlayer player)
    {
        string me = player.Id;
        var headers = player.Headers;
        var passes = await new Tournament.TournamentClient(player.Channel)
            .FetchAvailableAsync(new() { PlayerId = me, TournamentTypes = { TournamentType.Battlepass } }, headers);
        var missions = await new Mission.MissionClient(player.Channel)
            .FetchMissionsAsync(new() { PlayerId = me, MissionTypes = { "daily-free", "stage-free" } }, headers);
        var mods = (await player.RecordAsync()).Inventory.Mods;
        // Passes of past seasons, if any, come before the present one.
        var pass = passes.Tournaments[^1];
        return string.Join('\n', [.. mods.Select(mod => mod.ItemId), $"{pass.Id} {pass.Properties["bptp"].StringValue}",
            .. missions.Missions.Select(mission => $"{mission.MissionId} {mission.CurrentValue}").Order()]);
    }

    static async Task<int> WonThisWeekAsync(TestPlayer player) =>
        (await CrowdTests.Ranks(player, page: 1, size: 1, "QUORREL-WEEKLY-LB")).Self.Properties["sc"].IntValue;

    [Theory]
    [InlineData(8 * 3600, 8 * 3600)]
    [InlineData(2, 0)] // a small correction of the time
    [InlineData(-8 * 3600, -8 * 3600)]
    public void Sleep_and_date_changes_move_the_clock_for_crates_but_not_the_clock_for_matches(int secondsJumped, int secondsCounted)
    {
        var machine = new SleepingMachine();
        var clock = new ServerClock(machine: machine);
        var start = clock.Now;
        for (int time = 0; time < 2; time++)
        {
            machine.Calendar += TimeSpan.FromSeconds(secondsJumped);
            Assert.Equal((start.AddSeconds(secondsCounted), start), (clock.Now, clock.Steady));
            machine.Calendar = start;
            Assert.Equal((start, start), (clock.Now, clock.Steady));
        }
    }

    [Fact]
    public void The_oldest_unclaimed_rewards_are_paid_automatically_so_that_accounts_stay_small()
    {
        const int kPointsForMission = 50;
        using var life = new StagedLife();
        int finished = 0;
        int pointsPaid = 0;
        int sizeAtHalfTime = 0;
        for (int day = 1; day <= 540; day++)
        {
            life.Do((_, game) =>
            {
                int had = game.Pass.Points;
                life.The<Missions>().BringUpToDate(game, ["daily-free"], life.Now);
                pointsPaid += game.Pass.Points - had;
                foreach (var mission in game.Missions.Where(mission => mission.Value == 0))
                {
                    mission.Value = mission.Target;
                    finished++;
                }
                // The account also keeps payments.
                game.PocketMoney.Orders.Add(new PaidOrder { Id = $"{day}", Token = $"{day}", Item = "gem" });
                var bought = new MakePurchaseRequest { ItemId = "gem", Receipt = $$"""{"purchaseToken": "{{day}}", "productId": ""}""" };
                Assert.Equal(ErrorCode.Success, life.The<PretendTill>().Deliver(game, bought, life.Now, new Grant()));
            });
            life.Wait(days: 1);
            // In the first half, the account reaches its full size.
            if (day == 270) sizeAtHalfTime = JsonSerializer.Serialize(life.Record).Length;
        }
        int missionsPaid = pointsPaid / kPointsForMission;
        Assert.Equal(finished, missionsPaid + life.Record.Missions.Count);
        Assert.InRange(JsonSerializer.Serialize(life.Record).Length, 1, 1.2 * sizeAtHalfTime);
    }

    [Fact]
    public async Task On_a_full_disk_calls_fail_and_writes_that_cannot_be_repeated_wait_for_space()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-");
        using (var store = new AccountStore(data.FullName))
        {
            static int Write(StoreTransaction transaction) => transaction.Execute("INSERT INTO facts VALUES ('long', $1)", new string('x', 100_000));
            // The limit can't be lower than the present size, so the database can no longer grow.
            store.Run(transaction => transaction.Execute("PRAGMA max_page_count = 1"));
            Assert.Throws<DiskFullException>(() => store.Run(Write));
            Assert.False(store.RunIfThereIsRoom(Write));
            var waiting = store.RunWhenThereIsRoom(Write);
            Assert.False(waiting.IsCompleted);

            store.Run(transaction => transaction.Execute("PRAGMA max_page_count = 1000"));
            await waiting;
            var written = store.Run(transaction => transaction.Query("SELECT name FROM facts WHERE name = 'long'", row => row.GetString(0)));
            Assert.Single(written);
        }
        data.Delete(recursive: true);
    }

    [Theory]
    [InlineData("substr(data, 2)")]
    [InlineData("json_set(data, '$.DeleteAt', 1, '$.Gender', 'many')")]
    [InlineData("json_set(data, '$.DisplayName', null)")]
    [InlineData("json_remove(data, '$.ShortId')")]
    [InlineData("(SELECT data FROM accounts other WHERE other.id <> accounts.id)")]
    [InlineData("json_set(data, '$.Game.Statistics', null)")]
    [InlineData("json_set(data, '$.Game.Equipped.hat', null)")]
    [InlineData("json_set(data, '$.Game.Owned[0]', null)")]
    [InlineData("json_set(data, '$.Game.Slots[0]', null)")]
    [InlineData("json_set(data, '$.Game', null)", true)]
    [InlineData("json_set(data, '$.Game.Equipped', json('{}'))", true)]
    public async Task A_damaged_account_affects_neither_the_server_nor_other_players(string damaged, bool canBeOpened = false)
    {
        await using var server = await RunningServer.StartAsync();
        // The damaged account belongs to the host.
        server.HostDevice = "device-2";
        var player = await server.NewPlayerAsync("device-1");
        var unlucky = await server.NewPlayerAsync("device-2");
        await Begin(unlucky, "broken off");
        using (var accounts = new AccountStore(server.DataFolder))
            accounts.Run(store =>
            {
                Friendships.Make(store, player.Id, unlucky.Id, now: 1);
                return store.Execute($"UPDATE accounts SET data = {damaged} WHERE id = $1", unlucky.Id);
            });

        await server.StartAgainAsync();
        player = await server.NewPlayerAsync("device-1");
        string me = player.Id;
        string friend = unlucky.Id;
        var headers = player.Headers;
        var friends = new Friend.FriendClient(player.Channel);
        var poke = new SendPushRequest { PlayerId = me, ToPlayerIds = { friend }, DataAsJson = """{"data": {"type": "poke"}}""" };
        // The damaged account must not make any of these calls throw.
        await player.Account.GetPlayerAsync(new() { PlayerId = friend }, headers);
        Assert.NotEmpty((await CrowdTests.Ranks(player, page: 1, size: 100)).Standings);
        Assert.NotEmpty((await friends.GetFriendsListAsync(new() { PlayerId = me }, headers)).Friends);
        await player.Account.SearchPlayersAsync(new() { SearchTerm = unlucky.Profile.ShortId, RecordsPerPage = 10 }, headers);
        await player.Account.DescribePlayersAsync(new() { PlayerIds = { friend } }, headers);
        await player.Account.GetPlayerForGameAsync(new() { PlayerId = friend }, headers);
        await new Message.MessageClient(player.Channel).SendPushAsync(poke, headers);
        await server.Local.Accounts.MatchStartedAsync(new MatchStart("both", (int)GameMode.QUORREL, (int)GameMap.PUMBLE_WAR, kEventWithFee, [friend, me]));
        await friends.BlockFriendAsync(new() { PlayerId = me, FriendId = friend }, headers);
        await friends.GetBlockedListAsync(new() { PlayerId = me }, headers);

        // The player can still open the damaged account, or gets an error, but never a new account.
        var expected = canBeOpened ? ErrorCode.Success : ErrorCode.PlayerRegisterprofileNotRestorable;
        Assert.Equal(expected, (await player.Account.CreateSessionAsync(new() { PlayerId = friend, DeviceId = "device-2" })).Status.Code);
        Assert.Equal(expected, (await player.Account.RegisterProfileAsync(new() { ProfileId = "device-2" })).Status.Code);

        // The player can start again after the host has followed docs/server.md.
        using (var accounts = new AccountStore(server.DataFolder))
            accounts.Run(store => store.Execute("DELETE FROM identities WHERE account = $1; DELETE FROM devices WHERE account = $1;", friend));
        Assert.Equal(ErrorCode.InvalidPlayer, (await player.Account.CreateSessionAsync(new() { PlayerId = friend, DeviceId = "device-2" })).Status.Code);
        Assert.True((await player.Account.RegisterProfileAsync(new() { ProfileId = "device-2" })).Created);
    }

    /// <summary>Restarts the server, and returns the gold of the player, who signs in again on the same device.</summary>
    static async Task<int> GoldAfterRestartAsync(RunningServer server)
    {
        await server.StartAgainAsync();
        TestPlayer player = await server.NewPlayerAsync();
        return await player.CoinsAsync("gold");
    }

    /// <summary>Reports the start of a match with a fee. Returns the player's ID if they can't pay.</summary>
    static Task<IReadOnlyList<string>> Begin(TestPlayer player, string room) =>
        player.Server.Local.Accounts.MatchStartedAsync(new MatchStart(room, (int)GameMode.QUORREL, (int)GameMap.PUMBLE_WAR, kEventWithFee, [player.Id]));

    static Task Win(TestPlayer player, string room, int seconds = 150, bool quit = false) =>
        player.Server.Local.Accounts.MatchEndedAsync(Victory(player, room) with { Seconds = seconds, Quit = quit });

    static MatchOutcome Victory(TestPlayer player, string room) => new()
    {
        RoomMatchId = room,
        PlayerId = player.Id,
        Mode = (int)GameMode.QUORREL,
        Map = (int)GameMap.PUMBLE_WAR,
        EventId = kEventWithFee,
        Rules = "rumble",
        Result = MatchResult.Win,
        Seconds = 150,
        SecondsAlive = 120,
        Games = [kPartyGame],
    };

    sealed class SleepingMachine : TimeProvider
    {
        public DateTimeOffset Calendar { get; set; } = DateTimeOffset.UnixEpoch.AddYears(50);

        public override DateTimeOffset GetUtcNow() => Calendar;
        public override long GetTimestamp() => 0;
    }
}
