using Xunit;

namespace Play;

/// <summary>Who lives far away plays like everybody else.</summary>
public sealed class BadLineTests
{
    [LongFact]
    public async Task Six_modes_play_on_a_bad_line_and_nothing_is_refused()
    {
        await using var server = await TestServer.StartAsync();
        await using var line = new BadLine(server.RoomPort);
        var doubts = server.ListenForDoubts();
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
}
