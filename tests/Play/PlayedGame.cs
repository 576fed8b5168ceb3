using System.Diagnostics;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;

namespace Play;

/// <summary>The whole game as a player has it, played by the commands of drive mode.</summary>
public sealed class PlayedGame : IAsyncDisposable
{
    internal const int kMostLooks = 600;

    /// <summary>A quarter of a second after each other.</summary>
    const int kMostTaps = 60;

    /// <summary>Of its time a game that still works on something computes at least so much, however busy the machine is.</summary>
    const double kAtWork = 1 / 30.0;

    /// <summary>Between two looks whether it still works on an answer, or on its end; and what it never needs to compute for either.</summary>
    static readonly TimeSpan sLook = TimeSpan.FromMinutes(3), sGoodbye = TimeSpan.FromSeconds(20), sTooLong = TimeSpan.FromMinutes(5);

    readonly DirectoryInfo mData;
    readonly bool mOwnsData;
    readonly List<string> mLog = [];
    readonly Display? mDisplay;
    Process mProcess;
    string mRefusal = "nothing";
    int mTold;
    bool mHasEnded, mIsTimeReal;

    PlayedGame(float speed, bool window, string options, DirectoryInfo? data, IReadOnlyDictionary<string, string>? environment)
    {
        mOwnsData = data is null;
        mData = data ?? Directory.CreateTempSubdirectory("quorrels-play");
        mDisplay = window ? new Display() : null;
        var (program, display) = (Path.Combine(AppContext.BaseDirectory, "Quorrels.dll"), window ? "" : "--headless");
        var start = new ProcessStartInfo("dotnet")
        {
            Arguments = FormattableString.Invariant($"\"{program}\" --drive {display} --speed {speed} --seed 1 --data \"{mData.FullName}\" {options}"),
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
        mIsTimeReal = mDisplay is not null || start.Arguments.Contains("--server", StringComparison.Ordinal);
        var process = Process.Start(start)!;
        process.ErrorDataReceived += (_, line) => { lock (mLog) mLog.Add(line.Data ?? ""); };
        process.BeginErrorReadLine();
        return process;
    }

    /// <summary>The player has left it in its own way.</summary>
    public bool HasQuit
    {
        get
        {
            if (!mHasEnded) return false;
            mProcess.WaitForExit();
            return mProcess.ExitCode == 0;
        }
    }

    /// <summary>As after a power cut: the same player, with what the game had saved.</summary>
    public async Task KillAndStartAgain()
    {
        using var killed = mProcess;
        killed.Kill(entireProcessTree: true);
        await killed.WaitForExitAsync();
        mProcess = Start(killed.StartInfo);
    }

    public DirectoryInfo Data => mData;

    /// <summary>What the game wrote for its developers.</summary>
    public string Log { get { lock (mLog) return string.Join('\n', mLog); } }

    /// <summary>The player's event log, as far as it is written: minimising writes all.</summary>
    public string[] Events => File.ReadAllLines(Path.Combine(mData.FullName, "events.log"));

    /// <param name="window">Draws to a real window, on a display of its own.</param>
    /// <param name="data">A folder that outlasts this start; a new player's if there is none.</param>
    public static Task<PlayedGame> StartAsync(float speed = 1, bool window = false, string options = "", DirectoryInfo? data = null,
        IReadOnlyDictionary<string, string>? environment = null) => Task.FromResult(new PlayedGame(speed, window, options, data, environment));

    /// <summary>Another player's game, on this one's server.</summary>
    public async Task<PlayedGame> Invite(float speed = 1, string options = "") =>
        await StartAsync(speed, options: $"{options} --server {(await Do("server open"))["server"]}");

    /// <summary>Throws what the game answers if a command does not work.</summary>
    public async Task<JsonObject> Do(string command)
    {
        mIsTimeReal |= command is "server open" || command.StartsWith("net delay", StringComparison.Ordinal);
        await mProcess.StandardInput.WriteLineAsync(command);
        await mProcess.StandardInput.FlushAsync();
        return await Answer(command);
    }

    /// <summary>All arrives together, so no frame passes between an input's own and the look at it.</summary>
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

    async Task<JsonObject> Answer(string command)
    {
        var line = await ReadLine();
        mHasEnded = line is null;
        if (line is null) throw new InvalidOperationException($"The game ended at \"{command}\":\n{Log}");
        RefuseFaults(command);
        var answer = JsonNode.Parse(line)!.AsObject();
        if ((bool)answer["ok"]!) return answer;
        mRefusal = $"{command}: {answer["error"]}";
        throw new InvalidOperationException($"{mRefusal}\n{Log}");
    }

    async Task<string?> ReadLine()
    {
        var line = mProcess.StandardOutput.ReadLineAsync();
        return await Comes(line, sLook) ? await line : throw new TimeoutException($"The game has fallen silent:\n{Log}");
    }

    /// <summary>On a busy machine a game may take long, but it computes nothing once it hangs, and never enough once it runs in circles.</summary>
    async Task<bool> Comes(Task what, TimeSpan look)
    {
        TimeSpan? first = null, last = null;
        while (await Task.WhenAny(what, Task.Delay(look)) != what)
        {
            mProcess.Refresh();
            var now = mProcess.TotalProcessorTime;
            if (now - last < look * kAtWork || now - first > sTooLong) return false;
            (first, last) = (first ?? now, now);
        }
        return true;
    }

    /// <summary>Noon of tomorrow, also on its own server: else midnight might come while a player uses up what a day brings.</summary>
    public Task<JsonObject> BeginAtNoon() => Do(string.Create(CultureInfo.InvariantCulture, $"clock {DateTime.UtcNow.AddDays(1):yyyy-MM-dd}T12:00"));

    public Task<JsonObject> Wait(string screen, float seconds = 30) => Do(string.Create(CultureInfo.InvariantCulture, $"wait {screen} {seconds}"));

    /// <summary>Where time is real a busy machine may be late with what shall be pressed: then he presses it as soon as it can be.</summary>
    public async Task<JsonObject> Tap(string element)
    {
        string command = $"tap {element}";
        for (int tries = 1; ; tries++)
        {
            try { return await Do(command); }
            catch (InvalidOperationException refused) when (mIsTimeReal && tries < kMostTaps && refused.Message.StartsWith(command, StringComparison.Ordinal))
            {
                await Do("run 0.25");
            }
        }
    }

    public Task<JsonObject> State() => Do("state");

    /// <summary>A long frame counts only in part, so on a busy machine a scene lags behind the seconds of <c>run</c>.</summary>
    /// <returns>The first state that meets the condition.</returns>
    public async Task<JsonObject> WaitForState(Func<JsonObject, bool> condition, [CallerArgumentExpression(nameof(condition))] string what = "")
    {
        for (int look = 0; ; look++)
        {
            var state = await State();
            if (condition(state)) return state;
            if (look == kMostLooks) throw Never(what, state);
            await Do("run 0.25");
        }
    }

    /// <summary>What another player did arrives when it does.</summary>
    public async Task WaitToSee(string node)
    {
        for (int look = 0; !(await Do("tree"))["nodes"]!.AsArray().Any(seen => ((string)seen!["path"]!).EndsWith($"/{node}", StringComparison.Ordinal)); look++)
        {
            if (look == kMostLooks) throw Never(node, await State());
            await Do("run 0.25");
        }
    }

    /// <summary>Tells in its first line what was expected, where the player is instead, and what he could not do there.</summary>
    internal TimeoutException Never(string what, JsonObject state)
    {
        string front = (string?)state["screens"]!.AsArray().FirstOrDefault() ?? (string)state["scene"]!;
        string place = $"In front is {front}, the room is {state["room"]?["status"] ?? "none"}, refused last was {mRefusal}";
        return new($"It never came to {what}. {place}\n{state}\n{Log}");
    }

    /// <summary>Where two people meet, the game asks for the microphone: when, is up to their line.</summary>
    public async Task RefuseMicrophone()
    {
        await Wait("PermissionDialog", 60);
        await Do("key Escape");
        await Do("run 1");
    }

    /// <summary>The game goes on after a fault of its own; a test must not.</summary>
    void RefuseFaults(string at)
    {
        string[] news;
        lock (mLog) news = [.. mLog.Skip(mTold)];
        if (!Array.Exists(news, line => line.Contains("Exception", StringComparison.Ordinal))) return;
        mTold += news.Length;
        throw new GameFaultException($"The game logged a fault before it answered \"{at}\":\n{string.Join('\n', news)}");
    }

    public async ValueTask DisposeAsync()
    {
        mProcess.StandardInput.Close();
        if (!await Comes(mProcess.WaitForExitAsync(), sGoodbye))
        {
            mProcess.Kill(entireProcessTree: true);
            await mProcess.WaitForExitAsync();
        }
        mProcess.Dispose();
        mDisplay?.Dispose();
        if (mOwnsData) mData.Delete(recursive: true);
        // a test that has failed already keeps its own reason
        if (mTold == 0) RefuseFaults("quit");
    }
}
