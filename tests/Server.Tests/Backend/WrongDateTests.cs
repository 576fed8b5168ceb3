/*
 * Moves the date of a staged server ahead, back and to the true day again, and checks that the
 * player's record survives. SetDate shifts the date, restarts the server if asked, and calls
 * LookAround, which opens the screens that depend on the date and returns the record and their
 * contents as lines of text. The tests compare such lines, or single values such as trophies and
 * pass points, from before a mistake with those after its correction. Time that really passes
 * comes from mLife.Wait, while mLife.Ahead holds only the error.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Api;
using Protocol;
using Protocol.Rooms;
using ErrorCode = Api.ErrorCode;

namespace Server.Tests;

/// <summary>Tests that players lose nothing through a wrong date of the server's computer.</summary>
public sealed class WrongDateTests : IDisposable
{
    /// <summary>
    /// An outfit that can be borrowed or bought, a booster that works for a day, and the item that
    /// makes the pass golden.
    /// </summary>
    const string kOutfit = "IGSK-1-2", kBooster = "BP-X", kPass = "BP-PR";

    /// <summary>Properties of the player's record that may change: what belongs to other dates or only to today, and waiting times.</summary>
    static readonly string[] sIgnoredProperties =
    [
        "Lapsed", "OtherSeasons", "EndedPasses", "WasGolden", "LeagueSeason", "Today", "AvailableAt", "NextOpens",
    ];

    /// <summary>
    /// xUnit creates the class anew for each test, so every test starts with its own player and
    /// dates.
    /// </summary>
    readonly StagedLife mLife = new();

    public void Dispose() => mLife.Dispose();

    /// <summary>
    /// Runs 17 deeds, and after each of them all 6 mistakes, which makes 102 comparisons. The
    /// record is never reset, so a later mistake also meets everything that earlier deeds have
    /// left.
    /// </summary>
    [Fact]
    public void A_player_loses_nothing_to_a_wrong_date_that_is_corrected()
    {
        // The second season of the pass has begun.
        mLife.Wait(days: 33);
        // Lets the record catch up with the new season before the first deed.
        LookAround();
        (string, Action<PlayerCall, GameRecord>)[] deeds =
        [
            ("has played for long", (_, game) =>
            {
                game.Statistics[PlayerStatistics.MATCHES] = 100;
                // The balances are high enough for the purchases further down the list.
                game.Wallet["gold"] = 90_000;
                game.Wallet["gem"] = 9_000;
                game.CrateLuck.Won = 20;
                The<League>().AddTrophies(game, 5_000);
            }),
            ("buys the pass", mLife.Buy(kPass, "gem")),
            ("gets points for the pass", (_, game) => mLife.Give(game, Grants.kPassPoints, 900)),
            ("claims all rewards but two", (_, game) => The<HeldRewards>().ClaimAll(game, [.. game.Held.Skip(2).Select(held => held.Id)], Now, new Grant())),
            ("wins", (_, game) => mLife.Play(game, MatchResult.Win, kills: 2)),
            ("wins an event", (_, game) => mLife.Play(game, MatchResult.Win, kills: 2, eventId: "TDMRB")),
            ("gets a booster", (_, game) => mLife.Give(game, kBooster, 2)),
            ("gets a discount", (_, game) => mLife.Give(game, "IGB-DIS")),
            ("borrows an outfit", (_, game) => The<Rentals>().Begin(game, kOutfit, Now)),
            ("begins to open a crate", (_, game) => The<Crates>().StartUnlock(game, index: 0, game.Slots[0].Crate, Now)),
            ("takes a mission's pay", (_, game) =>
            {
                // The other missions are left almost complete, so that there is progress to lose.
                foreach (var mission in game.Missions) mission.Value = mission.Target - 1;
                // Lifts the first mission from one below its target to the target, so that the
                // claim that follows can succeed.
                game.Missions[0].Value++;
                Assert.True(The<Missions>().Claim(game, game.Missions[0].Id, Now, new Grant()));
            }),
            ("takes the calendar's present", (_, game) => Assert.Equal(ErrorCode.Success, TakePresent(game))),
            ("takes the gift of the day", mLife.Buy("OFF-DAILY-GIFT", "custom")),
            ("buys the crate of the day", mLife.Buy("OFF-10-GEM-CRATE", "gem")),
            ("begins a video ad", (_, game) => Assert.NotNull(The<HeldRewards>().HoldForAd(game, "free_coin", Now))),
            ("turns the wheel", (_, game) => The<Spinner>().Turn(game, SpinnerType.Dailyspin, asked: "", Now, new Grant())),
            ("gets pocket money", (_, game) => The<PretendTill>().AddDueMoney(game, Now)),
        ];
        (bool StartsAgain, int[] DaysAhead)[] mistakes =
        [
            (false, [1]), (false, [70, 400, 31]), (true, [30]), (false, [-1]), (false, [-40, -3]), (true, [-40, -39]),
        ];
        // The order of the list matters: points come after the pass is bought, rewards are claimed
        // after the points, and a crate is opened after matches were won.
        foreach (var (deed, act) in deeds)
        {
            mLife.Do(act);
            foreach (var (startsAgain, daysAhead) in mistakes)
            {
                // Taken anew for each mistake, so that a loss is blamed on the mistake that caused
                // it.
                var had = LookAround();
                // Each number counts from the true date and not from the previous one: 70, 400, 31
                // means 70 days ahead, then 400, then 31.
                foreach (int days in daysAhead) SetDate(days, startsAgain);
                SetDate(daysAhead: 0, startsAgain);
                // Keeps the lines that have disappeared. A changed value counts as lost, because
                // its old line is gone, while new lines are allowed.
                string taken = string.Join('\n', had.Except(LookAround()));
                Assert.True(taken == "", $"{deed}, {(startsAgain ? "new start" : "running")}, {string.Join(", ", daysAhead)} days: {taken}");
            }
        }
    }

    /// <summary>
    /// Begins a rental and a booster on the true date, then buys the outfit and the pass and adds a
    /// second booster 30 days ahead. After the correction, all of it must still be there.
    /// </summary>
    [Fact]
    public void Purchases_made_while_the_date_is_ahead_are_kept_after_it_is_corrected()
    {
        mLife.Do((_, game) =>
        {
            game.Wallet["gold"] = 90_000;
            game.Wallet["gem"] = 9_000;
            // Only a player's first crates open within minutes.
            game.CrateLuck.Won = 30;
            game.Statistics[PlayerStatistics.MATCHES] = 100;
            mLife.Play(game, MatchResult.Win);
            The<Rentals>().Begin(game, kOutfit, Now);
            mLife.Give(game, kBooster);
        });
        // By this date the rental and the first booster have run out, yet the player must not lose
        // the booster's remaining time once the date is right again.
        SetDate(daysAhead: 30, startsAgain: false);
        foreach (string item in new[] { kOutfit, kPass })
        {
            mLife.Do(mLife.Buy(item, "gem"));
            // Answer holds the result of the purchase just made. Without this check, a refused
            // purchase would only show up later as a missing item.
            Assert.True(mLife.Answer == ErrorCode.Success, $"{item}: {mLife.Answer}");
        }
        mLife.Do((_, game) => mLife.Give(game, kBooster));

        SetDate(daysAhead: 0, startsAgain: false);
        // The purchase has to end the rental, or the outfit would be taken back when the rental
        // runs out.
        Assert.False(Rentals.IsRented(mLife.Record, kOutfit));
        Assert.True(mLife.Record.Pass.IsGolden);
        // Each of the two boosters works for a day. The calls since then have taken some seconds.
        Assert.True(mLife.Record.Mods.Single(mod => mod.Item == kBooster).Expires > Now + 2 * Seasons.kDay - 60);
        // By tomorrow, a rental would have ended, and the outfit would have been taken back.
        mLife.Wait(days: 1);
        LookAround();
        Assert.True(mLife.Record.Owns(kOutfit));
        // Returns to the date on which the pass was bought, where it must be golden as well.
        SetDate(daysAhead: 30, startsAgain: false);
        Assert.True(mLife.Record.Pass.IsGolden);
    }

    /// <summary>A season of the league has 60 days. At its end, players keep six tenths of their trophies above 2,100.</summary>
    [Fact]
    public void Each_real_end_of_a_season_takes_trophies_exactly_once_despite_wrong_dates()
    {
        // Reads the record at each call, so it also sees changes made after the function was
        // declared.
        int Trophies() => mLife.Record.Statistic(PlayerStatistics.TROPHIES);
        mLife.Do((_, game) => The<League>().AddTrophies(game, 3_100));
        // What is left at the end of each season: 2,100 + 0.6 x 1,000 = 2,700 from 3,100; then
        // 2,100 + 0.6 x 1,600 = 3,060 from 3,700; then 2,100 + 0.6 x 1,960 = 3,276 from 4,060.
        foreach (int left in new[] { 2_700, 3_060, 3_276 })
        {
            // This mistake is corrected before the season really ends, so it must not take any
            // trophies in advance.
            SetDate(daysAhead: 400, startsAgain: false);
            SetDate(daysAhead: 0, startsAgain: false);
            mLife.Wait(days: 60);
            // Signing in on five days in a row shows that the season's end is charged once and not
            // daily. A round takes 65 days, so the three rounds end on days 65, 130 and 195 and
            // pass one end each, on days 60, 120 and 180.
            for (int day = 0; day < 5; day++)
            {
                LookAround();
                mLife.Wait(days: 1);
            }
            Assert.Equal(left, Trophies());
            // Going back to an earlier season and returning must neither take trophies again nor
            // give any back.
            SetDate(daysAhead: -400, startsAgain: false);
            Assert.Equal(left, Trophies());
            SetDate(daysAhead: 0, startsAgain: false);
            Assert.Equal(left, Trophies());
            // Lifts the player above 2,100 by more than before, for the next round.
            mLife.Do((_, game) => The<League>().AddTrophies(game, 1_000));
        }
    }

    /// <summary>
    /// The date is 400 days behind, which lies before the player's first day, and stays so while 25
    /// true days pass.
    /// </summary>
    [Fact]
    public void A_date_that_is_too_early_for_weeks_takes_neither_trophies_nor_the_golden_pass()
    {
        mLife.Do((_, game) => The<League>().AddTrophies(game, 3_100));
        mLife.Wait(days: 60);
        mLife.Do((_, game) =>
        {
            // Added after the first season has ended, so these trophies must be kept in full.
            The<League>().AddTrophies(game, 1_000);
            The<SeasonPass>().BuyGolden(game, Now);
        });
        // The mistake is repeated each day while true time goes on. The 25 days end on day 85,
        // before the league's season does on day 120.
        for (int day = 0; day < 25; day++)
        {
            SetDate(daysAhead: -400, startsAgain: false);
            mLife.Wait(days: 1);
        }
        SetDate(daysAhead: 0, startsAgain: false);
        // The end of the season has left 2,700 of the first 3,100 trophies.
        Assert.Equal((2_700 + 1_000, true), (mLife.Record.Statistic(PlayerStatistics.TROPHIES), mLife.Record.Pass.IsGolden));
    }

    /// <summary>
    /// Takes the free rewards 400 days ahead and again one day after the correction. The claims
    /// with the later date must not block those of the true days.
    /// </summary>
    [Fact]
    public void Rewards_claimed_while_the_date_was_ahead_can_be_claimed_again_by_tomorrow()
    {
        mLife.Do((_, game) =>
        {
            game.Wallet["gem"] = 9_000;
            // Only a player's first crates open within minutes.
            game.CrateLuck.Won = 30;
            game.Statistics[PlayerStatistics.MATCHES] = 100;
            mLife.Play(game, MatchResult.Win);
        });
        SetDate(daysAhead: 400, startsAgain: false);
        // Its assertions make sure that these rewards were really taken on the wrong date.
        mLife.Do(TakeFreeRewards);
        // Without a name, any crate in the slot will do.
        mLife.Do((_, game) => The<Crates>().StartUnlock(game, index: 0, crate: "", Now));
        SetDate(daysAhead: 0, startsAgain: false);
        mLife.Wait(days: 1);
        mLife.Do(TakeFreeRewards);
        // The crate began to open 400 days ahead. If its end were still counted from that date, it
        // would not open now.
        mLife.Do((_, game) => Assert.Equal(ErrorCode.Success, The<Crates>().Open(game, index: 0, crate: "", Now, out List<Goods> _)));
        // Read after the money due on this day was added, so the comparison a week later measures
        // only new money.
        int cents = mLife.Record.PocketMoney.Cents;
        mLife.Wait(days: 7);
        mLife.Do((_, game) => Assert.True(The<PretendTill>().AddDueMoney(game, Now).Cents > cents));
    }

    /// <summary>
    /// Goes through a series of mistakes without resetting the record, and compares trophies, pass
    /// points and the booster's end around each.
    /// </summary>
    [Fact]
    public void Repeated_wrong_dates_take_neither_trophies_nor_pass_points_nor_boosters()
    {
        // The first season of the league and the second one of the pass end within a day.
        mLife.Wait(days: 59);
        LookAround();
        mLife.Do((_, game) => The<League>().AddTrophies(game, 3_000));
        (int DaysLater, int[] DaysAhead)[] mistakes =
        [
            (0, [237, 46]), (0, [-14, 275]), (35, [257, 77]), (0, [-9]), (9, [238]), (31, [373, 47]), (13, [272, -21]), (40, [-20, 126]),
        ];
        // In each pair, the first number is true time that passes before the mistake, and the list
        // holds the wrong dates that follow one another.
        foreach (var (daysLater, daysAhead) in mistakes)
        {
            mLife.Wait(daysLater);
            // Lets seasons that have really ended take their share now. Otherwise that loss would
            // fall between the two measurements and be blamed on the wrong date.
            LookAround();
            // Gives the player points and booster time in every round, so that there is something
            // to lose.
            mLife.Do((_, game) =>
            {
                mLife.Give(game, Grants.kPassPoints, 300);
                mLife.Give(game, kBooster);
            });
            var had = Kept();
            foreach (int days in daysAhead) SetDate(days, startsAgain: false);
            SetDate(daysAhead: 0, startsAgain: false);
            // Compares the three values as a tuple, so a gain fails the test just as a loss does.
            Assert.True(had == Kept(), $"{had} became {Kept()} after {string.Join(", ", daysAhead)} days");
        }

        (int Trophies, int Points, long BoosterEnd) Kept()
        {
            // Without a booster the end counts as 0, so losing it altogether shows as a difference
            // too.
            long boosterEnd = mLife.Record.Mods.Find(mod => mod.Item == kBooster)?.Expires ?? 0;
            return (mLife.Record.Statistic(PlayerStatistics.TROPHIES), mLife.Record.Pass.Points, boosterEnd);
        }
    }

    [Fact]
    public void Seasons_follow_each_other_also_when_the_server_first_started_with_a_date_ahead()
    {
        // The true date is 400 days before that of the first start.
        SetDate(daysAhead: -400, startsAgain: true);
        // The season of the pass that the player sees in each month.
        var passes = new List<int>();
        for (int month = 0; month < 15; month++)
        {
            // Starts the server again each month, so the count of seasons has to survive restarts
            // as well as the first wrong date.
            mLife.StartAgain();
            LookAround();
            passes.Add(mLife.Record.Pass.Season);
            mLife.Wait(days: 30);
        }
        // The first number may be anything, but the other 14 must follow it without a gap or a
        // repetition.
        Assert.Equal(Enumerable.Range(passes[0], 15), passes);
    }

    [Fact]
    public void A_season_does_not_end_early_if_the_date_is_corrected_only_after_each_server_start()
    {
        // The six rounds below fall on days 3 to 8, all within the first season.
        mLife.Wait(days: 3);
        mLife.Do((_, game) => game.Wallet["gem"] = 9_000);
        mLife.Do(mLife.Buy(kPass, "gem"));
        for (int day = 0; day < 6; day++)
        {
            // Set directly and not through SetDate, which would make the player sign in at once,
            // even on the days when nobody should.
            mLife.Ahead = TimeSpan.FromDays(-365);
            mLife.StartAgain();
            // On some days the player signs in before the date is corrected.
            if (day % 5 == 0) LookAround();
            // Corrects the date while the server is running, and lets the player sign in on every
            // day of the loop.
            SetDate(daysAhead: 0, startsAgain: false);
            var pass = mLife.Record.Pass;
            Assert.True(pass is { Season: 1, IsGolden: true }, $"day {day}: season {pass.Season}, golden: {pass.IsGolden}");
            mLife.Wait(days: 1);
        }
    }

    /// <summary>
    /// The date is 15 days too early when the player's record for the game is created.
    /// </summary>
    [Fact]
    public void A_player_who_registers_while_the_date_is_too_early_gets_the_first_pass_reward_at_once()
    {
        mLife.Ahead = TimeSpan.FromDays(-15);
        mLife.Do((call, _) =>
        {
            // Removes the staged record so that Begin has to create a new one. The lambda's own
            // game argument would be the old record, so the check reads call.Account.Game.
            call.Account.Game = null;
            The<Records>().Begin(call, new GameRegistrationRequest { GameId = "zun" });
            Assert.Single(call.Account.Game!.Held, held => held.For == HeldFor.Pass);
        });
    }

    /// <summary>
    /// Takes what is free each day and fails if one of the checked rewards is refused. Its
    /// parameters match those that mLife.Do passes, so it can be handed over as it is.
    /// </summary>
    void TakeFreeRewards(PlayerCall call, GameRecord game)
    {
        // Buy returns an action. It is called directly here, because this code already runs inside
        // mLife.Do.
        mLife.Buy("OFF-DAILY-GIFT", "custom")(call, game);
        Assert.Equal(ErrorCode.Success, mLife.Answer);
        Assert.Equal(ErrorCode.Success, TakePresent(game));
        Assert.Equal(ErrorCode.Success, The<Spinner>().Turn(game, SpinnerType.Dailyspin, asked: "", Now, new Grant()));
        Assert.NotNull(The<HeldRewards>().HoldForAd(game, "free_coin", Now));
        // The amount isn't checked here; the test that needs it compares the cents itself.
        The<PretendTill>().AddDueMoney(game, Now);
    }

    T The<T>() where T : notnull => mLife.The<T>();
    /// <summary>
    /// Read afresh at each use, so it follows every change of the date. A value stored before
    /// SetDate or Wait would be out of date.
    /// </summary>
    long Now => mLife.Now;

    /// <summary>Sets the computer's date, restarts the server if that is wanted, and lets the player look around.</summary>
    /// <param name="daysAhead">Days by which the date is ahead of the true one; 0 for the true date.</param>
    void SetDate(int daysAhead, bool startsAgain)
    {
        // Replaces the earlier shift and doesn't add to it. It comes before the restart so that
        // the server already starts with the wrong date.
        mLife.Ahead = TimeSpan.FromDays(daysAhead);
        if (startsAgain) mLife.StartAgain();
        LookAround();
    }

    /// <summary>
    /// Claims the first day of the calendar that is still unclaimed. First throws if there is none.
    /// </summary>
    ErrorCode TakePresent(GameRecord game)
    {
        var next = The<LoginCalendar>().Days(game, Now).First(day => !day.Claimed);
        return The<LoginCalendar>().Claim(game, next.Token, Now, new Grant());
    }

    /// <summary>Opens missions, offers, calendar, inbox and passes. Returns what they show and what the player's record holds.</summary>
    List<string> LookAround()
    {
        // Filled inside mLife.Do and joined to the record afterwards.
        var shown = new JsonObject();
        mLife.Do((call, game) =>
        {
            List<string> missionTypes = [.. The<MissionRules>().Types.Keys];
            // Comes before the list is read, so that the list shows the missions of the present
            // date.
            The<Missions>().BringUpToDate(game, missionTypes, Now);
            shown["missions"] = List(The<Missions>().List(game, missionTypes, Now)
                .Select(mission => $"{mission.MissionId} {mission.CurrentValue} {mission.IsRewarded}"));
            shown["offers"] = List(The<Offers>().Open(game, types: [], Now).Select(offer => offer.OfferId));
            shown["calendar"] = List(The<LoginCalendar>().Days(game, Now).Select(day => $"{day.Token} {day.Claimed}"));
            shown["letters"] = List(The<Inbox>().Open(game, Now).Select(letter => letter.Id));
            shown["passes"] = List(The<Tournaments>().Open(game, types: [], Now).Select(pass => pass.Id));
        });
        // Serialized only after the screens were opened, so it includes what opening them has
        // changed.
        var record = JsonSerializer.SerializeToNode(mLife.Record)!.AsObject();
        // Adds the screens to the record, so a reward that vanishes only from view is noticed too.
        record["shown"] = shown;
        // Turns {"a":{"b":1}} into the line ".a.b 1". An entry of a list becomes one line without
        // its index, so a new order doesn't count as a loss, but a change to any of its compared
        // values replaces the whole line.
        return [.. Parts(record)];
    }

    static JsonArray List(IEnumerable<string> texts) => [.. texts.Select(text => JsonValue.Create(text))];

    /// <summary>Lists the paths and values in a document, without <see cref="sIgnoredProperties"/>.</summary>
    static IEnumerable<string> Parts(JsonNode? node, string path = "") => node switch
    {
        JsonObject parts => parts.Where(part => !sIgnoredProperties.Contains(part.Key)).SelectMany(part => Parts(part.Value, $"{path}.{part.Key}")),
        JsonArray list => list.Select(part => $"{path} {string.Join(", ", Parts(part))}"),
        _ => [$"{path} {node?.ToJsonString()}"],
    };
}
