using System.Diagnostics;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;

namespace Play;

/// <summary>
/// The whole game in a process of its own, played by the commands of drive mode. Its date is that of <see cref="Noon"/>, so it doesn't matter when the tests
/// run.
/// </summary>
public sealed class PlayedGame : IAsyncDisposable
{
    /// <summary>Number of looks, a quarter of a second of the game apart, after which a wait fails.</summary>
    internal const int kMostLooks = 600;

    /// <summary>Number of attempts to tap something, after which <see cref="Tap"/> fails.</summary>
    const int kMostTaps = 60;

    /// <summary>A game that uses the processor for less than this share of the time isn't working on anything, even if the machine is busy.</summary>
    const double kWorkingShare = 1 / 30.0;

    /// <summary>Time between two checks whether the game is still busy with its answer.</summary>
    static readonly TimeSpan sAnswerCheck = TimeSpan.FromMinutes(3);

    /// <summary>Time between two checks whether the game is still busy with quitting.</summary>
    static readonly TimeSpan sQuitCheck = TimeSpan.FromSeconds(20);

    /// <summary>Computing time after which the game counts as hanging. Neither an answer nor quitting ever takes that long.</summary>
    static readonly TimeSpan sMostComputing = TimeSpan.FromMinutes(5);

    readonly DirectoryInfo mData;
    readonly bool mOwnsData;
    readonly string mOptions;
    readonly List<string> mLog = [];
    readonly Display? mDisplay;
    Process mProcess;
    string mRefusal = "nothing";
    int mReportedLines;
    bool mHasEnded;

    /// <summary>
    /// True if time passes as usual, because the game has a window, shares a server or has got a slow connection. Otherwise it only passes during commands.
    /// </summary>
    bool mIsTimeReal;

    PlayedGame(float speed, bool window, string options, DirectoryInfo? data, IReadOnlyDictionary<string, string>? environment)
    {
        mOwnsData = data is null;
        mData = data ?? Directory.CreateTempSubdirectory("quorrels-play");
        mDisplay = window ? new Display() : null;
        string headless = window ? "" : "--headless";
        mOptions = FormattableString.Invariant($"{headless} --speed {speed} --seed 1 --data \"{mData.FullName}\" {options}");
        var start = new ProcessStartInfo("dotnet")
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        if (mDisplay is not null) start.Environment["DISPLAY"] = mDisplay.Name;
        foreach (var (name, value) in environment ?? new Dictionary<string, string>()) start.Environment[name] = value;
        mProcess = Start(start);
    }

    Process Start(ProcessStartInfo start)
    {
        string program = Path.Combine(AppContext.BaseDirectory, "Quorrels.dll");
        // Some options contain a date of their own, which replaces this one.
        start.Arguments = FormattableString.Invariant($"\"{program}\" --drive --clock {Noon.Machine.GetUtcNow():s} {mOptions}");
        mIsTimeReal = mDisplay is not null || start.Arguments.Contains("--server", StringComparison.Ordinal);
        var process = Process.Start(start)!;
        process.ErrorDataReceived += (_, line) => { lock (mLog) mLog.Add(line.Data ?? ""); };
        process.BeginErrorReadLine();
        return process;
    }

    /// <summary>True if the last command got no answer because the game had ended normally, as when the player quits.</summary>
    public bool HasQuit
    {
        get
        {
            if (!mHasEnded) return false;
            mProcess.WaitForExit();
            return mProcess.ExitCode == 0;
        }
    }

    /// <summary>Kills the game and starts it again with what it had saved, as after a power cut.</summary>
    public async Task KillAndStartAgain()
    {
        using var killed = mProcess;
        killed.Kill(entireProcessTree: true);
        await killed.WaitForExitAsync();
        mProcess = Start(killed.StartInfo);
    }

    public DirectoryInfo Data => mData;

    /// <summary>What the game has written to its error output.</summary>
    public string Log { get { lock (mLog) return string.Join('\n', mLog); } }

