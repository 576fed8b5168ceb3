using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text.Json.Nodes;
using Client;
using Engine;
using Server;

namespace Quorrels;

/// <summary>Plays the game by commands on standard input, each answered with one line of JSON.</summary>
sealed class DriveMode
{
    /// <summary>Time between two checks whether the game should end, while it waits for a command.</summary>
    static readonly TimeSpan sEndCheckInterval = TimeSpan.FromSeconds(0.2);

    /// <summary>Lines that have been read, but not run yet. Null marks the end of the input.</summary>
    readonly ConcurrentQueue<string?> mLines = new();
    readonly Dictionary<string, Func<DriveLine, IEnumerable<object?>>> mCommands = [];
    readonly FrameTimes mFrames = new();
    readonly TextWriter mAnswers = Console.Out;
    readonly AutoResetEvent mHasLine = new(false);
    readonly SteppedTime? mTime;
    IEnumerator<object?>? mRunning;

    /// <param name="ownsTime">True if nobody watches the game, so that time can stand still between the commands.</param>
    internal DriveMode(Task<LocalServer>? server, bool ownsTime)
    {
        if (ownsTime && server is not null) mTime = new SteppedTime(server);
        new InputCommands().AddTo(mCommands);
        new ViewCommands(mFrames).AddTo(mCommands);
        new WorldCommands(server, mTime).AddTo(mCommands);
        new MatchCommands().AddTo(mCommands);
        PopupCommands.AddTo(mCommands);
        LookCommand.AddTo(mCommands);
        SoundCommands.AddTo(mCommands);
        if (ownsTime) Microphone.Pretended = new PretendedMicrophone();
    }

    /// <param name="isNew">True to begin with the tutorial, as a new player does. Otherwise, all tutorials are skipped.</param>
    internal void Start(bool isNew)
    {
        if (!isNew) SkipTutorials();
        // Other output of the game must not get between the answers.
        Console.SetOut(Console.Error);
        App.BetweenFrames = Advance;
        mTime?.Begin();
        new Thread(ReadLines) { IsBackground = true, Name = "commands" }.Start();
    }

    /// <summary>
    /// Marks all tutorials as seen as soon as a scene has loaded, and from then on keeps offers and announcements from opening by themselves.
    /// </summary>
    internal static void SkipTutorials() => Scenes.Loaded += MarkTutorialsAsSeen;

    static void MarkTutorialsAsSeen(string scene)
    {
        Scenes.Loaded -= MarkTutorialsAsSeen;
        // This is stored on the computer, so it doesn't matter that the game uses another manager.
        new ProfileManager().IsFirstTimeTutorialShowed = true;
        CrateTutorial.IsSkipped = true;
        GameManager.SetCustonLobbyOnboarding(isDone: true);
        OfferPopupManager.IsSilent = true;
    }

    void ReadLines()
    {
        while (Console.In.ReadLine() is { } line) AddLine(line);
        AddLine(null);

        void AddLine(string? line)
        {
            mLines.Enqueue(line);
            mHasLine.Set();
        }
    }

    void Advance()
    {
        mFrames.Add();
        while (true)
        {
            bool mayGoOn = mRunning is null ? Begin() : Continue();
            if (!mayGoOn) return;
        }
    }

    /// <summary>
    /// Takes the next line and starts its command. Returns false if there is no line yet, or if the input has ended. While time stands still, waits for a
    /// line instead.
    /// </summary>
    bool Begin()
    {
        string? text;
        while (!mLines.TryDequeue(out text))
        {
            bool isTimeHeld = mTime is { IsHeld: true };
            if (!isTimeHeld || App.IsEnding) return false;
            mHasLine.WaitOne(sEndCheckInterval);
        }
        if (text is null)
        {
            App.AskToQuit();
            return false;
        }
        if (string.IsNullOrWhiteSpace(text) || text.StartsWith('#')) return true;
        var line = new DriveLine(text.Trim());
        if (mCommands.TryGetValue(line.Command, out var command)) mRunning = StartLazily(command, line).GetEnumerator();
        else Answer(new JsonObject { ["ok"] = false, ["error"] = $"there is no command {line.Command}" });
        return true;
    }

    /// <summary>
    /// Delays the start of a command until its first step. If the command throws an exception at once, the exception is then reported as the answer and
    /// doesn't end the game.
    /// </summary>
    static IEnumerable<object?> StartLazily(Func<DriveLine, IEnumerable<object?>> command, DriveLine line)
    {
        foreach (var step in command(line)) yield return step;
    }

    /// <summary>
    /// Runs the next step of the command. Returns false while the command waits for the next frame. A step with a <see cref="JsonObject"/> is the answer, and
    /// ends the command.
    /// </summary>
    bool Continue()
    {
        try
        {
            if (!mRunning!.MoveNext()) Answer(new JsonObject { ["ok"] = true });
            else if (mRunning.Current is JsonObject answer)
            {
                answer.Insert(0, "ok", true);
                Answer(answer);
            }
            else return false;
        }
        catch (Exception error)
        {
            if (error is not DriveException) Log.Error(error);
            Answer(new JsonObject { ["ok"] = false, ["error"] = error.Message });
        }
        mRunning?.Dispose();
        mRunning = null;
        return true;
    }

    void Answer(JsonObject answer)
    {
        mAnswers.WriteLine(answer.ToJsonString());
        mAnswers.Flush();
    }
}
