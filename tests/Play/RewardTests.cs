/*
 * Drives a running game with text commands and checks what matches bring: pay, crates, upgrades
 * and the way into the next match. Each test waits for the home screen and then works through a
 * Collector, whose Until repeats a step until it returns true. Where an account needs special
 * values, a first game is started on a data folder and closed again, so that there is a stored
 * record to change before the second start. Two tests play no match, but open the card screen with
 * rewards from a JSON file.
 */
using System.Text.Json.Nodes;
using Protocol.Rooms;

namespace Play;

/// <summary>Playing, winning a crate, opening it, upgrading a hero, and playing again.</summary>
public sealed class RewardTests
{
    /// <summary>Ways out of a match.</summary>
    const string kLeaves = "leaves", kLosesConnection = "loses the connection", kGameCrashes = "the game crashes", kReads = "reads the results";

    const string kMatch = "match QVTDM_2V2";

    /// <summary>Upgrades of the first hero, in the order in which they are bought.</summary>
    static readonly string[] sUpgrades = ["MIN-1", "MIN-2", "MIN-3", "MAJ-2", "MIN-4", "MIN-5", "MIN-6", "MAJ-3", "MIN-7", "MIN-8"];

    [Fact]
    public async Task A_player_who_leaves_the_results_at_once_is_shown_the_new_crate_at_home_and_can_open_it()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        var player = new Collector(game);
        await game.Wait("Home_Screen", 60);
        await game.Do(kMatch);
        await player.PlayToResults();
        await game.Tap("TDMGameEndStatsScreen/Home");

