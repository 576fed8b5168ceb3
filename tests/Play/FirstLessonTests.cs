using System.Text.Json.Nodes;

namespace Play;

public sealed class FirstLessonTests
{
    [Fact]
    public async Task A_first_start_teaches_everything_within_two_minutes_and_leads_into_the_first_match()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8, options: "--new");
        await game.Wait("QZ_QuorrelTutorialScene", 60);
        var steps = await new Pupil(game).Learn(seconds: 140);
        Assert.Equal(["TAP_TO_SWITCH_SUPER_WEAPON", "SUPER_WEAPON_EXPOSITION"], steps.SkipWhile(step => step != "TAP_TO_SWITCH_SUPER_WEAPON").Take(2));
        await game.Wait("Scene_Lobby", 40);
        Assert.DoesNotContain("Exception", game.Log);
    }

    [Fact]
    public async Task Who_knows_it_all_skips_the_lesson()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8, options: "--new");
        await game.Wait("QZ_QuorrelTutorialScene", 60);
        await game.Do("run 6");
        await game.Tap("Skip");
        await game.Wait("TutorialSkipPopup");
        await game.Tap("Left");
        await game.Do("run 1");
        await game.Tap("Skip");
        await game.Wait("TutorialSkipPopup");
        await game.Do("net delay 500");
        await game.Tap("Right");
        // too late to take it back
        await game.Do("key Escape");
        await game.Do("net on");
        await game.Wait("Scene_Lobby", 40);
        Assert.DoesNotContain("Exception", game.Log);
    }

    [Fact]
    public async Task The_lesson_of_the_rumble_is_not_mixed_with_the_first_one()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        await game.Wait("Home_Screen", 40);
        await game.Do("lesson rumble");
        await game.Wait("QZ_QuorrelTutorialScene");
        var state = await game.WaitForState(state => state["toys"] is JsonArray { Count: > 0 });
        Assert.Equal(("NONE", 2), ((string)state["step"]!, state["toys"]!.AsArray().Count));
    }
}
