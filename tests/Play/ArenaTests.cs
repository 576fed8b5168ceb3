using System.Globalization;
using System.Text.Json.Nodes;

namespace Play;

public sealed class ArenaTests
{
    const int kToysInArena = 12;

    [Fact]
    public async Task A_hero_trial_is_won_by_defeating_ten_toys_and_can_be_repeated()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        await game.Wait("Home_Screen", 40);
        await game.Do("try IGS-1");
        await game.Wait("zombie_scene");
        Assert.Equal("TutorialSkipPopup", await new Pupil(game).Fight(seconds: 300, isBrave: true));
        await game.Do("run 1");
        await game.Tap("Left"); // replays the trial
        await game.WaitForState(state => state["screens"] is JsonArray { Count: 0 } && state["toys"] is JsonArray { Count: kToysInArena });
        await game.Do("run 4"); // waits until the hero has appeared
        await game.Do("key W"); // switches from touch to keys, which have another HUD
        await game.Do("run 1");
        Assert.Contains("SCRAP RIFLE", (await game.Do("texts")).ToJsonString()); // the name of the hero's weapon
        Assert.Contains("minimap_me", (await game.Do("tree MapPicture")).ToJsonString());
        Assert.Equal(kToysInArena, await CountToysOnMinimap(game));
        await game.Tap("Side/Settings");
        await game.Wait("SettingScreen");
        await game.Do("run 1");
        Assert.DoesNotContain("AccountTab", (await game.Do("tree SettingScreen")).ToJsonString()); // accounts can only be changed at home
        await game.Do("key Escape");
        await game.Do("run 1");
        await game.Tap("Exit");
        await game.Wait("TutorialSkipPopup");
        await game.Tap("Right"); // confirms
        await game.Wait("StarInfoScreen", 40); // the page of the hero
    }

    [Fact]
    public async Task A_slingshot_keeps_firing_while_the_mouse_button_is_held_down()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        await game.Wait("Home_Screen", 40);
        await game.Do("try IGS-5");
        await game.Wait("zombie_scene");
        await game.Do("run 6"); // waits until the hero has appeared
        int full = await Loaded();
        await game.Do("mouse 1300 600 down");
        await game.Do("run 1.8");
        Assert.InRange(await Loaded(), 0, full - 3);

        async Task<int> Loaded()
        {
            var rounds = await new Collector(game).Texts("/Slab/Rounds");
            return int.Parse(rounds.Single(), CultureInfo.InvariantCulture);
        }
    }

    [Fact]
    public async Task After_losing_the_only_life_in_zombie_mode_the_player_can_play_again_or_go_home()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        await game.Wait("Home_Screen", 40);
        await game.Do("match ZOMD");
        // A bot needs a room. Without one the command fails at once instead of after a long wait.
        var refused = await Assert.ThrowsAsync<CommandRefusedException>(() => game.Do("bot on"));
        Assert.Contains("without a room", refused.Message, StringComparison.Ordinal);
        await game.Wait("zombie_scene");
        Assert.Contains("loading_zombie", (await game.Do("tree PumbleWarLoadingScreen")).ToJsonString());
        Assert.Equal("ZombieModeEndScreen", await new Pupil(game).Fight(seconds: 300, isBrave: false));
        await game.Wait("ZombieModeEndScreen");
        await game.Do("run 1");
        await game.Tap("Again");
        await game.Do("run 12");
        await game.Wait("ZombieModeEndScreen", 90); // The player does nothing, and soon loses again.
        await game.Do("run 1");
        await game.Tap("Home");
        await game.Wait("Home_Screen", 40);
    }

    /// <summary>Counts the toys on the minimap, which shows distant ones at its edge.</summary>
    static async Task<int> CountToysOnMinimap(PlayedGame game)
    {
        var nodes = (await game.Do("tree MapWindow"))["nodes"]!.AsArray();
        var window = BoxOf(nodes[0]!);
        return nodes.Count(node => (string?)node!["shows"] == "minimap_enemy" && IsIn(window, BoxOf(node)));
    }

    static Box BoxOf(JsonNode node)
    {
        float[] numbers = [.. node["box"]!.AsArray().GetValues<float>()];
        return new Box(Left: numbers[0], Bottom: numbers[1], Width: numbers[2], Height: numbers[3]);
    }

    /// <summary>Whether the middle of the box lies in the window, or at most one unit outside, since drive mode rounds positions.</summary>
    static bool IsIn(Box window, Box box)
    {
        // Position of the middle, from the window's lower left corner.
        float x = box.Left + box.Width / 2 - window.Left;
        float y = box.Bottom + box.Height / 2 - window.Bottom;
        return x >= -1 && x <= window.Width + 1 && y >= -1 && y <= window.Height + 1;
    }

    readonly record struct Box(float Left, float Bottom, float Width, float Height);
}