    /// <summary>The lines of the player's event log. To get the latest ones, minimise the game first.</summary>
    public string[] Events => File.ReadAllLines(Path.Combine(mData.FullName, "events.log"));

    /// <param name="window">True to draw to a real window, on a display of its own.</param>
    /// <param name="data">The player's folder, which is kept afterwards; null for a new player.</param>
    public static Task<PlayedGame> StartAsync(float speed = 1, bool window = false, string options = "", DirectoryInfo? data = null,
        IReadOnlyDictionary<string, string>? environment = null) => Task.FromResult(new PlayedGame(speed, window, options, data, environment));

    /// <summary>Starts the game of another player, who uses this one's server.</summary>
    public async Task<PlayedGame> Invite(float speed = 1, string options = "")
    {
        var answer = await Do("server open");
        return await StartAsync(speed, options: $"{options} --server {answer["server"]}");
    }

    /// <summary>Runs a command of drive mode and returns the answer. Throws if the game refuses it or has logged a fault.</summary>
    public async Task<JsonObject> Do(string command)
    {
        if (command is "server open" || command.StartsWith("net delay", StringComparison.Ordinal)) mIsTimeReal = true;
        await mProcess.StandardInput.WriteLineAsync(command);
        await mProcess.StandardInput.FlushAsync();
        return await Answer(command);
    }

    /// <summary>
    /// Returns the state after each input, taken in the frame in which the game has handled the input. To make sure of that, everything is sent at once.
    /// </summary>
    public async Task<List<JsonObject>> StatesInFramesOf(params string[] inputs)
    {
        await mProcess.StandardInput.WriteAsync(string.Concat(inputs.Select(input => $"{input}\nstate\n")));
        await mProcess.StandardInput.FlushAsync();
        List<JsonObject> states = [];
        foreach (string input in inputs)
        {
            await Answer(input);
            states.Add(await Answer("state"));
        }
        return states;
    }

    /// <summary>Sends several commands at once, so that the game runs each right after the one before, even on a busy machine.</summary>
    public Task DoTogether(params string[] commands) => StatesInFramesOf(commands);

    async Task<JsonObject> Answer(string command)
    {
        var line = await ReadLine();
        mHasEnded = line is null;
        if (line is null) throw new InvalidOperationException($"The game ended at \"{command}\":\n{Log}");
        RefuseFaults(command);
        var answer = JsonNode.Parse(line)!.AsObject();
        if ((bool)answer["ok"]!) return answer;
        mRefusal = $"{command}: {answer["error"]}";
        throw new CommandRefusedException($"{mRefusal}\n{Log}");
    }

    async Task<string?> ReadLine()
    {
        var line = mProcess.StandardOutput.ReadLineAsync();
        bool isAnswered = await CompletesInTime(line, sAnswerCheck);
        if (!isAnswered) throw new TimeoutException($"The game has fallen silent:\n{Log}");
        return await line;
    }

    /// <summary>
    /// Waits for the task. Returns false if the game has stopped computing, or computes for too long. It doesn't matter how much time passes, since on a busy
    /// machine any game takes long.
    /// </summary>
    async Task<bool> CompletesInTime(Task task, TimeSpan checkInterval)
    {
        TimeSpan? computedAtFirstCheck = null, computedAtLastCheck = null;
        while (await Task.WhenAny(task, Task.Delay(checkInterval)) != task)
        {
            mProcess.Refresh();
            var computed = mProcess.TotalProcessorTime;
            // The first check has nothing to compare with, so both are false.
            bool isIdle = computed - computedAtLastCheck < checkInterval * kWorkingShare;
            bool isHanging = computed - computedAtFirstCheck > sMostComputing;
            if (isIdle || isHanging) return false;
            computedAtFirstCheck ??= computed;
            computedAtLastCheck = computed;
        }
        return true;
    }

    public Task<JsonObject> Wait(string screen, float seconds = 30) => Do(string.Create(CultureInfo.InvariantCulture, $"wait {screen} {seconds}"));

