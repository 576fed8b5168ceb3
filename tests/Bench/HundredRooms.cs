using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Server.Tests.Rooms;

namespace Bench;

/// <summary>Measures a server with a hundred matches of four modes. One or two players are in each, and the others are bots.</summary>
static class HundredRooms
{
    const int kRooms = 100, kMaxDelayMilliseconds = 100, kTickMilliseconds = 100;
    const double kMaxCores = 0.5, kWarmUpSeconds = 40, kMeasuredSeconds = 20;

    static readonly Action<ScriptedPlayer>[] sModes =
    [
        player => player.HostGame("QVTDM"), // a team match
        player => player.HostGame("EVT-LAMPS"), // a battle royale
        player => player.HostGame(GameMode.MURDER_MYSTERY),
        player => player.HostGame(GameMode.SQUID_ROYALE),
    ];

    /// <summary>
    /// Runs the server, in a process of its own so that its processor time can be measured. Prints the server's port and the thumbprint of its certificate,
    /// and then answers each line of input with the longest delay of a step since the previous line, in milliseconds, and the number of matches.
    /// </summary>
    internal static async Task Serve()
    {
        await using var rooms = new TestRooms(speed: 1);
        Console.WriteLine($"{rooms.Server.Port} {rooms.Thumbprint}");
        while (Console.ReadLine() is not null)
        {
            int late = (int)rooms.Server.TakeWorstDelay().TotalMilliseconds;
            var counts = await rooms.Server.CountAsync();
            Console.WriteLine($"{late} {counts.Matches}");
        }
    }

    internal static bool Run()
    {
        using var server = Start();
        using var idle = Start();
        string[] address = server.StandardOutput.ReadLine()!.Split(' ');
        int port = int.Parse(address[0], CultureInfo.InvariantCulture);
        string thumbprint = address[1];
        idle.StandardOutput.ReadLine(); // nobody connects to this server, so its address isn't needed
        var players = new List<ScriptedPlayer>();
        for (int i = 0; i < kRooms; i++)
        {
            ScriptedPlayer player = Enter("p" + i);
            sModes[i % sModes.Length](player);
            player.Until(() => player.State is not null || player.Classic is not null, "in a room of his own").Wait();
            if (player.Classic is { GameSettings.MinPlayers: > 1 } room)
            {
                ScriptedPlayer friend = Enter("f" + i);
                friend.Join(room.Code);
                player.Until(() => room.Players.Count > 1, "with a friend").Wait();
            }
            player.Send(RoomSendCommands.START_MATCH, new KeyValues());
        }
        Play(players, kWarmUpSeconds);
        // After an answer, a server measures its longest delay anew.
        Ask(idle);
        Ask(server);
        TimeSpan before = server.TotalProcessorTime;
        var watch = Stopwatch.StartNew();
        Play(players, kMeasuredSeconds);
        double cores = (server.TotalProcessorTime - before) / watch.Elapsed;
        var (late, matches) = Ask(server);
        int noise = Ask(idle).Late;
        server.Refresh();
        double megabytes = server.WorkingSet64 / 1e6;
        server.Kill();
        idle.Kill();
        return Report.Tell("a hundred rooms",
            $"{matches} matches of four modes: {cores:f2} cores, {megabytes:f0} MB, steps up to {late} ms late (an idle server's {noise})",
            isGood: cores <= kMaxCores && late <= kMaxDelayMilliseconds + noise, budget: $"{kMaxCores}, {kMaxDelayMilliseconds} ms");

        ScriptedPlayer Enter(string name)
        {
            var player = new ScriptedPlayer(name, port, thumbprint);
            player.Until(() => player.IsSignedIn, "signed in").Wait();
            players.Add(player);
            return player;
        }
    }

    /// <summary>Moves all players ten times a second. In shooter modes, the bots that their clients control move too, and all shoot once a second.</summary>
    static void Play(List<ScriptedPlayer> players, double seconds)
    {
        var watch = Stopwatch.StartNew();
        for (int tick = 0; watch.Elapsed.TotalSeconds < seconds; tick++)
        {
            foreach (ScriptedPlayer player in players) Play(player, tick);
            int rest = kTickMilliseconds * (tick + 1) - (int)watch.ElapsedMilliseconds;
            if (rest > 0) Thread.Sleep(rest);
        }
    }

    static void Play(ScriptedPlayer player, int tick)
    {
        player.Listen();
        float step = tick % 2 == 0 ? 0.4f : -0.4f;
        if (player.Classic is { } room)
        {
            // Reports that the scene of the match is open, for which the room waits. Once a second is enough.
            if (room.GameStatus == GameStatus.MATCH_INIT && tick % 10 == 0) player.Send(RoomSendCommands.GAME_INIT, new KeyValues());
            if (room.FindPlayer(TestAccounts.IdOf(player.Name))?.Position is { } at)
            {
                float x = at.GetPosX() + step;
                const int idle = (int)PlayerState.Idle;
                var next = new Protocol.Rooms.Classic.Position(x, at.GetPosY(), ventId: "", hiddenAtId: "", at.GetDirection(), animationState: idle);
                player.Send(RoomSendCommands.UPDATE_POSITION, next.ToSFS());
            }
        }
        if (player.State is null) return;
        // null stands for the player's own character.
        foreach (string? bot in player.MyBots.Append(null))
        {
            Vector2 position = player.PositionOf(bot ?? player.Id);
            player.Walk(position + new Vector2(step, 0), bot);
            // The length of a bot's ID decides in which tick it shoots, so that not all shoot at once.
            int shift = bot?.Length ?? 0;
            bool shoots = (tick + shift) % 10 == 0;
            if (shoots && player.Enemies.FirstOrDefault() is { } enemy) player.Shoot(enemy, bot);
        }
    }

    static Process Start() => Process.Start(new ProcessStartInfo("dotnet", [typeof(HundredRooms).Assembly.Location, "server"])
    {
        RedirectStandardInput = true,
        RedirectStandardOutput = true,
    })!;

    static (int Late, int Matches) Ask(Process server)
    {
        server.StandardInput.WriteLine();
        int[] answer = [.. server.StandardOutput.ReadLine()!.Split(' ').Select(number => int.Parse(number, CultureInfo.InvariantCulture))];
        return (answer[0], answer[1]);
    }
}
