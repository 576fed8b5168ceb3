using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using Protocol.Rooms;
using Xunit.Abstractions;

namespace Server.Tests.Rooms;

[Collection(nameof(MeasuredAlone))]
public class RoomLoadTests(ITestOutputHelper output)
{
    const int kRooms = 10;
    const int kPlayersPerRoom = 16;
    const int kTickMilliseconds = 100;

    /// <summary>The server runs in a process of its own, so that only its own processor time counts.</summary>
    [LongFact]
    public async Task Ten_rooms_of_sixteen_players_take_less_than_half_a_core()
    {
        // Started with the argument "rooms", the program of these tests only runs a room server.
        string serverProgram = Path.ChangeExtension(typeof(RoomLoadTests).Assembly.Location, null);
        using Process server = Process.Start(new ProcessStartInfo(serverProgram, "rooms")
        {
            // Nothing is written to the server. It ends when this stream closes, even if the tests are aborted.
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        })!;
        try
        {
            string[] address = (await server.StandardOutput.ReadLineAsync())!.Split(' ');
            int port = int.Parse(address[0], CultureInfo.InvariantCulture);
            string thumbprint = address[1];
            List<ScriptedPlayer> players = [];
            for (int room = 0; room < kRooms; room++) players.AddRange(await FillAsync(port, thumbprint, room));
            await Task.WhenAll(players.Select(p => p.Until(() => p.RoomStatus == Statuses.IN_PROGRESS, "in the match", seconds: 60)));
            foreach (ScriptedPlayer player in players) player.ReportLoaded();
            await Task.WhenAll(players.Select(p => p.Until(() => p.MatchStatus == Statuses.PW_IN_MINIGAME, "fighting", seconds: 60)));

            TimeSpan before = server.TotalProcessorTime;
            var watch = Stopwatch.StartNew();
            for (int tick = 0; watch.Elapsed.TotalSeconds < 15; tick++)
            {
                foreach (ScriptedPlayer player in players) Play(player, tick);
                int untilNextTick = kTickMilliseconds * (tick + 1) - (int)watch.ElapsedMilliseconds;
                if (untilNextTick > 0) await Task.Delay(untilNextTick);
            }
            server.Refresh();
            double cores = (server.TotalProcessorTime - before) / watch.Elapsed;
            output.WriteLine($"{cores:0.00} cores, {server.WorkingSet64 / 1_000_000} MB");
            Assert.True(cores < 0.5, $"{cores:0.00} cores");
        }
        finally
        {
            server.Kill();
        }
    }

    /// <summary>Signs in as many players as one room takes, and brings them into it.</summary>
    static async Task<List<ScriptedPlayer>> FillAsync(int port, string thumbprint, int room)
    {
        List<ScriptedPlayer> players = [.. Enumerable.Range(0, kPlayersPerRoom).Select(i => new ScriptedPlayer($"r{room}p{i}", port, thumbprint))];
        await Task.WhenAll(players.Select(p => p.Until(() => p.IsSignedIn, "signed in", seconds: 60)));
        // This event is a battle royale for four squads of four.
        foreach (ScriptedPlayer player in players) player.QuickPlay("EVT-LAMPS");
        await Task.WhenAll(players.Select(p => p.Until(() => p.State is not null, "in the room", seconds: 60)));
        return players;
    }

    /// <summary>Lets a player act for one tick. All move, and in each tick about a quarter of them shoot and hit.</summary>
    static void Play(ScriptedPlayer player, int tick)
    {
        player.Listen();
        if (player.State is null) return;
        player.Walk(player.PositionOf(player.Id) + new Vector2(tick % 2 == 0 ? 0.4f : -0.4f, 0));
        bool shoots = (tick + player.Name.GetHashCode()) % 4 == 0;
        if (shoots && player.Enemies.FirstOrDefault() is { } enemy) player.Shoot(enemy);
    }
}