    /// <summary>Taps the element. If the game runs in real time, a busy machine may show the element late, so a refused tap is repeated.</summary>
    public async Task<JsonObject> Tap(string element)
    {
        for (int tries = 1; ; tries++)
        {
            try { return await Do($"tap {element}"); }
            catch (CommandRefusedException) when (mIsTimeReal && tries < kMostTaps)
            {
                await Do("run 0.25");
            }
        }
    }

    public Task<JsonObject> State() => Do("state");

    /// <summary>Name of the screen in front, or of the scene if no screen is open.</summary>
    public static string FrontOf(JsonObject state) => (string?)state["screens"]!.AsArray().FirstOrDefault() ?? (string)state["scene"]!;

    /// <summary>
    /// Waits until the state meets the condition. That is safer than the command <c>run</c> with a fixed time, since scenes run slower on a busy machine.
    /// </summary>
    /// <returns>The first state that meets the condition.</returns>
    public async Task<JsonObject> WaitForState(Func<JsonObject, bool> condition, [CallerArgumentExpression(nameof(condition))] string what = "")
    {
        for (int look = 0; ; look++)
        {
            var state = await State();
            if (condition(state)) return state;
            if (look == kMostLooks) throw NeverHappened(what, state);
            await Do("run 0.25");
        }
    }

    /// <summary>Waits until the node is visible, for example because of what another player does.</summary>
    public async Task WaitToSee(string node)
    {
        for (int look = 0; ; look++)
        {
            var nodes = (await Do("tree"))["nodes"]!.AsArray();
            if (nodes.Any(seen => ((string)seen!["path"]!).EndsWith($"/{node}", StringComparison.Ordinal))) return;
            if (look == kMostLooks) throw NeverHappened(node, await State());
            await Do("run 0.25");
        }
    }

    /// <summary>The middle of a node's box, written as the command <c>tap</c> takes it.</summary>
    internal static string MiddleOf(JsonNode box)
    {
        int x = (int)((float)box[0]! + (float)box[2]! / 2);
        int y = (int)((float)box[1]! + (float)box[3]! / 2);
        return $"{x} {y}";
    }

    /// <summary>An exception whose first line says what was expected, what is there instead, and which command was refused last.</summary>
    internal TimeoutException NeverHappened(string what, JsonObject state)
    {
        string place = $"In front is {FrontOf(state)}, the room is {state["room"]?["status"] ?? "none"}, refused last was {mRefusal}";
        return new($"It never came to {what}. {place}\n{state}\n{Log}");
    }

    /// <summary>Waits until the game asks for the microphone, as it does in a private lobby, and declines.</summary>
    public async Task RefuseMicrophone()
    {
        await Wait("PermissionDialog", 60);
        await Do("key Escape");
        await Do("run 1");
    }

    /// <summary>Throws if the game has logged an exception that wasn't reported yet. The game itself goes on after an exception.</summary>
    void RefuseFaults(string at)
    {
        string[] newLines;
        lock (mLog) newLines = [.. mLog.Skip(mReportedLines)];
        if (!Array.Exists(newLines, line => line.Contains("Exception", StringComparison.Ordinal))) return;
        mReportedLines += newLines.Length;
        throw new GameFaultException($"The game logged a fault before it answered \"{at}\":\n{string.Join('\n', newLines)}");
    }

    public async ValueTask DisposeAsync()
    {
        mProcess.StandardInput.Close();
        bool isClosed = await CompletesInTime(mProcess.WaitForExitAsync(), sQuitCheck);
        if (!isClosed)
        {
            mProcess.Kill(entireProcessTree: true);
            await mProcess.WaitForExitAsync();
        }
        mProcess.Dispose();
        mDisplay?.Dispose();
        if (mOwnsData) mData.Delete(recursive: true);
        // A fault that was reported before has failed the test already, and another one would hide it.
        if (mReportedLines == 0) RefuseFaults("quit");
    }
}
