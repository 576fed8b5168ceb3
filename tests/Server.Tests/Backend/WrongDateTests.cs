using System.Text.Json;
using System.Text.Json.Nodes;
using Api;
using Protocol.Rooms;
using ErrorCode = Api.ErrorCode;

namespace Server.Tests;

/// <summary>A wrong date of the server's computer takes nothing from anybody, and brings him nothing either.</summary>
public sealed class WrongDateTests : IDisposable
{
    const string kOutfit = "IGSK-1-2", kBooster = "BP-X", kPass = "BP-PR", kSpeedUp = "IGB-SP";

    /// <summary>What only remembers other dates.</summary>
    static readonly string[] sMemory =
    [
        "Lapsed", "Begun", "Inbox", "Id", "Turns", "OtherDays", "EndedPasses", "Waited", "Matches", "TrophiesWon",
        "LeagueSeason", "LeagueTook", "IsBeforeLeagueSeason", "EarlierLeagueCuts", "WasGolden",
    ];

    readonly StagedLife mLife = new();

    public void Dispose() => mLife.Dispose();

    [Fact]
    public void Whatever_he_has_done_is_as_it_was_when_the_date_is_right_again()
    {
        mLife.Wait(33);
        LookAround();
        (string, Action<PlayerCall, GameRecord>)[] deeds =
        [
            ("has played for long", (_, game) =>
            {
                (game.Statistics["gms"], game.Wallet["gold"], game.Wallet["gem"], game.CrateLuck.Won) = (100, 90_000, 9_000, 20);
                The<League>().AddTrophies(game, 5_000);
            }),
            ("buys the pass", mLife.Buy(kPass, "gem")),
            ("buys a level of it", (_, game) => mLife.Give(game, "bppt", 900)),
            ("takes the pass's rewards", (_, game) => The<HeldRewards>().ClaimAll(game, [.. game.Held.Skip(2).Select(held => held.Id)], Now, new Grant())),
            ("wins", (_, game) => mLife.Play(game, MatchResult.Win, kills: 2)),
            ("wins an event", (_, game) => mLife.Play(game, MatchResult.Win, kills: 2, eventId: "TDMRB")),
            ("gets a booster", (_, game) => mLife.Give(game, kBooster, 2)),
            ("gets a discount", (_, game) => mLife.Give(game, "IGB-DIS")),
            ("borrows an outfit", (_, game) => The<Rentals>().Begin(game, kOutfit, Now)),
            ("wears it", (_, game) => Rentals.PutOn(game, "IGS-1-Skin", kOutfit)),
            ("begins to open a crate", (_, game) => The<Crates>().StartUnlock(game, 0, game.Slots[0].Crate, Now)),
            ("takes a mission's pay", (_, game) =>
            {
                foreach (var mission in game.Missions) mission.Value = mission.Target - 1;
                game.Missions[0].Value++;
                Assert.True(The<Missions>().Claim(game, game.Missions[0].Id, Now, new Grant()));
            }),
            ("takes the calendar's present", (_, game) => Assert.Equal(ErrorCode.Success, TakePresent(game))),
            ("takes the gift of the day", mLife.Buy("OFF-DAILY-GIFT", "custom")),
            ("buys the crate of the day", mLife.Buy("OFF-10-GEM-CRATE", "gem")),
            ("watches a clip", (_, game) => Assert.NotNull(The<HeldRewards>().ForClip(game, "free_coin", Now))),
            ("watches one of two for a crate", (_, game) =>
            {
                The<HeldRewards>().ForClip(game, "free_crate", Now);
                The<Tasks>().Report(game, "TSK-AD-crate_ad", 1, Now);
            }),
            ("turns the wheel", (_, game) => The<Spinner>().Turn(game, SpinnerType.Dailyspin, "", Now, new Grant())),
            ("looks into his purse", (_, game) => The<PretendTill>().Open(game, Now)),
        ];
        foreach (var (deed, act) in deeds)
        {
            mLife.Do(act);
            foreach (var (startsAgain, dates) in new (bool, int[])[] { (false, [1]), (false, [31, 65, 400]), (true, [30]), (false, [-1]), (false, [-40]) })
            {
                var had = LookAround();
                foreach (int days in dates) Put(days, startsAgain);
                Put(0, startsAgain);
                var has = LookAround();
                // a wait may be over sooner: it looks as if time had gone by
                if (dates[0] < 0) (had, has) = (WithoutWaits(had), WithoutWaits(has));
                Assert.True(had == has, $"{deed}, {(startsAgain ? "new start" : "running")}, {string.Join(' ', dates)} days: {Difference(had, has)}");
            }
        }
    }

