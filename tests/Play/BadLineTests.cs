/*
 * Runs the game against a test server with a BadLine proxy on one of the server's two ports. The
 * first test slows the room port and fails on the first thing the server disbelieves; the second
 * slows the other port, silences it with the inventory open and expects a message on the screen.
 */
using Xunit;

namespace Play;

/// <summary>Playing with a slow connection, or one that has fallen silent.</summary>
public sealed class BadLineTests
{
    [LongFact]
    public async Task The_server_rejects_nothing_from_a_player_with_a_bad_connection_in_six_modes()
    {
        await using var server = await TestServer.StartAsync();
        await using var line = new BadLine(server.RoomPort);
        var doubts = server.CollectDisbelieved();
        // Server, line and list of doubts serve the six modes, while the game starts anew for
        // each. The list isn't cleared, but the loop only goes on while it is empty, so a failure
        // names the mode just played.
        foreach (string mode in new[] { "QVTDM", "BATTLE_ROYALE", "MURDER_MYSTERY", "HIDE_N_SEEK", "COPS_N_ROBBERS", "SQUID_ISLAND" })
        {
            await using var game = await PlayedGame.StartAsync(options: $"--server localhost:{server.Port}:{line.Port}");
            await game.Wait("Home_Screen", 60);
            await game.Do("net delay 300");
            await game.Do("match " + mode);
            await game.Do("run 30");
            await game.Do("bot on");
            await game.Do("run 90");
            Assert.True(doubts.Count == 0, $"{mode}: {string.Join(", ", doubts.Take(10))}");
        }
    }

    [LongFact]
    public async Task A_player_who_presses_a_button_without_a_working_connection_reads_why_nothing_happens()
    {
        await using var server = await TestServer.StartAsync();
        await using var line = new BadLine(server.Port);
        await using var game = await PlayedGame.StartAsync(options: $"--server localhost:{line.Port}:{server.RoomPort}");
        var player = new Collector(game);
        await game.Wait("Home_Screen", 60);
        await player.GoHome();
        foreach (string step in (string[])["Home_Screen/Inventory", "ColorsTab"])
        {
            await player.Press(step);
            await game.Do("run 1");
        }
        // Silence begins only now because the way to the paints may need answers. BadLine holds
        // packets back without closing the connection, so the game gets no error and has to notice
        // by itself.
        line.IsSilent = true;
        await game.Tap("InventoryPaints/Things/8");
        await player.Reads("server doesn't answer", "Strip/Line");
        line.IsSilent = false;
        await game.WaitForState(state => (bool)state["online"]!);
    }
}
