using System.Text.Json.Nodes;
using Xunit;

namespace Play;

/// <summary>Two friends in one lobby, each with a game of his own.</summary>
public sealed class LobbyTests
{
    [Fact]
    public async Task Friends_meet_by_a_code_watch_play_talk_and_part()
    {
        await using var host = await PlayedGame.StartAsync(speed: 4);
        await host.Wait("Home_Screen", 60);
        await host.Do("run 1.5");
        await OpenParty(host);
        await host.Tap("Create");
        await host.Wait("Scene_Lobby");
        await host.Do("run 1");
        var room = await host.State();
        await host.Tap("Lock");

        await using var friend = await PlayedGame.StartAsync(speed: 4, options: $"--server {room["server"]}");
        await friend.Wait("Home_Screen", 60);
        await friend.Do("run 1.5");
        await OpenParty(friend);
        await friend.Tap("Code");
        await friend.Do($"type {room["room"]!["code"]}");
        await friend.Tap("Join");
        await friend.Wait("Scene_Lobby");
        await friend.Do("run 1");
        Assert.True(IsWatching(await friend.State()), "who comes to a locked room watches");

        await host.Tap("Lock");
        await host.Do("run 1");
        await friend.Do("run 1");
        await friend.Tap("Join");
        await friend.Do("run 1.5");
        Assert.False(IsWatching(await friend.State()), "a watcher takes a free place");

        await friend.Tap("Chat");
        await friend.Do("run 0.5");
        await friend.Do("type Nice hat!");
        await friend.Do("key Enter");
        await host.Do("run 1");
        await host.Tap("Chat");
        await host.Do("run 1");
        Assert.Contains("Nice hat!", (await host.Do("texts")).ToJsonString());

        await host.Tap("KickTab");
        await host.Tap("KickRow");
        await host.Tap("Vote");
        await friend.Do("run 2");
        await friend.Tap("Positive");
        await friend.Wait("Home_Screen");
        await host.Do("run 1");
        Assert.Empty((await host.State())["players"]!.AsArray());
    }

    static async Task OpenParty(PlayedGame game)
    {
        await game.Tap("Party");
        await game.Wait("PartyPopup");
        await game.Do("run 0.5");
    }

    static bool IsWatching(JsonObject state) => (bool)state["me"]!["watches"]!;
}