    [Fact]
    public void What_is_paid_for_while_the_date_is_ahead_outlives_it()
    {
        mLife.Do((_, game) =>
        {
            (game.Wallet["gold"], game.Wallet["gem"], game.CrateLuck.Won) = (90_000, 9_000, 30);
            game.Statistics["gms"] = 100;
            mLife.Play(game, MatchResult.Win);
            The<Rentals>().Begin(game, kOutfit, Now);
            mLife.Give(game, kBooster);
        });
        Put(30, startsAgain: false);
        foreach (var (item, slot) in new[] { (kOutfit, -1), (kPass, -1), (kSpeedUp, 0) })
        {
            mLife.Do(mLife.Buy(item, "gem", slot < 0 ? null : slot));
            Assert.Equal((item, ErrorCode.Success), (item, mLife.Answer));
        }
        mLife.Do((_, game) => mLife.Give(game, kBooster));

        Put(0, startsAgain: false);
        Assert.False(Rentals.IsRented(mLife.Record, kOutfit));
        Assert.True(mLife.Record.Pass.IsGolden);
        Assert.True(mLife.Record.Slots[0].IsReady(Now));
        Assert.InRange(mLife.Record.Mods.Single(mod => mod.Item == kBooster).Expires - Now, 2 * Seasons.kDay - 60, 2 * Seasons.kDay);
        mLife.Wait(1);
        LookAround();
        Assert.True(mLife.Record.Owns(kOutfit));
        Put(30, startsAgain: false);
        Assert.True(mLife.Record.Pass.IsGolden);
    }

    [Fact]
    public void Whoever_puts_the_date_forward_and_back_gets_no_more_than_the_days_bring()
    {
        mLife.Do((_, game) =>
        {
            (game.Wallet["gem"], game.CrateLuck.Won, game.Statistics["gms"]) = (9_000, 30, 100);
            for (int match = 0; match < 4; match++) mLife.Play(game, MatchResult.Win);
            The<PretendTill>().Open(game, Now);
        });
        var taken = new Dictionary<string, int>();
        long waits = mLife.Record.Slots.Sum(slot => (long)slot.Duration);
        foreach (int days in new[] { 0, 1, 0, 1, 0, 1, 0, 1, -100, 0, 1 })
        {
            Put(days, startsAgain: false);
            TakeAll(taken);
        }
        // today and tomorrow
        Assert.Equal(["calendar 2", "crates 4", "gifts 2", "passes 1", "turns 8"], taken.Select(taken => $"{taken.Key} {taken.Value}").Order());
        Put(0, startsAgain: false);
        mLife.Do((_, game) => mLife.Play(game, MatchResult.Win));
        long next = mLife.Record.Slots[0].Duration;
        mLife.Do((_, game) => The<Crates>().StartUnlock(game, 0, "", Now));
        Assert.InRange(Crates.SecondsLeft(mLife.Record.Slots[0], Now), next + waits - 60, next + waits);
        mLife.Wait(1);
        TakeAll(taken);
        Assert.Equal((2, 2), (taken["gifts"], taken["calendar"]));
        mLife.Wait(1);
        TakeAll(taken);
        Assert.Equal((3, 3), (taken["gifts"], taken["calendar"]));

        for (int time = 0; time < 6; time++)
        {
            Put(time % 2 * 70, startsAgain: false);
            mLife.Do((_, game) => The<PretendTill>().Open(game, Now));
        }
        Assert.Equal(500 + 10 * 100, mLife.Record.PocketMoney.Cents);
    }