        await game.Wait("CrateSlotRevealPopup");
        // Enter is pressed again in each round, so the last press may come when the popup is
        // already closing. The loop ends once another screen, or none, is in front.
        await player.Until(async () =>
        {
            await game.Do("key Enter");
            return await player.Front() != "CrateSlotRevealPopup";
        });
        // This press was meant for the popup that has just closed. It must not start a match.
        await game.Do("key Enter");
        // Gives a match started by mistake time to change the scene before the check.
        await game.Do("run 1");
        Assert.Equal("Scene_MainMenu", (string?)(await game.State())["scene"]);
        await player.GoHome();
        await player.OpenCrate(0);
    }

    /// <summary>
    /// With false, the player leaves a running match and must get neither crate nor report of pay.
    /// With true, the player is eliminated first and then departs in the given way, which must
    /// bring a crate. The pay must then be reported too, except after kReads.
    /// </summary>
    [Theory]
    [InlineData("QVTDM_2V2", false, kLeaves)]
    [InlineData("HIDE_N_SEEK", true, kLeaves)]
    [InlineData("HIDE_N_SEEK", true, kLosesConnection)]
    [InlineData("HIDE_N_SEEK", true, kGameCrashes)]
    [InlineData("QVBR", true, kGameCrashes)]
    [InlineData("HIDE_N_SEEK", true, kReads)]
    public async Task The_home_screen_reports_the_pay_of_a_match_whose_results_the_player_has_not_seen(string mode, bool leavesEliminated, string way)
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        // This statement closes the game again at its end, so the record exists and no game is
        // running on the folder when it is changed.
        await using (var first = await PlayedGame.StartAsync(speed: 4, data: data)) await first.Wait("Home_Screen", 120);
        // With so many trophies, a defeat costs some.
        StoredRecord.Change(data, record => record["Statistics"]!["trpLC"] = 400);
        await using (var game = await PlayedGame.StartAsync(speed: 8, data: data))
        {
            var player = new Collector(game);
            await game.Wait("Home_Screen", 120);
            // Taken before the match, so that the later difference is the pay.
            int gold = await player.Gold();
            await game.Do($"match {mode}");
            // Classic rooms and the others have different words for a running match.
            await game.WaitForState(state => (string?)state["room"]?["status"] is "IN_PROGRESS" or Statuses.IN_PROGRESS);
            await game.Do("run 20");
            if (leavesEliminated)
            {
                // In a battle royale the player just stands still, since the autopilot might win the match.
                if (mode != "QVBR") await game.Do("bot on");
                await game.WaitForState(IsEliminated);
            }
            switch (way)
            {
                case kGameCrashes:
                    await game.KillAndStartAgain();
                    break;
                case kReads:
                    await game.Wait("GameEndStatsScreen", 300);
                    await game.Do("run 6");
                    await player.Press("GameEndStatsScreen/Home");
                    break;
                case kLosesConnection:
                    // The connection stays off until the offer to rejoin has been declined. It
                    // must come back afterwards, as the checks below wait for the game to agree
                    // with the stored record.
                    await game.Do("net off");
                    await player.Press("RejoinPopUp/Card/Cancel");
                    await game.Do("net on");
                    break;
                case kLeaves:
                    await game.Do("key Escape");
                    await player.Press("Stage/Leave");
                    await player.Press("Negative"); // confirms
                    break;
            }
            // This waits for the scene, since the popup of a new crate may cover the home screen at once.
            await game.WaitForState(state => (string?)state["scene"] == "Scene_MainMenu");

            // Collects the lines of all rounds, since a line may be gone again by the time the
            // stored progress is shown.
            string toasts = "";
            await player.Until(async () =>
            {
                toasts += string.Join('|', await player.Texts("Strip/Line"));
                if (await player.Front() == "CalenderPopup") await game.Do("key Escape");
                // Until the match is counted and shown, a missing crate proves nothing, so the
                // crate is judged only after this.
                if (!ShowsStoredProgress(await game.State(), StoredRecord.Read(data))) return false;
                // Players who leave before being eliminated get no crate.
                bool hasNewCrate = await player.Front() == "CrateSlotRevealPopup";
                // After an elimination, this waits for the popup. Otherwise it is enough that the
                // popup isn't in front in this round.
                return hasNewCrate == leavesEliminated;
            }, "the match's effect at home");
            await game.Do("run 0.5");
            toasts += string.Join('|', await player.Texts("Strip/Line"));
            // Players who quit earn nothing, and those who have read the results already know their pay.
            bool mustReportPay = leavesEliminated && way != kReads;
            // With 100 gold before and 130 now, the line looked for is "Your last match: +30
            // gold". Where no report is due, the line with the actual difference must be missing,
            // for instance "+0 gold" if nothing was earned.
            int pay = await player.Gold() - gold;
            Assert.Equal(mustReportPay, toasts.Contains($"Your last match: +{pay} gold"));
        }
        data.Delete(recursive: true);

        static bool IsEliminated(JsonObject state)
        {
            // The second place is looked at only if the first has no value; a false in the first
            // one counts. If both are missing, the comparison gives false and the wait goes on.
            var isEliminated = state["match"]?["dead"] ?? state["me"]?["out"];
            return (bool?)isEliminated == true;
        }

        // Whether the server has counted the match, and the game knows all that the server has stored.
        static bool ShowsStoredProgress(JsonObject home, JsonNode account)
        {
            var shown = home["progress"]!;
            var stored = account["Statistics"]!;
            // The account is new and has played one match, so the count must be exactly 1. A
            // missing count is null and also means not yet.
            bool isMatchCounted = (int?)stored["gms"] == 1;
            if (!isMatchCounted) return false;
            bool isGoldShown = (int)home["wallet"]!["gold"]! == (int)account["Wallet"]!["gold"]!;
            return isGoldShown && (int)shown["xp"]! == (int)stored["xp"]! && (int)shown["trophies"]! == (int)stored["trpLC"]!;
        }
    }

    [Fact]
    public async Task The_next_button_after_opening_a_crate_does_not_cover_the_upgrade_button()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        // Started and closed only to create the record that the next step changes.
        await using (var game = await PlayedGame.StartAsync(speed: 4, data: data)) await game.Wait("Home_Screen", 120);
        // The upgrade button appears only if the player has enough cards of the hero.
        StoredRecord.Change(data, record => record["Wallet"]!["IGT-1"] = 99);
        string cards = Path.Combine(data.FullName, "cards.json");
        await File.WriteAllTextAsync(cards, """
            { "crate": "crate_common", "name": "Lunch Box", "rewardList": { "is": "List<Reward>", "value": [
                { "ItemId": "gold", "Quantity": 50 }, { "ItemId": "gem", "Quantity": 5 }, { "ItemId": "IGT-1", "Quantity": 8 }] } }
            """);
        await using (var game = await PlayedGame.StartAsync(speed: 4, data: data))
        {
            var player = new Collector(game);
            await game.Wait("Home_Screen", 120);
            await game.Do($"open CardOpeningScreen {cards}");
            // Taps through the cards until the next button exists. TapIfThere allows for rounds in
            // which there is nothing to tap.
            await player.Until(async () =>
            {
                await player.TapIfThere("TapArea");
                return (await player.Boxes("/Next")).Count > 0;
            });
            // Lets the screen settle before the two buttons are measured.
            await game.Do("run 2");
            var next = (await player.Boxes("/Next")).Single();
            var upgrade = (await player.Boxes("/Upgrade")).Single();
            bool isUpgradeToTheLeft = upgrade.Right < next.Left;
            // Heights grow upwards here: an upgrade button whose lower edge is at 300 lies above a
            // next button whose upper edge is at 250. Being apart in one direction is enough,
            // since such boxes can't overlap.
            bool isUpgradeAbove = upgrade.Bottom > next.Top;
            Assert.True(isUpgradeToTheLeft || isUpgradeAbove, $"{upgrade} under {next}");
        }
        data.Delete(recursive: true);
    }

    [Fact]
    public async Task A_tap_anywhere_ends_the_counting_animation_of_a_reward_card()
    {
        string cards = Path.GetTempFileName();
        await File.WriteAllTextAsync(cards, """
            { "crate": null, "rewardList": { "is": "List<Reward>", "value": [{ "ItemId": "IGT-1", "Quantity": 43 }] } }
            """);
        await using var game = await PlayedGame.StartAsync(speed: 4);
        var player = new Collector(game);
        await game.Wait("Home_Screen", 120);
        await game.Do($"open CardOpeningScreen {cards}");
        // The skip button must be there before the tap, so that the tap meets a card that is being
        // shown.
        await player.Until(async () => (await player.Boxes("/Skip")).Count > 0);
        await game.Do("tap TapArea");
        // No run command comes between the tap and this look, so the full quantity of 43 must
        // appear without further waiting.
        Assert.Contains("x43", (await game.Do("texts")).ToJsonString());
        File.Delete(cards);
    }

    /// <summary>
    /// Each round plays a match, checks its pay and progress, opens the crates at home and tries to
    /// buy one upgrade. It stops after ten crates and all upgrades, or after 30 matches, when the
    /// last check tells how far the player got.
    /// </summary>
    [LongFact]
    public async Task All_numbers_are_right_while_a_player_opens_ten_crates_and_buys_upgrades()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        var player = new Collector(game);
        await game.Wait("Home_Screen", 60);
        int opened = 0, upgrades = 0;
        for (int match = 0; match < 30; match++)
        {
            if (opened >= 10 && upgrades == sUpgrades.Length) break;
            int before = await player.Gold();
            await game.Do(kMatch);
            var progress = await player.PlayToResults();
            // The pass points found while checking the pay are needed to check the progress, so
            // the order of these two calls matters.
            int passPoints = await player.CheckPay(before);
            await player.CheckProgress(progress, passPoints);
            await player.GoHome();
            foreach (var crate in await player.Crates())
            {
                await player.OpenCrate((int)crate["slot"]!);
                opened++;
            }
            if (upgrades == sUpgrades.Length) continue;
            bool isPaid = await player.Upgrade($"IGS-1-{sUpgrades[upgrades]}");
            // An upgrade that couldn't be paid for is tried again after the next match, which
            // keeps to the order of the list: IGS-1-MIN-2 is never tried before IGS-1-MIN-1 is
            // bought.
            if (isPaid) upgrades++;
        }
        Assert.True(opened >= 10 && upgrades == sUpgrades.Length, $"{opened} crates, {upgrades} upgrades");
    }

    /// <summary>
    /// Also checks that the results of the first two matches don't offer the replay button yet.
    /// </summary>
    [LongFact]
    public async Task From_the_third_match_on_REPLAY_leads_into_another_paid_match()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        var player = new Collector(game);
        await game.Wait("Home_Screen", 60);
        for (int match = 1; match <= 3; match++)
        {
            await player.GoHome();
            await game.Do(kMatch);
            await player.PlayToResults();
            if (match < 3) Assert.False(await player.TapIfThere("Replay/Replay"));
        }

        // The second button finds a new room when the room of the last match has closed.
        await player.Until(async () => await player.TapIfThere("Replay/Replay") || await player.TapIfThere("Again"));
        // The old results must be gone first, or PlayToResults could take them for those of the
        // new match.
        await player.Until(async () => !(await game.State())["screens"]!.ToJsonString().Contains("TDMGameEndStatsScreen"));
        // Read between the two matches, so that CheckPay judges only the replayed one.
        int before = await player.Gold();
        await player.PlayToResults();
        await player.CheckPay(before);
    }
}
