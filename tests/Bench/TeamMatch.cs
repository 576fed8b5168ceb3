using Client;
using Engine;
using Quorrels;
using Server;

namespace Bench;

/// <summary>A whole match of two teams on the real server, with my character playing as a bot does.</summary>
static class TeamMatch
{
    internal static bool Run(Measure measure, string content, string data)
    {
        var server = Task.Run(() => ServerProgram.Start(new LocalServerOptions { DataFolder = Path.Combine(data, "server"), ContentFolder = content, Seed = 1 })).GetAwaiter().GetResult();
        ServerAddress.Current = new ServerAddress("localhost", server.BackendPort, server.RoomPort, server.Certificate);
        Scenes.Load("Scene_Boot");
        var commands = new Dictionary<string, Func<DriveLine, IEnumerable<object?>>>();
        new MatchCommands().AddTo(commands);
        Play("match QVTDM");
        for (int i = 0; i < 900; i++) Advance(); // the loading picture and the count-down
        Play("bot on");
        bool isGood = measure.Run("a team match", 1.6f);
        Console.WriteLine($"{"memory in that match",-28} {Environment.WorkingSet >> 20} MB with the server and the graphics driver, {GC.GetTotalMemory(false) >> 20} MB of it objects");
        App.Draws = false;
        isGood &= measure.Run("the same without drawing", .4f);
        App.Draws = true;
        Task.Run(async () => await server.DisposeAsync()).GetAwaiter().GetResult();
        return isGood;

        void Play(string line)
        {
            var words = new DriveLine(line);
            foreach (var _ in commands[words.Command](words)) Advance();
        }
    }

    /// <summary>The server plays in real time, so this must too.</summary>
    static void Advance()
    {
        App.Advance(1 / 60f);
        Thread.Sleep(10);
    }
}
