/*
 * Plays matches in a running game and checks how they go. One test lets a bot play to the victory
 * screen and compares the counted habits with the ranges stored for the mode. The others check
 * that a hint goes away with the match, and that early matches of an idle player end with close
 * scores. They steer the game by text commands and judge it by the state it reports.
 */
using Xunit.Abstractions;

namespace Play;

public sealed class ShooterTests(ITestOutputHelper output)
{
    /// <summary>Usual ranges of what bots do, by mode, with room for chance.</summary>
    static readonly Dictionary<string, (string Habit, double Least, double Most)[]> sUsual = new()
    {
        ["QVTDM_2V2"] =
        [
            ("stands, in a hundred", 18, 50), ("steps from an enemy", 8, 20), ("super weapons a minute", 0.05, 2), ("power-ups a minute", 0.05, 2),
            ("health power-ups a minute", 0.6, 6), ("knock-outs a minute", 0.4, 3),
        ],
        ["QVBR"] = [("stands, in a hundred", 12, 45), ("outside the next circle, in a hundred", 0, 22), ("knock-outs a minute", 0.25, 1.2)],
        ["EVT-LAMPS"] =
        [
            ("stands, in a hundred", 7, 30), ("steps from a mate", 4, 16), ("outside the next circle, in a hundred", 0, 45),
            ("health power-ups a minute", 0.03, 2), ("knock-outs a minute", 0.25, 1.2),
        ],
    };

    [Theory]
    [InlineData("QVTDM_2V2", "TDMVictoryScreen")]
    [InlineData("QVBR", "BattleRoyaleVictoryScreen")]
    [InlineData("EVT-LAMPS", "BattleRoyaleVictoryScreen")]
    public async Task A_match_ends_with_its_winners(string mode, string victoryScreen)
    {
        await using var game = await PlayedGame.StartAsync(speed: 6);
        await game.Do("run 6");
        await game.Do($"match {mode}");
        await game.Do("run 8");
        await game.Do("bot on");
        var onlooker = new Onlooker(game);
        var fight = await FightWatch.Until(game, victoryScreen, onlooker);
        onlooker.SawNoFault();
        // Written before the check, so that the measured numbers can be read even when one is out
        // of range. A new mode in the test data also needs an entry in sUsual, or the lookup
        // throws.
        output.WriteLine(fight.Report);
        fight.Check(sUsual[mode]);
    }

    [Fact]
    public async Task A_hint_shown_in_a_match_disappears_when_the_player_leaves()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 120);
        await game.Do("run 2");
        await game.Do("match QVTDM");
        await game.Wait("IngameOnboardingMsg", 60);
        // Waits until the fight has begun.
        await game.Do("run 4");
        // Here the Negative button confirms leaving. The hint was awaited above, since the test
        // would prove nothing if it had never appeared.
        foreach (string step in (string[])["Hud/Side/Settings", "Leave", "DefaultAlertDialog/Card/Buttons/Negative"])
        {
            await game.Tap(step);
            await game.Do("run 1");
        }
        await game.WaitForState(state => state["screens"]!.ToJsonString().Contains("Home_Screen", StringComparison.Ordinal));
        Assert.DoesNotContain("IngameOnboardingMsg", (await game.State())["screens"]!.ToJsonString(), StringComparison.Ordinal);
    }

    [LongFact]
    public async Task The_first_two_matches_of_a_player_stay_close_even_if_the_player_is_idle()
    {
        // Fixed seeds make a failure repeatable. No "bot on" is sent, so the player stays idle.
        foreach (int seed in (int[])[2, 3, 13])
        {
            await using var game = await PlayedGame.StartAsync(options: $"--seed {seed}");
            for (int match = 1; match <= 2; match++)
            {
                // A new start leads from the results of the first match back to the home screen.
                if (match > 1) await game.KillAndStartAgain();
                await game.Wait("Home_Screen", 120);
                await game.Do("match QVTDM");
                await game.Wait("TDMVictoryScreen", 240);
                var room = (await game.State())["room"]!;
                // The difference may be 50 points either way: 120 to 165 gives -45 and passes, 120
                // to 171 gives -51 and fails.
                Assert.InRange((int)room["blue"]! - (int)room["red"]!, -50, 50);
            }
        }
    }
}
