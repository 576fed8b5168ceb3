/*
 * Checks how events repeat, whom they admit, and for which run a match, a prize or a sign-up
 * counts. The first test asks Events directly at times that it works out itself. The others each
 * start their own server and move its clock forward, so the days in a test add up from day 0.
 * FindAsync and BoardAsync ask that server as a client does, while AdmitAsync and PlayAsync call
 * its account services directly. Runs of one event are told apart by TournamentId, so a test keeps
 * a run's entry if it needs its board later.
 */
using Api;
using static Api.PlayerEventEntryStatus;
using GameMap = Protocol.Rooms.GameMap;
using GameMode = Protocol.Rooms.GameMode;

namespace Server.Tests;

/// <summary>
/// Tests events that run again and again. A new server begins on day 0. TDMRB runs on the first three days of each week. In each fortnight, EVT-CROWN begins
/// on day 3, EVT-NIGHT on day 5 and EVT-PILLOW on day 10. EVT-LAMPS has no end.
/// </summary>
public sealed class EventTests
{
    const int kDay = 86400;

    /// <summary>Nobody maintains the server that is part of each game, so its events must go on for ever by themselves.</summary>
    [Fact]
    public void An_event_runs_and_another_is_announced_on_every_day_of_ten_years()
    {
        const long kFirstStart = kDay * 20000L;
        var rules = new GameContent(GameFolders.Content).Rules.Read<EventRules>();
        var events = new Events(rules, new Seasons(kFirstStart));
        // Steps of 5 hours reach each day at least four times. Since 5 and 24 share no divisor,
        // the samples pass through all hours of the day, so the result doesn't hang on one time of
        // day.
        for (var hour = 0; hour < 10 * 365 * 24; hour += 5)
        {
            var now = kFirstStart + hour * 3600L;
            var listed = events.InOrder(now).Select(entry => (Entry: entry, Run: events.Shown(entry, now))).ToList();
            // The head of the list must be a timed event, so one without an end can't cover up a
            // gap between two runs.
            Assert.True(listed[0].Entry.IsTimed && events.IsRunning(listed[0].Entry, now), $"day {hour / 24}: {listed[0].Entry.Id} heads the list");
            var announced = listed.Where(other => other.Entry.IsTimed && other.Run.Start > now);
            Assert.Contains(announced, other => other.Run.Start < now + 30 * kDay);
            Assert.True(events.IsRunning(events.Find("EVT-LAMPS")!, now));
        }
        // Events without an end also run if the date is earlier than it was at the server's first start.
        Assert.All(rules.Events.Where(entry => !entry.IsTimed), entry => Assert.True(events.IsRunning(entry, kDay * 15000L)));
    }

    [Fact]
    public async Task Each_run_of_an_event_has_its_own_prize_leaderboard_and_winner()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        var first = await FindAsync(player, "TDMRB");

        // The first win of each run brings 10 gems. On the leaderboard, a win counts 10 points and a defeat 3.
        var gems = await player.CoinsAsync("gem");
        // The second win adds points but no gems. With the defeat, the board reaches 10 + 10 + 3 =
        // 23, while the gems rise by 10 once.
        await PlayAsync(player, "TDMRB", MatchResult.Win);
        await PlayAsync(player, "TDMRB", MatchResult.Win);
        Assert.Equal(gems + 10, await player.CoinsAsync("gem"));
        await PlayAsync(player, "TDMRB", MatchResult.Loss);
        Assert.Equal(23, (await BoardAsync(player, first.TournamentId)).Self.Properties["sc"].IntValue);

        // Moving on by the whole length of the run ends it, wherever in the run the test began.
        // The event must still be listed with the same board, name the leader in its data, and
        // turn the player away.
        server.Local.Clock.Advance(TimeSpan.FromSeconds(first.EndTime - first.StartTime));
        var over = await FindAsync(player, "TDMRB");
        Assert.Equal(first.TournamentId, over.TournamentId);
        Assert.Contains((await BoardAsync(player, over.TournamentId)).Standings[0].Player.DisplayName, over.DataAsJson);
        Assert.False(await IsLetInAsync(player, "TDMRB"));

