using System.Text.Json.Nodes;
using Xunit;

namespace Play;

/// <summary>A friend's server may play by other numbers than its guest's own game knows.</summary>
public sealed class ServerRulesTests
{
    /// <summary>Half as fast as usual, he still stands too far from the bell for usual arms, and rings it long before it would have rested.</summary>
    [Fact]
    public async Task A_guest_walks_reaches_and_waits_by_the_numbers_of_the_server()
    {
        await using var server = await TestServer.StartAsync(tune: ("mystery", rules => rules
            .Replace("\"speed\": 6.0", "\"speed\": 3.0", StringComparison.Ordinal)
            .Replace("\"emergency\": 3.2", "\"emergency\": 8", StringComparison.Ordinal)
            .Replace("\"EmergencyCoolDown\": 35", "\"EmergencyCoolDown\": 1", StringComparison.Ordinal)));
        await using var game = await PlayedGame.StartAsync(options: $"--server localhost:{server.Port}:{server.RoomPort}");
        await game.Wait("Home_Screen", 60);
        await game.Do("match MURDER_MYSTERY");
        var start = await game.WaitForState(state => (string?)state["room"]?["status"] == "IN_PROGRESS" && state["screens"]!.AsArray().Count == 0);

        // sent in one go, or he walks on until a busy machine has brought the word to stop
        await game.StatesInFramesOf("stick move 1 0", "run 2", "stick move 0 0");
        await game.Do("run 0.5");
        var there = await game.WaitForState(state => ((string?)state["match"]?["offers"])?.Contains("EMERGENCY_MEETING") == true);

        // at the usual speed he would have come twelve steps far
        Assert.InRange(PlaceOf(there) - PlaceOf(start), 2, 10);
        await game.Tap("Use");
        await game.Wait("EmergencyPopup");
        await game.Do("run 0.5");
        await game.Tap("Ring");
        await game.WaitForState(state => (string?)state["room"]?["status"] == "MEETING_DISCUSSION");
    }

    static float PlaceOf(JsonObject state) => (float)state["match"]!["people"]!.AsArray().Single(who => (bool)who!["me"]!)!["at"]![0]!;
}
