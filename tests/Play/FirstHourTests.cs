using System.Text.Json.Nodes;

namespace Play;

/// <summary>A new player, from the first start on.</summary>
public sealed class FirstHourTests
{
    [Fact]
    public async Task The_guided_tour_leads_from_the_first_crate_to_an_upgrade_and_into_the_next_match()
    {
        await using var game = await StartWithoutTutorial();
        var player = new Newcomer(game);
        await player.Play(totalMatches: 1);
        Assert.Equal(1, player.FirstSeen["HeroProgressPurchasePopup"]); // after the first match
        Assert.Equal(2, player.Matches); // the tour has led into the second match
        Assert.Equal(5, player.Clicks); // steps that cost something can't be done with a key
    }

    [Fact]
    public async Task A_second_click_on_another_button_leaves_the_guided_tour()
    {
        await using var game = await StartWithoutTutorial();
        await new Newcomer(game).Play(totalMatches: 1, untilTaught: true);
        await game.Do("run 2");
        var otherButton = (await game.Do("tree Devil"))["nodes"]![0]!["box"]!;
        string tap = $"tap {PlayedGame.MiddleOf(otherButton)}";
        await game.Do(tap);
        await game.Do("run 1");
        await game.Do(tap);
        await game.Wait("GameModeScreen");
    }

    [Fact]
    public async Task Enter_opens_the_ready_crate_that_the_guided_tour_points_at()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        await using (var first = await PlayedGame.StartAsync(speed: 4, data: data)) await first.Wait("Home_Screen", 120);
        // The player has played one match, and the crate from it has long been ready. A `First` of -1 means that the crate's contents are random.
        StoredRecord.Change(data, record =>
        {
            record["Statistics"]!["gms"] = 1;
            record["Slots"]![0] = new JsonObject { ["Crate"] = "crate_common", ["AvailableAt"] = 1, ["Duration"] = 10, ["First"] = -1 };
        });
        // With --new, the guided tour isn't skipped as it was at the first start.
        await using (var game = await PlayedGame.StartAsync(speed: 8, data: data, options: "--new"))
        {
            await game.WaitToSee("crate_0/TutorialHand");
            await game.Do("run 2");
            await game.Do("key Enter");
            await game.Wait("CardOpeningScreen");
        }
        data.Delete(recursive: true);
    }

    [LongFact]
    public async Task A_new_player_gets_a_hero_within_five_matches_and_sees_each_guided_tour_once()
    {
        await using var game = await StartWithoutTutorial();
        var player = new Newcomer(game);
        await player.Play(totalMatches: 5);
        await game.KillAndStartAgain();
        await game.Wait("Home_Screen", 120);
        await player.Play(totalMatches: 10);
        // If a reward was shown after the last match, the login calendar opens only when the player next gets to the home screen. A restart leads there
        // without another match.
        await game.KillAndStartAgain();
        await game.Wait("Home_Screen", 120);
        await player.Play(totalMatches: 10);
        Assert.InRange(player.FirstSeen["CharactorRevealScreen"], 1, 5);
        // If the pass has led to the missions before, their tour is left out.
        (string Button, int Due)[] tours = [("Missions", 4), ("Mode", 6), ("Party", 9), ("Code", 9)];
        if (player.FirstSeen.TryGetValue("PumblePassScreen", out int pass) && pass <= tours[0].Due) tours = tours[1..];
        Assert.Equal(tours.Select(tour => tour.Button), player.Tours.Select(tour => tour.Button));
        // Another tutorial may come first. The tour then follows after the next match.
        foreach (var (tour, expected) in player.Tours.Zip(tours)) Assert.InRange(tour.Matches, expected.Due, expected.Due + 1);
        // The season isn't announced to a player who already has points in it.
        Assert.Equal(0, player.TimesSeen("AnnouncementPopup"));
        Assert.Equal(1, player.TimesSeen("CalenderPopup"));
    }

    /// <summary>Starts the game as a new player, who skips the tutorial.</summary>
    static async Task<PlayedGame> StartWithoutTutorial()
    {
        var game = await PlayedGame.StartAsync(speed: 12, options: "--new");
        await game.Wait("QZ_QuorrelTutorialScene", 120);
        await game.Do("run 6");
        await game.Tap("Skip");
        await game.Wait("TutorialSkipPopup");
        await game.Tap("Right"); // confirms
        return game;
    }
}
