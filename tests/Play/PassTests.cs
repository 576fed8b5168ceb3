using Xunit;

namespace Play;

/// <summary>Tests the season pass, from the first mission to the rewards that are left at the end of the season.</summary>
public sealed class PassTests
{
    const int kGems = 1000, kPassPrice = 380, kSkipPrice = 50, kMissionPoints = 50;

    /// <summary>Gold for the first level of the free pass and the second of the golden one.</summary>
    const int kFirstFreeGold = 500, kSecondGoldenGold = 300;

    /// <summary>Points at which the second and the third level begin.</summary>
    const int kSecondLevel = 200, kThirdLevel = 400;

    /// <summary>Gems among the rewards that are left at the end of the season.</summary>
    const int kGemReward = 30;

    /// <summary>Seconds by which the clock jumps past the end of any season.</summary>
    const int kPastSeason = 40 * 86400;

    [Fact]
    public async Task The_season_pass_rewards_missions_and_levels_and_pays_unclaimed_rewards_at_its_end()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        try
        {
            await using (var first = await PlayedGame.StartAsync(speed: 4, data: data)) await first.Wait("Home_Screen", 120);
            StoredRecord.Change(data, record =>
            {
                record["Wallet"]!["gem"] = kGems;
                record["Wallet"]!["IGB-BCUK"] = 0;
                record["Statistics"]!["gms"] = 5; // matches played, enough to unlock the pass
                record["Statistics"]!["xp"] = 79; // one point short of the first level, whose reward is a key
                var mission = record["Missions"]!.AsArray().First(mission => (string?)mission!["Id"] == "daily-free-1-play")!;
                mission["Value"] = 2; // one match short of its target
            });
            await using var game = await PlayedGame.StartAsync(speed: 8, data: data);
            var player = new Collector(game);
            await game.Wait("Home_Screen", 120);
            await game.Do("match QVTDM_2V2");
            int pointsBefore = (await player.PlayToResults()).Pass;
            await player.Press("LevelUpScreen/Claim");
            await player.Press("LevelReward_1_IGB-BCUK/Take");
            await StoredRecord.Until(game, record => (int?)record["Wallet"]!["IGB-BCUK"] == 1);
            await player.GoHome();
            // The match brings points too, and not only the mission.
            await game.WaitForState(state => (int)state["progress"]!["pass"]! > pointsBefore + kMissionPoints);

            await game.Tap("Season/Pass");
            await game.Wait("PumblePassScreen");
            await game.Do("run 3");
            int gold = await player.Gold();
            await game.Tap("level_1/Free/Claim");
            await game.WaitForState(state => (int)state["wallet"]!["gold"]! == gold + kFirstFreeGold);
            await game.Do("run 2");
            await game.Tap("PumblePassScreen/Hall/Activate");
            await game.Wait("PumblePassPopup");
            await game.Do("run 3");

            // The player first declines, and then buys the pass.
            foreach (string answer in (string[])["Negative", "Positive"])
            {
                Assert.Equal(kGems, (int)(await game.State())["wallet"]!["gem"]!);
                await game.Tap("PassOnly");
                await game.Wait("DefaultAlertDialog");
                await game.Do("run 1");
                await game.Tap(answer);
                await game.Do("run 2");
            }
            await game.WaitForState(state => (int)state["wallet"]!["gem"]! == kGems - kPassPrice);
            await game.Do("run 2");
            // The pass celebrates the purchase itself, so the usual effect must not come too.
            string shown = (await game.Do("tree")).ToJsonString();
            Assert.Contains("Celebration", shown);
            Assert.DoesNotContain("PassFx", shown);
            await game.Wait("MilestonePopup");
            await game.Do("run 1");
            await game.Do("key Escape");
            await game.Do("run 1");

            // This level was reached before the golden pass was bought.
            await game.Tap("level_1/Golden/Claim");
            await game.Wait("BattlePassRewardPopup");
            Assert.Contains("SPACE QUIFF", (await game.Do("texts")).ToJsonString());
            await game.Do("run 2");
            await game.Tap("BattlePassRewardPopup/Okay");
            await BackToPass();

            await SkipLevel(points: kSecondLevel, gemsLeft: kGems - kPassPrice - kSkipPrice);
            gold = await player.Gold();
            await player.Press("Slot/ClaimAll");
            await game.WaitForState(state => (int)state["wallet"]!["gold"]! == gold + kSecondGoldenGold);
            await game.Do("run 3");
            await BackToPass();
            await SkipLevel(points: kThirdLevel, gemsLeft: kGems - kPassPrice - 2 * kSkipPrice);

            await game.Do($"clock +{kPastSeason}");
            await game.Wait("PumblePassEndRewardScreen");
            await game.WaitForState(state => (int)state["progress"]!["pass"]! == 0);
            await game.Do("run 1");
            // Another season passes before the claim. The reward of its first level, which needs no points, is then claimed too.
            await game.Do($"clock +{kPastSeason}");
            await game.Do("run 5");
            gold = await player.Gold();
            await game.Tap("PumblePassEndRewardScreen/Card/Claim");
            await game.Wait("BattlePassRewardPopup");
            Assert.Equal(kGems - kPassPrice - 2 * kSkipPrice + kGemReward, (int)(await game.State())["wallet"]!["gem"]!);
            Assert.Equal(gold + kFirstFreeGold, await player.Gold());

            Task BackToPass() => player.Until(async () =>
            {
                if (await player.Front() == "PumblePassScreen") return true;
                bool isTapped = await player.TapIfThere("CardOpeningScreen/Next") || await player.TapIfThere("TapArea");
                if (!isTapped) await game.Do("key Escape");
                return false;
            });

            async Task SkipLevel(int points, int gemsLeft)
            {
                await game.Do("run 1");
                await game.Tap("SkipTier");
                await game.Wait("TierSkipPopup");
                await game.Do("run 1");
                await game.Tap("TierSkipPopup/Card/Buy");
                await game.WaitForState(state => (int)state["wallet"]!["gem"]! == gemsLeft && (int)state["progress"]!["pass"]! == points);
            }
        }
        finally
        {
            data.Delete(recursive: true);
        }
    }

    [Fact]
    public async Task A_pass_level_reached_by_a_mission_at_home_is_celebrated_once()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        try
        {
            await using (var first = await PlayedGame.StartAsync(speed: 4, data: data)) await first.Wait("Home_Screen", 120);
            StoredRecord.Change(data, record =>
            {
                record["Statistics"]!["gms"] = 5; // unlocks the pass
                // The points of the mission are enough for the second level.
                record["Pass"]!["Points"] = kSecondLevel - kMissionPoints / 2;
                var mission = record["Missions"]!.AsArray().First(mission => (string?)mission!["Id"] == "daily-free-1-play")!;
                mission["Value"] = (int)mission["Target"]!;
            });
            await using var game = await PlayedGame.StartAsync(speed: 8, data: data);
            await game.Wait("BattlePassRewardScreen", 120);
            Assert.Contains("TIER 2 UNLOCKED!", (await game.Do("texts")).ToJsonString());
            await game.Do("run 5");
            await game.Tap("BattlePassRewardScreen/Okay");
            await game.Wait("Home_Screen");
            await game.KillAndStartAgain();
            await game.Wait("Home_Screen", 120);
            await game.Do("run 8");
            Assert.DoesNotContain("BattlePassRewardScreen", (await game.State())["screens"]!.ToJsonString());
        }
        finally
        {
            data.Delete(recursive: true);
        }
    }

    [Fact]
    public async Task A_click_beside_the_invitation_to_the_trailer_closes_the_invitation()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        try
        {
            await using (var first = await PlayedGame.StartAsync(speed: 4, data: data)) await first.Wait("Home_Screen", 120);
            StoredRecord.Change(data, record => record["Statistics"]!["gms"] = 6); // unlocks the pass
            await using var game = await PlayedGame.StartAsync(speed: 8, data: data, options: "--new");
            await new Collector(game).GoHome();
            // The tutorial leads to the missions of the pass and back to its rewards, and then offers the trailer.
            foreach (string step in (string[])["Season/Pass", "PumblePassScreen/Switch", "PumblePassScreen/Switch"])
            {
                await game.Tap(step);
                await game.Do("run 2");
            }
            Assert.Contains("Trailer/Invitation", (await game.Do("tree")).ToJsonString());
            // By then the tutorial's hand has gone. A ring marks the button that Enter presses; "astray" would list rings around other buttons.
            await game.Do("run 12");
            Assert.Null((await game.State())["astray"]);
            await game.Do("tap 300 800"); // beside the invitation
            await game.Do("run 1");
            Assert.DoesNotContain("Trailer/Invitation", (await game.Do("tree")).ToJsonString());
        }
        finally
        {
            data.Delete(recursive: true);
        }
    }

    [Fact]
    public async Task The_leaderboard_of_the_season_opens_as_soon_as_the_golden_pass_is_bought_there()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        try
        {
            await using (var first = await PlayedGame.StartAsync(speed: 4, data: data)) await first.Wait("Home_Screen", 120);
            StoredRecord.Change(data, record => record["Wallet"]!["gem"] = kGems);
            await using var game = await PlayedGame.StartAsync(speed: 8, data: data);
            await game.Wait("Home_Screen", 120);
            await game.Do("open PumblePassScreen");
            await game.Do("run 3");
            await game.Tap("Ranks");
            await game.Wait("LeaderboardScreen");
            await game.Do("run 3");
            Assert.Contains("The golden pass opens this board", (await game.Do("texts")).ToJsonString());

            await game.Tap("LeaderboardScreen/Hall/Activate");
            await game.Wait("PumblePassPopup");
            await game.Do("run 3");
            await game.Tap("PassOnly");
            await game.Do("run 1");
            await game.Tap("Positive");
            await game.Wait("MilestonePopup");
            await game.Do("run 1");
            await game.Do("key Escape");
            await game.Do("run 1");
            Assert.DoesNotContain("The golden pass opens this board", (await game.Do("texts")).ToJsonString());
            await game.Tap("LeaderboardScreen/Back");
            await game.Wait("PumblePassScreen");
            await game.Do("minimise"); // writes the latest events to the log
            Assert.Contains(game.Events, line => line.Contains("BattlePass_Activate", StringComparison.Ordinal));
        }
        finally
        {
            data.Delete(recursive: true);
        }
    }
}
