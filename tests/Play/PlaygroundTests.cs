/*
 * Drives a running game by text commands and checks where it ends up. Each test starts a game of
 * its own, waits for the home screen, enters a match and then lets time pass with "run" or waits
 * for a screen or state. Where a test depends on a certain round, it sends "server game" before
 * "match", so that the choice is in place when the match begins. Front, IsPlaying and HasArrived
 * interpret the state and store nothing, so a state must be fetched again once the game has moved
 * on.
 */
using System.Text.Json.Nodes;
using Protocol.Rooms;
using Xunit;

namespace Play;

/// <summary>Tests rounds of the Playground, and how matches of different modes can be left and played again.</summary>
public sealed class PlaygroundTests
{
    /// <summary>Seconds that a player needs to react to the doll's song.</summary>
    const double kReaction = 0.25;

    [Fact]
    public async Task A_player_with_normal_reactions_gets_past_the_doll()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 60);
        await game.Do($"server game {(int)SquidGameType.RED_LIGHT_GREEN_LIGHT}");
        await game.Do("match SQUID_ROYALE");
        var state = await game.WaitForState(IsPlaying);
        // Looks are appended in order of game time, which lets FindLast below pick the newest one
        // that is old enough.
        List<(double At, bool Sings)> seen = [];
        while (IsPlaying(state) && !HasArrived(state))
        {
            double now = (double)state["time"]!;
            seen.Add((now, (string?)state["round"]!["doll"] == "SINGING"));
            // The player acts on what was seen at least 0.25 seconds ago. With looks at 10.00,
            // 10.07, 10.14, 10.21 and 10.28, the limit at 10.28 is 10.03, so the look at 10.00
            // decides. While no look is old enough, FindLast returns the default tuple, whose
            // Sings is false, and no key is pressed.
            bool hasHeardSong = seen.FindLast(look => look.At <= now - kReaction).Sings;
            if (hasHeardSong) await game.Do("key Space");
            await game.Do("run 0.07");
            state = await game.State();
        }
        // The loop also ends when the player is eliminated or the room is no longer in progress,
        // so arrival must be checked here.
        Assert.True(HasArrived(state), $"{state["round"]}");

        // Escape opens the settings, as its key cap says, and doesn't end the program.
        await game.Do("key Escape");
        await game.Do("run 0.5");
        Assert.Equal("SettingScreen", await Front(game));
    }

    [Fact]
    public async Task An_eliminated_player_can_rejoin_after_a_disconnection()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 60);
        await game.Do($"server game {(int)SquidGameType.RED_LIGHT_GREEN_LIGHT}");
        await game.Do("match SQUID_ROYALE");
        var state = await game.WaitForState(IsPlaying);
        // Presses Space whatever the doll does, until the player is out.
        while (!(bool)state["round"]!["dead"]!)
        {
            await game.Do("key Space");
            await game.Do("run 0.15");
            state = await game.State();
        }
        await game.Do("run 3");
        await game.Do("net off");
        await game.Wait("RejoinPopUp", 60);
    }

    [Fact]
    public async Task Before_the_biscuit_is_carved_a_click_chooses_its_tin()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 60);
        await game.Do($"server game {(int)SquidGameType.HONEYCOMB}");
        await game.Do("match SQUID_ROYALE");
        // Tins are chosen before the round is in progress, so IsPlaying would wait for too late a
        // moment.
        await game.WaitForState(state => (string?)state["room"]?["status"] == "READY_TO_GO" && state["screens"]!.AsArray().Count == 0);
        await game.Do("tap Tin3");
        await game.Do("run 1");
        // Once a tin is chosen, no tin can be tapped.
        await Assert.ThrowsAnyAsync<Exception>(() => game.Do("tap Tin3"));
    }

    [Theory]
    [InlineData("SQUID_ROYALE", "PlayerInfo_corrected")]
    [InlineData("SQUID_ISLAND", "SquadVotingScreen")]
    [InlineData("MURDER_MYSTERY", "MeetingUI")]
    [InlineData("QVME", "GameEndScreen")]
    public async Task Leaving_during_the_group_photo_a_vote_or_the_end_closes_its_screen(string mode, string screen)
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 60);
        await game.Do($"match {mode}");
        // Every mode is left at the moment its own screen appears, and the steps after this are
        // the same for all of them.
        await game.Wait(screen, 500);
        await game.Do("run 1");
        await game.Do("key Escape");
        await game.Do("run 0.5");
        await game.Tap("Stage/Leave");
        await game.Do("run 1");
        await game.Tap("Negative"); // confirms that the player leaves
        // The player has left before the results, so the home screen reports the pay.
        if (screen == "GameEndScreen") await new Collector(game).Reads("Your last match: +");
        await game.Wait("Home_Screen");
        // Searches the whole list of screens as text, so a leftover is found even behind another
        // screen.
        Assert.DoesNotContain(screen, (await game.State())["screens"]!.ToJsonString());
    }

    [LongFact]
    public async Task After_a_match_of_an_event_REPLAY_leads_to_the_page_of_the_event()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 60);
        await game.Do("match QVYARD");
        await game.WaitForState(IsPlaying);
        await game.Do("bot on");
        await game.Wait("GameEndStatsScreen", 600);
        var player = new Collector(game);
        await player.Press("Replay/Replay");
        await game.Wait("EventSeasonDetailScreen", 60);
    }

    [LongFact]
    public async Task REPLAY_is_still_offered_after_a_new_level_has_covered_the_results()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 60);
        await game.Do($"server game {(int)SquidGameType.MARBLES}");
        await game.Do("match SQUID_ROYALE");
        bool hasNewLevel = false;
        // One match may not bring a new level. Each pass then starts the next match from the
        // results, and the wait at the top of the loop picks it up.
        while (!hasNewLevel)
        {
            await game.WaitForState(IsPlaying);
            await game.Do("bot on");
            await game.Wait("GameEndStatsScreen", 400);
            // After this wait the room has closed.
            await game.Do("run 45");
            string? front = await Front(game);
            // Escape is pressed only while something covers the results, since it could close the
            // results too.
            while (front != "GameEndStatsScreen")
            {
                if (front == "LevelUpScreen") hasNewLevel = true;
                await game.Do("key Escape");
                await game.Do("run 3");
                front = await Front(game);
            }
            await game.Tap("GameEndStatsScreen/Quit"); // says REPLAY
        }
        // Proves that the last tap, made after the new level was seen, has started another match.
        await game.WaitForState(IsPlaying);
    }

    /// <summary>
    /// The newest screen comes first in the list. With no screen open, the index is out of range
    /// and this throws.
    /// </summary>
    static async Task<string?> Front(PlayedGame game) => (string?)(await game.State())["screens"]![0];

    /// <summary>
    /// A missing room or round counts as not playing, because null equals neither "IN_PROGRESS" nor
    /// false.
    /// </summary>
    static bool IsPlaying(JsonObject state) => (string?)state["room"]?["status"] == "IN_PROGRESS" && (bool?)state["round"]?["dead"] == false;

    /// <summary>Whether the local player has got past the doll. Their figure then takes the same pose as the winner of a maze.</summary>
    static bool HasArrived(JsonObject state) =>
        state["round"]!["people"]!.AsArray().Any(person => (bool)person!["me"]! && (string?)person["does"] == "MazeWin");
}
