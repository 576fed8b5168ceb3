using System.Diagnostics;
using System.Globalization;
using System.Text.Json;

namespace Bench;

/// <summary>Start, memory and the collector's pauses, measured on the program that players run, with nothing of the bench in its process.</summary>
static class RealProgram
{
    const double kMostSeconds = 6.5;
    const int kMostMegabytes = 400, kLooks = 6, kSecondsBetweenLooks = 10;

    /// <summary>Seconds of a royale in which it is not yet over.</summary>
    const int kRoyale = 120;

    // Where there is no graphics card, its stand-in brings a whole compiler into the process.
    static readonly string[] sSoftwareDriver = ["libLLVM", "swrast", "libgallium"];

    internal static bool Run(string data)
    {
        var watch = Stopwatch.StartNew();
        using var game = Start(data);
        Ask("wait Home_Screen 60");
        double start = watch.Elapsed.TotalSeconds;
        bool isGood = Report.Tell("from the start to home", $"{start:f1} s", start <= kMostSeconds, $"{kMostSeconds:f1}");
        isGood &= TellMemory("memory at home", Megabytes());
        Ask("match QVTDM");
        Ask("bot on");
        isGood &= TellMemory("most memory in a team match", Enumerable.Range(0, kLooks).Max(_ =>
        {
            Ask($"run {kSecondsBetweenLooks}");
            return Megabytes();
        }));
        Ask("quit");
        game.WaitForExit();
        return isGood;

        JsonElement Ask(string command) => RealProgram.Ask(game, command);

        int Megabytes() => Ask("state").GetProperty("memory").GetInt32();

        bool TellMemory(string name, int all)
        {
            int driver = SoftwareDriverOf(game);
            return Report.Tell(name, $"{all - driver} MB with the server and all pictures, and {driver} MB of a software driver's code",
                all - driver <= kMostMegabytes, $"{kMostMegabytes}");
        }
    }

    /// <summary>Two minutes of the first royale since the start, as fast as the machine can: nothing of it has been made before.</summary>
    internal static bool RunRoyale(string data)
    {
        using var game = Start(data, "--headless");
        foreach (var command in (ReadOnlySpan<string>)["wait Home_Screen 60", "match BATTLE_ROYALE", "bot on"]) Ask(game, command);
        double longest = 0, paused = Paused();
        for (int i = 0; i < kRoyale; i++)
        {
            Ask(game, "run 1");
            double now = Paused();
            (longest, paused) = (Math.Max(longest, now - paused), now);
        }
        Ask(game, "quit");
        game.WaitForExit();
        return Report.Tell("two minutes of a royale", $"at most {longest:f1} ms of collections in a second",
            longest <= Measure.kLongestPause, $"{Measure.kLongestPause} ms");

        double Paused() => Ask(game, "state").GetProperty("paused").GetDouble();
    }

    static Process Start(string data, params string[] options)
    {
        string[] line = [Path.Combine(AppContext.BaseDirectory, "Quorrels.dll"), "--drive", "--data", data, "--seed", "1", .. options];
        return Process.Start(new ProcessStartInfo("dotnet", line) { RedirectStandardInput = true, RedirectStandardOutput = true })!;
    }

    static JsonElement Ask(Process game, string command)
    {
        game.StandardInput.WriteLine(command);
        var answer = JsonElement.Parse(game.StandardOutput.ReadLine() ?? throw new InvalidOperationException($"the game ended at: {command}"));
        return answer.GetProperty("ok").GetBoolean() ? answer : throw new InvalidOperationException($"{command}: {answer}");
    }

    /// <summary>Megabytes of its libraries that lie in memory; only Linux tells.</summary>
    static int SoftwareDriverOf(Process game)
    {
        if (!OperatingSystem.IsLinux()) return 0;
        var (kilobytes, isDriver) = (0, false);
        foreach (var line in File.ReadLines($"/proc/{game.Id}/smaps"))
        {
            var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (!words[0].EndsWith(':')) isDriver = sSoftwareDriver.Any(line.Contains);
            else if (isDriver && words[0] == "Rss:") kilobytes += int.Parse(words[1], CultureInfo.InvariantCulture);
        }
        return kilobytes >> 10;
    }
}
