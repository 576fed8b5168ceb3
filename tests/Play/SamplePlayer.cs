using System.Globalization;
using System.Text.Json.Nodes;

namespace Play;

/// <summary>Starts a game with a sample player. Most of the player's numbers differ, so that a screen that shows the wrong one is noticed.</summary>
static class SamplePlayer
{
    /// <summary>When the game first starts, when it starts again, and when screens are opened. Events and offers depend on the date.</summary>
    const string kFirstStart = "2037-01-07T12:00", kSecondStart = "2037-01-07T12:05", kOpening = "2037-01-07T12:09";

    /// <summary>The day of the server's first start, from which events and seasons are counted.</summary>
    static readonly DateTimeOffset sServerBegins = new(2026, 12, 30, 0, 0, 0, TimeSpan.Zero);

    /// <summary>Commands that set the time and what the friends do, so that both are the same for each screen.</summary>
    public static readonly string[] SameMoment = [$"clock {kOpening}", "friends Offline Lobby InGame Online"];

    /// <summary>Seconds that a crate takes to unlock.</summary>
    const int kUnlockTime = 3600;

    /// <param name="more">Further changes to the player's record.</param>
    public static async Task<PlayedGame> StartAsync(DirectoryInfo data, float speed, Action<JsonNode>? more = null)
    {
        StoredRecord.SetFirstDay(data, sServerBegins);
        await using (var first = await StartAt(kFirstStart)) await first.Wait("Home_Screen", 120);
        StoredRecord.Change(data, record =>
        {
            Fill(record);
            more?.Invoke(record);
        });
        StoredRecord.ChangeLocalData(data, Remember);
        var game = await StartAt(kSecondStart);
        await game.Wait("Home_Screen", 120);
        return game;

        async Task<PlayedGame> StartAt(string time)
        {
            var game = await PlayedGame.StartAsync(speed, data: data, options: $"--clock {time}");
            // Set again, since a busy machine takes some seconds to start the game.
            await game.Do($"clock {time}");
            return game;
        }
    }

    /// <summary>Sets the player's totals in classic modes and the players met recently, which are stored on this computer.</summary>
    static void Remember(JsonNode memory)
    {
        foreach (var (deed, times) in ((string, int)[])
            [("pumbleWins", 7), ("devilWins", 2), ("tl_tsk_com_al", 41), ("tl_tsk_com_gh", 16), ("tl_kills", 5), ("tl_sabotages", 3)])
            memory[deed] = times;
        memory["met_players"] = "bot00000000000000012 bot00000000000000021 bot00000000000000034";
    }

    /// <summary>Gives the player money, items, crates in different states, and progress in the missions.</summary>
    static void Fill(JsonNode record)
    {
        foreach (var (coin, amount) in ((string, int)[])
            [("gold", 12_345), ("gem", 678), ("IGB-BCUK", 4), ("IGT-1", 205), ("IGT-2", 5), ("IGT-3", 1), ("IGP-001", 1), ("IGP-002", 2), ("IGP-008", 1)])
            record["Wallet"]![coin] = amount;
        foreach (var (deed, times) in ((string, int)[])[("gms", 23), ("win", 9), ("lvl", 13), ("trpLC", 130), ("trp", 140), ("xp", 4_400), ("_xp", 210)])
            record["Statistics"]![deed] = times;
        var owned = record["Owned"]!.AsArray();
        foreach (string item in (string[])["IGP-001", "IGP-002", "IGP-008", "IGS-1-9", "WPN-1-2", "IGS-2", "IGS-2-2", "WPN-2-1", "IGH-003"]) owned.Add(item);
        // The first hero has risen from level 1 to level 9.
        int firstLevel = owned.GetValues<string>().ToList().IndexOf("IGS-1-1");
        owned.RemoveAt(firstLevel);
        record["Equipped"]!["hero"] = "IGS-1-9";
        record["Unlocked"]!.AsArray().Add("IGS-2");
        record["Pass"]!["Points"] = 470;
        foreach (var (board, season, now, before) in ((string, int, int, int)[])[("QUORREL-WEEKLY-LB", 524, 274, 48), ("QUORREL-SEASON-LB", 123, 363, 1_120)])
            record["TrophiesWon"]![board] = new JsonObject { ["Season"] = season, ["Now"] = now, ["Before"] = before };
        // A bot that the player has met asks for friendship.
        record["Met"]!.AsArray().Add("bot00000000000000021");
        // One of the messages has been read.
        record["Inbox"]!["msg-hello"] = new JsonObject { ["SentAt"] = sServerBegins.ToUnixTimeSeconds(), ["IsRead"] = true };
        int progress = 0;
        foreach (var mission in record["Missions"]!.AsArray())
        {
            mission!["Value"] = Math.Min(progress, (int)mission["Target"]!);
            progress++;
        }
        long opens = DateTimeOffset.Parse($"{kSecondStart}Z", CultureInfo.InvariantCulture).ToUnixTimeSeconds() + kUnlockTime / 2;
        // One crate is locked, one is halfway through unlocking, and one is ready. "First" is -1 because their contents aren't fixed.
        foreach (var (slot, crate, at) in ((int, string, long)[])[(0, "crate_uncommon", -1), (1, "crate_epic", opens), (2, "crate_common", 1)])
            record["Slots"]![slot] = new JsonObject { ["Crate"] = crate, ["AvailableAt"] = at, ["Duration"] = kUnlockTime, ["First"] = -1 };
    }
}
