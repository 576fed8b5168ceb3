/*
 * Drives matches through key and mouse commands and checks the reported state. One test looks at
 * single frames, to see that input takes effect at once, and then at reload, lock hint, settings
 * and emotes. The others play to the end, either with the game minimised or with a Gunner fighting
 * until the victory screen. All enter their match through EnterAsync, which returns before the
 * match has begun, so each test waits for the state it needs.
 */
using System.Text.Json.Nodes;
using Protocol.Rooms;

namespace Play;

/// <summary>Shooter matches played with keys and mouse.</summary>
public sealed class KeysAndMouseTests
{
    const string kVictoryScreen = "TDMVictoryScreen";

    [Fact]
    public async Task The_hero_reacts_at_once_to_keys_and_mouse()
    {
        await using var game = await EnterAsync("QVTDM_2V2", speed: 2);
        // The later steps read speed and gun, which need the player's figure and its weapon to be
        // there.
        var state = await game.WaitForState(state => (string?)state["room"]?["match"] == Statuses.PW_IN_MINIGAME && state["me"]!["gun"] is not null);
        Assert.Equal(60, (int)state["frame"]!["rate"]!);
        // The controls of the match are there once the button for the super weapon is.
        await new Collector(game).Until(async () => (await game.Do("tree")).ToJsonString().Contains("SuperTap"));

        // One frame in six has no physics step. The hero then reacts one frame later, so not every reaction has to be prompt.
        int promptReactions = 0;
        foreach (string key in (string[])["W", "S", "W", "S", "W", "S"])
        {
            // Starting from a standstill, any speed in the first frame must come from this key.
            await game.WaitForState(state => SpeedIn(state) == 0);
            var states = await game.StatesInFramesOf($"key {key} down");
            if (SpeedIn(states[0]) > 0) promptReactions++;
            await game.Do($"key {key} up");
        }
        // Up to four of the six presses may react late, but two prompt ones are required.
        Assert.InRange(promptReactions, 2, 6);

        // The states come in the order of the commands: index 0 follows the press of the button,
        // index 2 the key R. The shot has to come first, so that the magazine has room for the
        // reload.
        var frames = await game.StatesInFramesOf("mouse 960 800 down", "mouse 960 800 up", "key R down");
        var shot = Gun(frames[0]);
        Assert.NotEqual(0, (int)shot["flying"]!);
        Assert.True((int)shot["loaded"]! < (int)shot["magazine"]!);
        Assert.StartsWith("Reload", (string)Gun(frames[2])["state"]!);
        await game.Do("key R up");
        // Idle marks the end of the reload, so only then must the magazine be full.
        var loaded = Gun(await game.WaitForState(state => (string)Gun(state)["state"]! == "Idle"));
        Assert.Equal((int)loaded["magazine"]!, (int)loaded["loaded"]!);

        // The player can't unlock the super weapon during a match, so the hint comes only once.
        Assert.True(await GetsLockHint(game), "Q doesn't tell that the super weapon is still locked");
        Assert.False(await GetsLockHint(game), "Q tells of the lock again");

        await game.Do("key Escape");
        await game.Wait("SettingScreen");
        // With the settings open, a movement key must not reach the hero.
        var behindSettings = await game.StatesInFramesOf("key S down");
        Assert.Equal(0, SpeedIn(behindSettings[0]));
        await game.Do("key S up");
        await game.Do("key Escape");
        await game.WaitForState(state => state["screens"] is JsonArray { Count: 0 });

        await game.Do("key T");
        Assert.Contains("Emote1", (await game.Do("tree")).ToJsonString());
        // A click beside the emotes must close them.
        await game.Do("mouse 960 800 down");
        await game.Do("mouse 960 800 up");
        Assert.DoesNotContain("Emote1", (await game.Do("tree")).ToJsonString());
    }

    static async Task<bool> GetsLockHint(PlayedGame game)
    {
        // If the first hint were still showing, the second call would mistake it for a new one, so
        // time passes before the key is pressed.
        await game.Do("run 2");
        await game.Do("key Q");
        await game.Do("run 0.5");
        return (await game.Do("texts")).ToJsonString().Contains("super weapon comes with");
    }

    [LongFact]
    public async Task A_player_who_restores_the_minimised_game_after_the_match_sees_the_winners()
    {
        await using var game = await EnterAsync("QVTDM", speed: 8);
        await game.WaitForState(state => (string?)state["room"]?["match"] == Statuses.PW_IN_MINIGAME);
        // Together with the 175 below this makes 185 seconds, just more than the match lasts, so
        // it ends while the game is minimised.
        await game.Do("run 10");
        await game.Do("minimise");
        // The match lasts three minutes.
        await game.Do("run 175");
        await game.Do("restore");
        await game.Wait(kVictoryScreen, seconds: 60);
    }

    [LongFact]
    public Task A_team_match_can_be_played_to_the_end_with_keys_and_mouse() => Fight("QVTDM");

    [LongFact]
    public Task A_rumble_can_be_played_to_the_end_with_keys_and_mouse() => Fight("TDMRB");

    static async Task Fight(string mode)
    {
        await using var game = await EnterAsync(mode, speed: 3);
        await game.Wait("TDMSquadReveal");
        // Returns the state at the end, from which the player's own kills are read.
        var end = await new Gunner(game).FightUntil(kVictoryScreen, seconds: 400);
        Assert.True((int)end["me"]!["kills"]! > 0, $"I knocked nobody out: {end}");
    }

    /// <summary>
    /// The caller owns the game and has to dispose of it.
    /// </summary>
    static async Task<PlayedGame> EnterAsync(string mode, float speed)
    {
        var game = await PlayedGame.StartAsync(speed);
        await game.Wait("Home_Screen", seconds: 120);
        await game.Do($"match {mode}");
        return game;
    }

    static double SpeedIn(JsonObject state) => (double)state["me"]!["speed"]!;

    static JsonNode Gun(JsonObject state) => state["me"]!["gun"]!;
}