    void TakeAll(Dictionary<string, int> taken) => mLife.Do((call, game) =>
    {
        void Take(string what, bool isTaken) => taken[what] = taken.GetValueOrDefault(what) + (isTaken ? 1 : 0);
        mLife.Buy("OFF-DAILY-GIFT", "custom")(call, game);
        Take("gifts", mLife.Answer == ErrorCode.Success);
        Take("calendar", TakePresent(game) == ErrorCode.Success);
        while (The<Spinner>().Turn(game, SpinnerType.Dailyspin, "", Now, new Grant()) == ErrorCode.Success) Take("turns", true);
        string[] ofPass = [.. game.Held.Where(held => held.For == HeldFor.Pass).Select(held => held.Id)];
        Take("passes", The<HeldRewards>().ClaimAll(game, ofPass, Now, new Grant()) == ErrorCode.Success);
        for (int slot = 0; slot < game.Slots.Count; slot++)
        {
            Take("crates", The<Crates>().Open(game, slot, "", Now, out _) == ErrorCode.Success);
            The<Crates>().StartUnlock(game, slot, "", Now);
        }
    });

    T The<T>() where T : notnull => mLife.The<T>();
    long Now => mLife.Now;

    void Put(int daysAhead, bool startsAgain)
    {
        mLife.Ahead = TimeSpan.FromDays(daysAhead);
        if (startsAgain) mLife.StartAgain();
        LookAround();
    }

    ErrorCode TakePresent(GameRecord game)
    {
        var next = The<LoginCalendar>().Days(game, Now).First(day => !day.Claimed);
        return The<LoginCalendar>().Claim(game, next.Token, Now, new Grant());
    }

    /// <summary>Opens all pages of the menus, and tells what is there.</summary>
    string LookAround()
    {
        var shown = new JsonObject();
        mLife.Do((call, game) =>
        {
            shown["missions"] = Sorted(The<Missions>().Open(game, [.. The<MissionRules>().Types.Keys], Now)
                .Select(mission => $"{mission.MissionId} {mission.CurrentValue} {mission.IsRewarded}"));
            shown["tasks"] = Sorted(The<Tasks>().All(game, Api.TaskType.Alltasks, Now).Select(task => $"{task}"));
            shown["offers"] = Sorted(The<Offers>().Open(game, [], Now).Select(offer => offer.OfferId));
            shown["calendar"] = Sorted(The<LoginCalendar>().Days(game, Now).Select(day => $"{day}"));
            shown["letters"] = Sorted(The<Inbox>().Open(game, Now).Select(letter => letter.Id));
            shown["passes"] = Sorted(The<Tournaments>().Open(game, [], Now).Select(pass => $"{pass}"));
            shown["turns"] = $"{The<Spinner>().Turns(game, Now)}";
        });
        var record = JsonSerializer.SerializeToNode(mLife.Record)!.AsObject();
        record["shown"] = shown;
        return Sort(record)!.ToJsonString();
    }

    static JsonArray Sorted(IEnumerable<string> texts) => [.. texts.Order(StringComparer.Ordinal).Select(text => JsonValue.Create(text))];

    static JsonNode? Sort(JsonNode? node) => node switch
    {
        JsonObject parts => new JsonObject(parts.Where(part => !sMemory.Contains(part.Key)).OrderBy(part => part.Key, StringComparer.Ordinal)
            .Select(part => KeyValuePair.Create(part.Key, Sort(part.Value)))),
        JsonArray list => new JsonArray([.. list.Select(Sort).OrderBy(part => part?.ToJsonString(), StringComparer.Ordinal)]),
        _ => node?.DeepClone(),
    };

    static string WithoutWaits(string record)
    {
        var parts = JsonNode.Parse(record)!.AsObject();
        parts.Remove("Slots");
        parts["Tasks"]!.AsObject().Remove("PIGGY-{n}");
        parts["shown"]!["tasks"]!.AsArray().RemoveAt(0);
        return parts.ToJsonString();
    }

    static string Difference(string had, string has)
    {
        var (before, after) = (Parts(JsonNode.Parse(had)).ToList(), Parts(JsonNode.Parse(has)).ToList());
        return string.Join('\n', before.Except(after).Select(part => $"had {part}").Concat(after.Except(before).Select(part => $"has {part}")));
    }

    static IEnumerable<string> Parts(JsonNode? node, string name = "") => node switch
    {
        JsonObject parts => parts.SelectMany(part => Parts(part.Value, $"{name}.{part.Key}")),
        JsonArray list => list.Select(part => $"{name} {part?.ToJsonString()}"),
        _ => [$"{name} {node?.ToJsonString()}"],
    };
}
