using System.Text.Json.Nodes;
using Xunit;

namespace Play;

/// <summary>Tests that a client follows the rules of the server that it joins, even if its own rules have other numbers.</summary>
public sealed class ServerRulesTests
{
    /// <summary>
    /// The player walks half as fast as usual, rings the bell from farther away than usually possible, and long before its usual pause is over.
    /// </summary>
    [Fact]
    public async Task A_client_uses_the_speed_reach_and_waiting_times_of_the_servers_rules()
    {
        await using var server = await TestServer.StartAsync(tune: ("mystery", rules => rules
            .Replace("\"speed\": 6.0", "\"speed\": 3.0", StringComparison.Ordinal)
            .Replace("\"emergency\": 3.2", "\"emergency\": 8", StringComparison.Ordinal)
            .Replace("\"EmergencyCoolDown\": 35", "\"EmergencyCoolDown\": 1", StringComparison.Ordinal)));
        await using var game = await PlayedGame.StartAsync(options: $"--server localhost:{server.Port}:{server.RoomPort}");
        await game.Wait("Home_Screen", 60);
        await game.Do("match MURDER_MYSTERY");
        var start = await game.WaitForState(state => (string?)state["room"]?["status"] == "IN_PROGRESS" && state["screens"]!.AsArray().Count == 0);

        // Sent together, because the player would otherwise walk on until a busy machine has delivered the command to stop.
        await game.DoTogether("stick move 1 0", "run 2", "stick move 0 0");
        await game.Do("run 0.5");
        var there = await game.WaitForState(state => ((string?)state["match"]?["offers"])?.Contains("EMERGENCY_MEETING") == true);

        // At the usual speed the player would have walked twelve units.
        Assert.InRange(MyX(there) - MyX(start), 2, 10);
        await game.Tap("Use");
        await game.Wait("EmergencyPopup");
        await game.Do("run 0.5");
        await game.Tap("Ring");
        await game.WaitForState(state => (string?)state["room"]?["status"] == "MEETING_DISCUSSION");
    }

    static float MyX(JsonObject state) => (float)state["match"]!["people"]!.AsArray().Single(who => (bool)who!["me"]!)!["at"]![0]!;
}
