using System.Text.Json.Nodes;

namespace Play;

public sealed class FirstLessonTests
{
    const string kTutorialScene = "QZ_QuorrelTutorialScene";

    [Fact]
    public async Task The_tutorial_waits_for_a_clumsy_player_and_leads_into_the_first_match()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8, options: "--new");
        await game.Wait(kTutorialScene, 90);
        var steps = await new Pupil(game, isClumsy: true).Learn();
        string[] expected = ["HEALTH_COLLECT", "GOOD_JOB", "TIME_TO_END_BATTLE", "TAP_TO_SWITCH_SUPER_WEAPON", "TIME_TO_FINISHED"];
        Assert.Superset(expected.ToHashSet(), steps.ToHashSet());
        await game.Wait("Scene_Lobby", 90);
    }

    [Fact]
    public async Task In_a_narrow_window_the_target_of_the_tutorial_is_visible_or_arrows_point_to_it()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8, options: "--new");
        await game.Wait(kTutorialScene, 90);
        await game.Do("window 960 720");
        await new Pupil(game).Learn(until: "TEACH_MANUAL_AIM");
        var onlooker = new Onlooker(game);
        // The player walks around, first back to where the road has been closed.
        foreach (string way in (string[])["-1 0", "0.2 1", "1 0", "1 -0.3"])
        {
            await game.Do($"stick move {way}");
            await game.Do("run 4");
            await game.Do("stick move 0 0");
            await onlooker.Look(way);
        }
        // Without a target, the looks would have had nothing to check.
        Assert.NotNull((await game.State())["goal"]);
        onlooker.SawNoFault();
    }

    [LongFact]
    public async Task A_first_start_leads_through_the_tutorial_and_the_first_match_to_the_home_screen()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8, options: "--new");
        await game.Wait(kTutorialScene, 90);
        await new Pupil(game).Learn();
        await game.Wait("Scene_Lobby", 90);
        var newcomer = new Newcomer(game);
        await newcomer.Play(totalMatches: 1);
        Assert.Equal(1, newcomer.FirstSeen["Home_Screen"]); // after the first match
    }

    [Fact]
    public async Task A_player_can_run_ahead_of_the_tutorial_and_skip_it()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8, options: "--new");
        await game.Wait(kTutorialScene, 90);
        // The player passes the first checkpoint before the tutorial has explained how to walk.
        await game.WaitForState(state => (string?)state["step"] == "TRAIL_TO_CHECKPOINT_A");
        await game.Do("stick move 1 0");
        await game.Do("run 5");
        await game.Do("stick move 0 0");
        Assert.Equal("REACHED_CHECKPOINT_A", (string?)(await game.State())["step"]);
        await game.Tap("Skip");
        await game.Wait("TutorialSkipPopup");
        await game.Tap("Left"); // stays
        await game.WaitForState(state => state["screens"] is JsonArray { Count: 0 });
        await game.Tap("Skip");
        await game.Wait("TutorialSkipPopup");
        // With a slow connection, there is time to press Escape before the lobby opens. It must not cancel the choice any more.
        await game.Do("net delay 500");
        await game.Tap("Right"); // skips the tutorial
        await game.Do("key Escape");
        await game.Do("net on");
        await game.Wait("Scene_Lobby", 90);
    }

    // The popup that asks whether to skip a tutorial also announces the end of the short one.
    [Theory]
    [InlineData("rumble", "R_HOLD_DRAG_GRENADE_BUTTON", "OnboardingRumbleCompletedPopup")]
    [InlineData("short", "TAP_ON_POWERUP_BUTTON", "TutorialSkipPopup")]
    public async Task The_other_tutorials_also_wait_for_a_clumsy_player(string lesson, string step, string end)
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        await game.Wait("Home_Screen", 90);
        await game.Do($"lesson {lesson}");
        await game.Wait(kTutorialScene);
        Assert.Contains(step, await new Pupil(game, isClumsy: true).Learn());
        Assert.Contains(end, (await game.State())["screens"]!.AsArray().GetValues<string>());
    }
}
