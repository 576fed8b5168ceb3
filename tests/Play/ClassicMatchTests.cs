using System.Text.Json.Nodes;

namespace Play;

/// <summary>Plays matches of the classic modes.</summary>
public sealed class ClassicMatchTests
{
    [Theory]
    [InlineData("MURDER_MYSTERY")]
    [InlineData("HIDE_N_SEEK")]
    [InlineData("SQUID_ROYALE")]
    [InlineData("SQUID_ISLAND")]
    public Task A_match_pays_and_leads_home(string mode) => PlayForPay(mode);

    /// <summary>
    /// Plays a match to its end, checks the pay and goes home. Some modes are tested in other classes, so that their matches run in parallel.
    /// </summary>
    internal static async Task PlayForPay(string mode)
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 120);
        var player = new Collector(game);
        int before = await player.Gold();
        await game.Do($"match {mode}");
        await game.Do("bot on");
        var onlooker = new Onlooker(game);
        await onlooker.WatchUntil("GameEndStatsScreen");
        onlooker.SawNoFault();
        await game.WaitForState(state => (int)state["wallet"]!["gold"]! > before);
        // Enter can press REPLAY, but not soon after its last press. So a player who presses Enter again and again stays at the results.
        for (int press = 0; press < 20; press++)
        {
            await game.Do("key Enter");
            await game.Do("run 0.6");
        }
        var results = await game.State();
        Assert.Contains("GameEndStatsScreen", results["screens"]!.ToJsonString());
        // No ring is shown around another button than the one that Enter presses.
        Assert.Null(results["astray"]);
        await player.GoHome();
    }

    [Fact]
    public async Task The_chosen_map_is_kept_for_the_next_match_of_hide_and_seek()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        // The first start creates the player's record, which is then changed.
        await using (var young = await PlayedGame.StartAsync(data: data)) await young.Wait("Home_Screen", 120);
        // Players of level 3 have unlocked Hide & Seek and the prison.
        StoredRecord.Change(data, record =>
        {
            record["Statistics"]!["lvl"] = 3;
            record["Statistics"]!["xp"] = 365;
            foreach (string feature in (string[])["FEAT-2-0", "FEAT-M2-0"]) record["Unlocked"]!.AsArray().Add(feature);
        });
        await using (var game = await PlayedGame.StartAsync(data: data))
        {
            await game.Wait("Home_Screen", 120);
            foreach (string button in (string[])["Families/Devil", "HIDE_N_SEEK/Pop", "ePrision", "GameModeFTUEScreen/Next", "GameModeFTUEScreen/Next"])
            {
                await game.Do("run 2");
                await game.Tap(button);
            }
            var first = await game.WaitForState(state => state["match"] is not null);
            string? firstCode = (string?)first["room"]!["code"];
            Assert.Equal("PRISON", MapOf(first));
            await game.Do("bot on");
            await game.Wait("GameEndStatsScreen", 600);
            // The button appears once the player can't stay in this room any more, and leads to the next one.
            await new Collector(game).Press("GameEndStatsScreen/Quit");
            var next = await game.WaitForState(state => state["room"]?["code"] is { } code && (string?)code != firstCode);
            Assert.Equal("PRISON", MapOf(next));
        }
        data.Delete(recursive: true);

        static string? MapOf(JsonObject state) => (string?)state["room"]!["map"];
    }

    /// <summary>The bots in the player's squad usually vote for the same game as the player.</summary>
    [Fact]
    public async Task On_the_island_the_squad_plays_the_game_that_its_player_voted_for()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 120);
        await game.Do("match SQUID_ISLAND");
        string[] offered;
        bool canVote;
        do
        {
            await game.Do("bot on");
            await game.Wait("BuzzerPressedPopup", 400);
            await game.Do("bot off");
            await game.Wait("SquadVotingScreen");
            await game.Do("run 2");
            var shown = (await game.Do("texts"))["texts"]!.AsArray();
            offered = [.. shown.Where(text => ((string)text!["path"]!).EndsWith("SquadGameCard/Name", StringComparison.Ordinal))
                .Select(text => (string)text!["text"]!)];
            // If the other squad was faster, the player only sees the games from which that squad may choose, and the cards have no button for a vote.
            canVote = shown.ToJsonString().Contains("SquadGameCard/Vote/", StringComparison.Ordinal);
        }
        while (!canVote);
        // The cards lie side by side round the middle of the screen.
        const double screenMiddle = 960, cardDistance = 352, voteSignY = 260;
        double middleCard = (offered.Length - 1) / 2.0;
        double marblesX = screenMiddle + (Array.IndexOf(offered, "MARBLES") - middleCard) * cardDistance;
        foreach (string answer in (string[])["No", "Yes"])
        {
            await game.Do($"tap {marblesX} {voteSignY}");
            await game.Do("run 0.7");
            await game.Tap($"Sure/{answer}");
            await game.Do("run 0.7");
        }
        await game.Wait("SquadVotingResultScreen");
        Assert.Contains("First squad to win 3 marble duels wins.", (await game.Do("texts")).ToJsonString());
    }

    [Fact]
    public async Task Leaving_a_match_from_its_settings_must_be_confirmed()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 120);
        await game.Do("match HIDE_N_SEEK");
        await game.WaitForState(state => (string?)state["room"]?["status"] == "IN_PROGRESS" && state["screens"]!.AsArray().Count == 0);
        await game.Do("key Escape");
        string? matchScene = (string?)(await game.State())["scene"];
        // The button for CANCEL is called Positive here, and the one for CONFIRM Negative.
        foreach (var (answer, scene) in new[] { ("Positive", matchScene), ("Negative", "Scene_MainMenu") })
        {
            await game.Wait("SettingScreen");
            await game.Do("run 0.5");
            await game.Tap("Stage/Leave");
            await game.Wait("DefaultAlertDialog");
            await game.Do("run 0.5");
            await game.Tap(answer);
            await game.Do("run 8");
            // The answer is on both sides, so that a failure names it.
            Assert.Equal((answer, scene), (answer, (string?)(await game.State())["scene"]));
        }
    }

    /// <summary>A link may open without the player's doing, so the game has to ask first.</summary>
    [Fact]
    public async Task A_link_that_leads_out_of_a_match_must_be_confirmed()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 120);
        await game.Do("match HIDE_N_SEEK");
        await game.WaitForState(state => state["match"] is not null);
        string matchScene = (string)(await game.State())["scene"]!;
        foreach (var (answer, scene) in new[] { ("NO", matchScene), ("YES", "Scene_MainMenu") })
        {
            await game.Do("link quorrels://play?event=EVT-MARCH");
            await game.Wait("DefaultAlertDialog");
            await game.Do("run 1");
            var button = (await game.Do("texts"))["texts"]!.AsArray().First(text => (string?)text!["text"] == answer);
            await game.Tap((string)button!["path"]!);
            await game.Do("run 8");
            // The answer is on both sides, so that a failure names it.
            Assert.Equal((answer, scene), (answer, (string?)(await game.State())["scene"]));
        }
    }
}
