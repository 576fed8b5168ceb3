using System.Diagnostics;
using System.Globalization;
using System.Text.Json;

namespace Bench;

/// <summary>
/// Measures start-up time, memory and pauses for garbage collection of the program that players run, in a process that contains nothing of the benchmark.
/// </summary>
static class RealProgram
{
    const double kMaxStartSeconds = 6.5;
    const int kMaxMegabytes = 400, kSamples = 6, kSecondsBetweenSamples = 10;

    /// <summary>Seconds to measure in a battle royale.</summary>
    const int kRoyaleSeconds = 120;

    // Without a graphics card, a driver that draws in software loads a whole compiler into the process.
    static readonly string[] sSoftwareDriver = ["libLLVM", "swrast", "libgallium"];

    internal static bool Run(string data)
    {
        var watch = Stopwatch.StartNew();
        using var game = Start(data);
        Ask("wait Home_Screen 60");
        double start = watch.Elapsed.TotalSeconds;
        bool isGood = Report.Tell("from the start to home", $"{start:f1} s", start <= kMaxStartSeconds, $"{kMaxStartSeconds:f1}");
        isGood &= TellMemory("memory at home", Megabytes());
        Ask("match QVTDM");
        Ask("bot on");
        int mostMegabytes = 0;
        for (int i = 0; i < kSamples; i++)
        {
            Ask($"run {kSecondsBetweenSamples}");
            mostMegabytes = Math.Max(mostMegabytes, Megabytes());
        }
        isGood &= TellMemory("most memory in a team match", mostMegabytes);
        Ask("quit");
        game.WaitForExit();
        return isGood;

        JsonElement Ask(string command) => RealProgram.Ask(game, command);

        int Megabytes() => Ask("state").GetProperty("memory").GetInt32();

        bool TellMemory(string name, int megabytes)
        {
            int driver = SoftwareDriverOf(game);
            int own = megabytes - driver;
            return Report.Tell(name, $"{own} MB with the server and all pictures, and {driver} MB of a software driver's code",
                own <= kMaxMegabytes, $"{kMaxMegabytes}");
        }
    }

    /// <summary>
    /// Measures the pauses for garbage collection in the first two minutes of a battle royale. The match begins right after the start of the program, when
    /// none of it has been loaded before, and runs as fast as the machine can.
    /// </summary>
    internal static bool RunRoyale(string data)
    {
        using var game = Start(data, "--headless");
        foreach (var command in (ReadOnlySpan<string>)["wait Home_Screen 60", "match BATTLE_ROYALE", "bot on"]) Ask(game, command);
        double longest = 0, pausedBefore = PausedSoFar();
        for (int i = 0; i < kRoyaleSeconds; i++)
        {
            Ask(game, "run 1");
            double paused = PausedSoFar();
            longest = Math.Max(longest, paused - pausedBefore);
            pausedBefore = paused;
        }
        Ask(game, "quit");
        game.WaitForExit();
        return Report.Tell("two minutes of a royale", $"at most {longest:f1} ms of collections in a second",
            longest <= Measure.kLongestPause, $"{Measure.kLongestPause} ms");

        // Milliseconds that all garbage collections have taken since the start.
        double PausedSoFar() => Ask(game, "state").GetProperty("paused").GetDouble();
    }

    static Process Start(string data, params string[] options)
    {
        string[] line = [Path.Combine(AppContext.BaseDirectory, "Quorrels.dll"), "--drive", "--data", data, "--seed", "1", .. options];
        return Process.Start(new ProcessStartInfo("dotnet", line) { RedirectStandardInput = true, RedirectStandardOutput = true })!;
    }

    static JsonElement Ask(Process game, string command)
    {
        game.StandardInput.WriteLine(command);
        string line = game.StandardOutput.ReadLine() ?? throw new InvalidOperationException($"the game ended at: {command}");
        var answer = JsonElement.Parse(line);
        if (!answer.GetProperty("ok").GetBoolean()) throw new InvalidOperationException($"{command}: {answer}");
        return answer;
    }

    /// <summary>Megabytes of memory that the libraries of the software driver take. Known only on Linux, otherwise 0.</summary>
    static int SoftwareDriverOf(Process game)
    {
        if (!OperatingSystem.IsLinux()) return 0;
        int kilobytes = 0;
        bool isDriver = false;
        foreach (var line in File.ReadLines($"/proc/{game.Id}/smaps"))
        {
            var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            // A line that names a library is followed by its figures, such as "Rss: 12 kB".
            if (!words[0].EndsWith(':')) isDriver = sSoftwareDriver.Any(line.Contains);
            else if (isDriver && words[0] == "Rss:") kilobytes += int.Parse(words[1], CultureInfo.InvariantCulture);
        }
        return kilobytes / 1024;
    }
}
