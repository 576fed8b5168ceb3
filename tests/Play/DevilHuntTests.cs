using System.Text.Json.Nodes;
using Xunit;

namespace Play;

/// <summary>Tests reconnecting, meetings, chat and the next match, mostly in Devil Hunt.</summary>
public sealed class DevilHuntTests
{
    [Fact]
    public async Task A_player_who_reconnects_has_the_same_role_and_fellow_players()
    {
        // At normal speed, so that the match is still running when the friend comes back.
        await using var server = await TestServer.StartAsync(tune: TestServer.KeepsSeats);
        string serverOption = $"--server localhost:{server.Port}:{server.RoomPort}";
        await using var host = await PlayedGame.StartAsync(options: serverOption);
        await host.Wait("Home_Screen", 60);
        await host.Do("run 1.5");
        await host.Do("host MURDER_MYSTERY");
        await host.Wait("Scene_ClassicLobby");
        var room = await host.State();
        await using var friend = await PlayedGame.StartAsync(options: serverOption);
        await friend.Wait("Home_Screen", 60);
        await friend.Do("run 1.5");
        await LobbyTests.JoinByCode(friend, room, "Scene_ClassicLobby");
        // The state lists only the other players, so the one is the friend.
        await host.WaitForState(state => state["players"]!.AsArray().Count == 1);
        await host.RefuseMicrophone();
        await host.Tap("Start");
        await host.Wait("QZ_GameScene", 60);
        await friend.Wait("QZ_GameScene", 60);
        var before = await friend.WaitForState(IsOnMap);

        // In a match, Escape opens the settings and doesn't end the game. No meeting closes the settings this early.
        await friend.Do("key Escape");
        await friend.Wait("SettingScreen");

        // A player who restores the minimised game sees the match, without the question that was open before.
        await friend.Do("open TaskConfermationPopUp");
        await friend.Do("minimise");
        await friend.Do("restore");
        await friend.WaitForState(state => !state["screens"]!.ToJsonString().Contains("TaskConfermationPopUp"));

        await friend.KillAndStartAgain();
        await friend.Wait("DefaultAlertDialog", 60);
        await friend.Do("run 1");
        await friend.Tap("Positive"); // reconnects
        var after = await friend.WaitForState(state => state["match"] != null);
        Assert.Equal((string?)before["match"]!["role"], (string?)after["match"]!["role"]);
        Assert.Equal(before["match"]!["people"]!.AsArray().Count, after["match"]!["people"]!.AsArray().Count);
    }

    [Fact]
    public async Task In_a_meeting_players_can_read_write_and_vote_without_closing_the_chat()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 60);
        await game.Do("match MURDER_MYSTERY");
        await game.Wait("MeetingUI", 1500);
        await game.WaitForState(state => (string?)state["room"]?["status"] == "MEETING_VOTING");
        await game.Do("key Enter");
        await game.Do("run 0.5");
        await game.Tap("Handle"); // opens the ready-made phrases
        await game.Tap("CueTopicTile/Card");
        await game.Do("run 0.5");
        await game.Tap("PhrasesBack");
        await game.Tap("SkipVote");
        await game.Tap("Contents/No"); // doesn't skip after all
        var seats = (await game.Do("tree Seats"))["nodes"]!.AsArray().Select(node => (string)node!["path"]!);
        string[] voteButtons = [.. seats.Where(path => path.EndsWith("/Vote", StringComparison.Ordinal))];
        // The first vote button is on the player's own plate.
        string suspect = voteButtons[1][..^"/Vote".Length];
        await game.Tap($"{suspect}/Vote");
        await game.Tap("Contents/Yes");
        await game.Do("run 0.5");
        await game.Do("key Enter");
        await game.Do("type Beep");
        await game.Do("key Enter");
        await game.Do("run 1");
        Assert.Contains("Beep", (await game.Do("texts")).ToJsonString());
        Assert.Equal("Chat_Screen", (string?)(await game.State())["screens"]![0]);

        await game.WaitForState(state => (string?)state["room"]?["status"] == "MEETING_VOTING_RESULTS");
        await game.Do("run 3");
        Assert.Contains($"{suspect}/Votes/PlayerIcon", (await game.Do("tree Seats")).ToJsonString());

        // The next screen follows the meeting directly, without a black window between them.
        var sentence = await game.WaitForState(state => state["screens"]!.ToJsonString().Contains("EjectScreen"));
        Assert.Equal("""["EjectScreen"]""", sentence["screens"]!.ToJsonString());
    }

    [Fact]
    public async Task Chat_messages_survive_a_disconnection_at_home_and_in_a_match()
    {
        await using var game = await PlayedGame.StartAsync(speed: 4);
        await game.Wait("Home_Screen", 60);
        await game.Do("run 2");
        await game.Tap("Chat");
        await game.Do("run 2");
        await game.Do("net off");
        await game.Tap("Entry");
        await game.Do("type Beep");
        await game.Do("key Enter");
        Assert.True(await Reads("Text of the field", "Beep"));
        await game.Do("net on");
        var player = new Collector(game);
        await player.Until(async () =>
        {
            // The message stays in the field until the chat is connected again.
            await game.Do("key Enter");
            await game.Do("run 2");
            return await Reads("Bubble/Words", "Beep");
        });
        await game.Tap("ChatScreenView/Panel/Back");
        await game.Do("run 2");

        await game.Do("match HIDE_N_SEEK");
        await game.WaitForState(IsOnMap);
        await game.Do("key Enter");
        await game.Do("run 2");
        await game.Do("type Boo");
        await game.Do("key Enter");
        await player.Until(() => Reads("MyWords", "Boo"));
        await game.Do("net off");
        await game.Wait("RejoinPopUp", 60);
        await game.Do("net on");
        await game.WaitForState(IsOnMap);
        await game.Do("key Enter");
        await game.Do("run 2");
        Assert.True(await Reads("MyWords", "Boo"));

        async Task<bool> Reads(string place, string words) => (await game.Do("texts"))["texts"]!.AsArray()
            .Any(text => ((string)text!["path"]!).EndsWith(place, StringComparison.Ordinal) && (string)text["text"]! == words);
    }

    [LongFact]
    public async Task A_new_level_does_not_keep_REPLAY_from_leading_into_the_next_match()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 60);
        await game.Do("match MURDER_MYSTERY");
        var player = new Collector(game);
        for (int match = 0; match < 2; match++)
        {
            await game.Do("bot on");
            await game.Wait("GameEndStatsScreen", 1500);
            // After this wait the reward has been counted out, and the room won't stay open much longer.
            await game.Do("run 30");
            await player.Press("Replay/Replay");
            await game.Wait("QZ_GameScene", 120);
            await game.WaitForState(IsOnMap);
        }
        // The player must have reached a new level, which takes 80 points.
        Assert.True((int)(await game.State())["progress"]!["xp"]! >= 80);
    }

    static bool IsOnMap(JsonObject state) =>
        (string?)state["room"]?["status"] == "IN_PROGRESS" && state["match"] != null && state["screens"]!.AsArray().Count == 0;
}
