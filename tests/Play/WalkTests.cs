using System.Text.Json.Nodes;

namespace Play;

/// <summary>Takes three players of different progress through the menus on the same routes. `walked.json` contains what each saw, paid and won.</summary>
public sealed class WalkTests
{
    [Fact]
    public async Task The_three_players_meet_pay_and_win_what_was_recorded()
    {
        var snapshot = new Snapshot("walked.json");
        var walks = await Task.WhenAll(Walk("newcomer", MakeNewcomer), Walk("regular", MakeRegular), Walk("veteran", MakeVeteran));
        foreach (var (place, lines) in walks.SelectMany(walk => walk)) snapshot.Compare(place, lines);
        snapshot.AssertUnchangedOrRecord();
    }

    static async Task<List<(string Place, List<string> Lines)>> Walk(string who, Action<JsonNode> change)
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        List<(string, List<string>)> met;
        await using (var game = await SamplePlayer.StartAsync(data, speed: 20, change))
        {
            await game.Do("window 1280 720");
            var walker = new Walker(game, data, who);
            await walker.Walk();
            met = walker.Met;
        }
        data.Delete(recursive: true);
        return met;
    }

    /// <summary>Changes the record to that of a new player, who has little of everything and can afford hardly anything.</summary>
    static void MakeNewcomer(JsonNode record)
    {
        record["Wallet"] = new JsonObject { ["gold"] = 45, ["gem"] = 7, ["IGT-1"] = 3, ["IGP-001"] = 1, ["IGB-BCUK"] = 1 };
        SetNumbers(record["Statistics"]!, ("gms", 3), ("win", 1), ("lvl", 3), ("trpLC", 20), ("trp", 20), ("xp", 300), ("_xp", 40));
        record["Owned"] = new JsonArray("IGS-1", "IGS-1-1", "WPN-1-1", "IGP-001");
        record["Unlocked"] = new JsonArray("IGS-1");
        record["Equipped"]!["hero"] = "IGS-1-1";
        record["Pass"]!["Points"] = 30;
        // One crate, and three free slots. The last one is free already.
        JsonNode freeSlot = record["Slots"]![3]!;
        foreach (int slot in (int[])[1, 2]) record["Slots"]![slot] = freeSlot.DeepClone();
    }

    /// <summary>Changes the record to that of a regular player: the first upgrade of the second hero, and the last day of the calendar's first week.</summary>
    static void MakeRegular(JsonNode record)
    {
        record["Owned"]!.AsArray().Add("IGS-2-MIN-1");
        record["Calendar"]!["Claimed"] = 6;
    }

    /// <summary>Changes the record to that of a veteran, who has enough money for everything and many points of the pass.</summary>
    static void MakeVeteran(JsonNode record)
    {
        SetNumbers(record["Wallet"]!, ("gold", 190_000), ("gem", 19_000), ("IGB-BCUK", 30), ("IGB-RCT", 3), ("IGT-1", 2_000), ("IGT-2", 1_900),
            ("IGT-3", 1_800), ("IGP-001", 3), ("IGP-002", 4), ("IGP-008", 5), ("IGPD-001", 3), ("IGPD-002", 2));
        SetNumbers(record["Statistics"]!, ("gms", 423), ("win", 209), ("lvl", 31), ("trpLC", 930), ("trp", 940), ("xp", 44_000), ("_xp", 910));
        record["Pass"]!["Points"] = 3_470;
        // The calendar is in its second week.
        record["Calendar"]!["Claimed"] = 9;
        record["ClaimedLevelRewards"] = new JsonArray("IGPD-001", "IGPD-002");
        // The second hero has the first three upgrades.
        foreach (int step in (int[])[1, 2, 3]) record["Owned"]!.AsArray().Add($"IGS-2-MIN-{step}");
    }

    static void SetNumbers(JsonNode part, params (string Key, int Value)[] numbers)
    {
        foreach (var (key, value) in numbers) part[key] = value;
    }
}