        // The three days of the run and these four make seven, so the next weekly run has begun.
        server.Local.Clock.Advance(TimeSpan.FromDays(4));
        var second = await FindAsync(player, "TDMRB");
        Assert.Equal(first.StartTime + 7 * kDay, second.StartTime);
        // The new run has an empty board, while the old one can still be read by its id and keeps
        // its 23 points.
        Assert.Equal(0, (await BoardAsync(player, second.TournamentId)).Self.Properties["sc"].IntValue);
        Assert.Equal(23, (await BoardAsync(player, first.TournamentId)).Self.Properties["sc"].IntValue);
        await PlayAsync(player, "TDMRB", MatchResult.Win);
        Assert.Equal(gems + 20, await player.CoinsAsync("gem"));
        Assert.Equal(23, (await BoardAsync(player, first.TournamentId)).Self.Properties["sc"].IntValue);
    }

    /// <summary>A lobby may stay open from one run of an event into the next, and clients may report a match before the room starts it.</summary>
    [Fact]
    public async Task A_match_counts_for_the_run_of_the_event_in_which_its_room_started_it()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        string[] matches = ["one", "two"];
        foreach (var match in matches)
            await new Match.MatchClient(player.Channel).StartMatchAsync(
                new() { PlayerId = player.Id, EventId = "TDMRB", Context = { [Matches.kRoomMatch] = new Value { StringValue = match } } }, player.Headers);
        server.Local.Clock.Advance(TimeSpan.FromDays(7));
        var gems = await player.CoinsAsync("gem");
        // Wins the prize of the second run. A match that counted for the first run would bring another prize.
        await PlayAsync(player, "TDMRB", MatchResult.Win);
        foreach (var match in matches)
        {
            // The room starts the match in the second run, which must outweigh the client's report
            // of a week earlier. This has to come before PlayAsync, which ends the match of the
            // same name.
            await server.Local.Accounts.MatchStartedAsync(new MatchStart(match, (int)GameMode.QUORREL, (int)GameMap.PUMBLE_WAR, "TDMRB", [player.Id]));
            await PlayAsync(player, "TDMRB", MatchResult.Win, match);
        }
        Assert.Equal(gems + 10, await player.CoinsAsync("gem"));
    }

    [Fact]
    public async Task A_video_ad_after_a_match_does_not_double_the_prize_of_an_event()
    {
        const int kPrize = 150;
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        server.Local.Clock.Advance(TimeSpan.FromDays(11));
        var gold = await player.CoinsAsync("gold");
        await PlayAsync(player, "EVT-PILLOW", MatchResult.Win);
        // Holds the match's own gold and the prize together. If the match paid 30, this would be
        // 180, and the reward held for the ad would have to be 30.
        int earned = await player.CoinsAsync("gold") - gold;
        using var accounts = new AccountStore(server.DataFolder);
        var held = accounts.Run(store => store.Find(player.Id)!.Game!.Held);
        HeldReward forVideoAd = held.Find(reward => reward.For == HeldFor.MatchEnd)!;
        Assert.Equal(earned - kPrize, forVideoAd.Goods.Sum(goods => goods.Quantity));
    }

    [Fact]
    public async Task A_sign_up_counts_for_one_run_of_the_event()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        var lists = new PreRegistration.PreRegistrationClient(player.Channel);
        async Task<PlayerEventEntryStatus> StatusAsync() =>
            (await new Event.EventClient(player.Channel)
                .FetchEventDetailsAsync(new() { EventId = "EVT-NIGHT", PlayerId = player.Id }, player.Headers)).PlayerEventEntryStatus;

        var entry = await FindAsync(player, "EVT-NIGHT");
        Assert.Equal(PlayerEventNoStatus, await StatusAsync());
        // The player signs up for the list that the event names as its condition, not for the
        // event itself.
        var list = entry.Eligibility.EventEligibilityTypeId;
        Assert.Equal(ErrorCode.Success, (await lists.PreRegisterAsync(new() { PlayerId = player.Id, PreRegistrationId = list }, player.Headers)).Status.Code);
        Assert.Equal(PlayerEventPreregistered, await StatusAsync());
        Assert.False(await IsLetInAsync(player, entry.Id));

        server.Local.Clock.Advance(TimeSpan.FromDays(5));
        Assert.Equal(PlayerEventApproved, await StatusAsync());
        Assert.True(await IsLetInAsync(player, entry.Id));

        // Day 5 + 14 = 19, when the next run begins. The sign-up was for the run before, so it no
        // longer lets the player in.
        server.Local.Clock.Advance(TimeSpan.FromDays(14));
        Assert.Equal(PlayerEventNoStatus, await StatusAsync());
        Assert.False(await IsLetInAsync(player, entry.Id));

        // The account forgets the sign-up for a run that is over, but keeps those for other events. Each is stored under "LIST#RUN".
        using var accounts = new AccountStore(server.DataFolder);
        accounts.Run(store => store.Find(player.Id)!.Game!.SignUps["PRE-OTHER#1"] = 1);
        // Signing up again is what makes the account drop the outdated entry.
        await lists.PreRegisterAsync(new() { PlayerId = player.Id, PreRegistrationId = list }, player.Headers);
        string[] kept = accounts.Run(store => store.Find(player.Id)!.Game!.SignUps.Keys.ToArray());
        // Only the part before '#' is compared, so a leftover from the old run would show the list
        // twice and fail. After sorting, the list's name must come before PRE-OTHER.
        Assert.Equal([list, "PRE-OTHER"], kept.Select(name => name.Split('#')[0]).Order());
    }

    /// <summary>
    /// On day 0 the event is closed even to a player with 100 gold. It begins on day 3, and from
    /// then on the gold decides.
    /// </summary>
    [Theory]
    [InlineData(0, 100, Admission.Closed)]
    [InlineData(3, 100, Admission.Welcome)]
    [InlineData(3, 0, Admission.NoTicket)]
    public async Task A_refused_player_reads_whether_the_event_is_closed_or_the_fee_is_missing(int day, int gold, Admission expected)
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        using var store = new AccountStore(server.DataFolder);
        store.Run(transaction => transaction.Find(player.Id)!.Game!.Wallet["gold"] = gold);
        server.Local.Clock.Advance(TimeSpan.FromDays(day));
        Assert.Equal(expected, await AdmitAsync(player, "EVT-CROWN"));
    }

    /// <summary>The server counts matches, heroes and friends itself, whatever the client claims.</summary>
    [Theory]
    [InlineData(10, 2, 5, true)]
    [InlineData(9, 2, 5, false)]
    [InlineData(10, 1, 5, false)]
    [InlineData(10, 2, 4, false)]
    public async Task A_player_who_has_completed_the_checklist_is_admitted_before_the_event_begins(int matches, int heroes, int friends, bool isLetIn)
    {
        // The first row meets the limits of 10 matches, 2 heroes and 5 friends exactly. Each other
        // row misses one of them by one, so a limit that went unchecked would make its row fail.
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        using var accounts = new AccountStore(server.DataFolder);
        accounts.Run(store =>
        {
            var game = store.Find(player.Id)!.Game!;
            game.Statistics[Protocol.PlayerStatistics.MATCHES] = matches;
            if (heroes > 1) game.Unlocked.Add("IGS-2");
            // Ends the friendships that the account already has, so the bots added next make up
            // the exact number of the row.
            foreach (var (friend, _) in Friendships.Of(store, player.Id)) Friendships.End(store, player.Id, friend);
            for (int i = 0; i < friends; i++) Friendships.Make(store, player.Id, BotAccounts.IdOf(i), now: 1);
        });

        // A completed checklist doesn't open the event by itself: the player must first claim the
        // approval, which the server then grants or refuses.
        Assert.False(await IsLetInAsync(player, "EVT-NIGHT"));
        var claim = await new PreRegistration.PreRegistrationClient(player.Channel)
            .ApprovePreRegistrationAsync(new() { PlayerId = player.Id, PreRegistrationId = "PRE-NIGHT" }, player.Headers);
        Assert.Equal(isLetIn, claim.Status.Code == ErrorCode.Success);
        Assert.Equal(isLetIn, await IsLetInAsync(player, "EVT-NIGHT"));
        if (!isLetIn) return;

        // What the player wins before the event begins counts for the coming run.
        var coming = await FindAsync(player, "EVT-NIGHT");
        await PlayAsync(player, "EVT-NIGHT", MatchResult.Win);
        server.Local.Clock.Advance(TimeSpan.FromDays(5));
        Assert.Equal(10, (await BoardAsync(player, coming.TournamentId)).Self.Properties["sc"].IntValue);
    }

    /// <summary>
    /// Single throws if the event is missing or listed twice, so callers needn't check for null.
    /// </summary>
    static async Task<EventEntry> FindAsync(TestPlayer player, string id) =>
        (await new Event.EventClient(player.Channel).FetchEventsAsync(new(), player.Headers)).Events.Single(entry => entry.Id == id);

    static async Task<LeaderboardReply> BoardAsync(TestPlayer player, string board) =>
        await new Tournament.TournamentClient(player.Channel)
            .LeaderboardAsync(new() { PlayerId = player.Id, TournamentId = board, PageNumber = 1 }, player.Headers);

    /// <summary>
    /// Closed and NoTicket both become false here. A test that must tell them apart calls
    /// AdmitAsync.
    /// </summary>
    static async Task<bool> IsLetInAsync(TestPlayer player, string id) => await AdmitAsync(player, id) == Admission.Welcome;

    static async Task<Admission> AdmitAsync(TestPlayer player, string id)
    {
        var accounts = player.Server.Local.Accounts;
        return await accounts.AdmitAsync((await accounts.FindAsync(player.Id))!, id);
    }

    /// <summary>
    /// Without a match name, a new Guid makes each call a separate match, so two wins count as two.
    /// With a name, the result belongs to the match that MatchStartedAsync announced under it.
    /// </summary>
    static Task PlayAsync(TestPlayer player, string id, MatchResult result, string? match = null) => player.Server.Local.Accounts.MatchEndedAsync(new()
    {
        RoomMatchId = match ?? Guid.NewGuid().ToString(),
        PlayerId = player.Id,
        EventId = id,
        Mode = (int)GameMode.QUORREL,
        Map = (int)GameMap.PUMBLE_WAR,
        Rules = "rush",
        Result = result,
        Seconds = 100,
    });
}
