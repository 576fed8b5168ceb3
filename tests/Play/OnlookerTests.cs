namespace Play;

/// <summary>Watches lobbies and matches for texts and faces that are covered or cut off, also for a player with a long name and large numbers.</summary>
public sealed class OnlookerTests
{
    /// <summary>A wide name with as many characters as a name can have. All texts must still fit beside it.</summary>
    const string kName = "WWWWilhelmina WW";

    /// <summary>Seconds for which each match is watched.</summary>
    const int kWatched = 240;

    /// <summary>Days after the first start on which the events EVT-PILLOW and EVT-MARCH are open.</summary>
    const int kPillowNight = 10, kMarch = 9;

    const int kSecondsPerDay = 86400;

    static readonly string[] sModes =
    [
        "MURDER_MYSTERY", "HIDE_N_SEEK", "COPS_N_ROBBERS", "SQUID_ROYALE", "SQUID_ISLAND", "DEVIL_PLAYGROUND", "QVTDM", "EVT-PILLOW", "BATTLE_ROYALE", "ZOMD",
    ];

    [LongFact]
    public async Task An_advanced_player_can_read_everything_in_each_mode_in_a_nearly_square_window()
    {
        List<string> all = [];
        foreach (string mode in sModes)
        {
            var data = await GrownPlayer();
            await using (var game = await PlayedGame.StartAsync(data: data))
            {
                var findings = await Watch(game, mode);
                all.AddRange(findings.Select(finding => $"{mode}: {finding}"));
            }
            data.Delete(recursive: true);
        }
        Onlooker.SawNone(all);
    }

    [Fact]
    public async Task In_a_public_lobby_no_name_plate_covers_a_face()
    {
        await using var game = await PlayedGame.StartAsync(speed: 4);
        await game.Wait("Home_Screen", 60);
        await game.Do($"clock +{kMarch * kSecondsPerDay}");
        await game.Do("link quorrels://play?event=EVT-MARCH");
        await game.Wait("EventSeasonDetailScreen");
        await game.Do("run 2");
        await game.Tap("Entry/Play");
        await game.Wait("Scene_ClassicLobby");
        var onlooker = new Onlooker(game);
        await onlooker.WatchUntil(state => (string?)state["scene"] != "Scene_ClassicLobby");
        onlooker.SawNoFault();
    }

    static async Task<IReadOnlyCollection<string>> Watch(PlayedGame game, string mode)
    {
        await game.Wait("Home_Screen", 120);
        await game.Do("window 960 720");
        var onlooker = new Onlooker(game);
        await onlooker.Look("home");
        await game.Do($"clock +{kPillowNight * kSecondsPerDay}");
        await game.Do($"match {mode}");
        var state = await game.State();
        // Zombie Mode is played alone, without a room.
        if (state["room"] is not null) await game.Do("bot on");
        double begin = (double)state["time"]!;
        await onlooker.WatchUntil(state => (double)state["time"]! > begin + kWatched);
        return onlooker.Findings;
    }

    static async Task<DirectoryInfo> GrownPlayer()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        // The first start creates the record.
        await using (var game = await PlayedGame.StartAsync(data: data)) await game.Wait("Home_Screen", 120);
        StoredRecord.Change(data, record =>
        {
            record["Wallet"]!["gold"] = 12_345_678;
            record["Wallet"]!["gem"] = 123_456;
            record["Statistics"]!["lvl"] = 39;
            record["Statistics"]!["gms"] = 4_321;
        }, name: kName);
        return data;
    }
}
