using System.Diagnostics;

namespace Engine;

/// <summary>The running program: starts the engine, runs its frames and ends it.</summary>
public static class App
{
    // of a longer standstill the rest is lost for the game, or catching up would take longer still
    const double kMostCaughtUp = 0.25;
    const double kShortestSleep = 5;

    static MainThread sThread = new();
    static SynchronizationContext? sOuterContext;
    static AppOptions sOptions = new("", "");
    static Action<string>? sLinked;
    static string? sUnheardLink;
    static bool sIsStarted;
    static bool sIsInFrame;
    static bool sIsRunning;
    static volatile bool sQuitAsked;

    /// <summary>Fixed by <see cref="AppOptions.Seed"/>.</summary>
    public static Random Random { get; private set; } = new();
    public static Action<bool>? Paused { get; set; }
    public static Action<bool>? Focused { get; set; }
    public static Action? Quitting { get; set; }

    /// <summary>An address was opened with the game, at its start or later.</summary>
    public static Action<string>? Linked
    {
        get => sLinked;
        set
        {
            sLinked = value;
            if (value is null || sUnheardLink is not { } link) return;
            sUnheardLink = null;
            Post(() => Safely.Call(sLinked, link));
        }
    }

    internal static AppOptions Options => sOptions;
    internal static bool IsPaused { get; private set; }

    /// <summary>False to measure what a frame costs without its drawing.</summary>
    internal static bool Draws { get; set; } = true;

    /// <summary>Tells how long each frame is, for whom time belongs; null while it is the machine's.</summary>
    internal static Func<float>? Pace { get; set; }

    internal static bool IsEnding => sQuitAsked;

    /// <summary>Called between two frames, also while paused: drive mode works there.</summary>
    internal static Action? BetweenFrames { get; set; }

    static App() => TaskScheduler.UnobservedTaskException += (_, failed) =>
    {
        Log.Error(failed.Exception);
        failed.SetObserved();
    };

    /// <summary>Begins afresh, also after an earlier start.</summary>
    public static void Start(AppOptions options)
    {
        if (sIsStarted) End();
        // what was called to life without a game does not belong to this one
        else TellQuitting();
        sOptions = options;
        sIsStarted = true;
        sQuitAsked = IsPaused = false;
        Paused = null;
        Focused = null;
        sLinked = null;
        sUnheardLink = null;
        BetweenFrames = null;
        Pace = null;
        RestartLuck();
        Clock.Begin(DateTime.UtcNow);
        Log.Clear();
        sThread = new MainThread();
        sOuterContext = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(sThread);
        ProcessMemory.GiveBackLargeParts();
        Files.Open(options.Data);
        Content.Open(options.Content);
        GameWindow.Open(options);
        if (GameWindow.IsOpen) OpenLookBehindPicture(options);
        else Look.Open(options.Content);
        if (!options.Headless) SoundOutput.Open();
    }

    /// <summary>With a seed all that follows is drawn as if the game had just begun.</summary>
    internal static void RestartLuck() => Random = sOptions.Seed is { } seed ? new Random(seed) : new Random();

    static void OpenLookBehindPicture(AppOptions options)
    {
        // who closes the window now ends the game as soon as it can
        sIsInFrame = true;
        var work = Task.Run(() => Look.Open(options.Content));
        using (var picture = new BootPicture(options.Content, options)) picture.ShowDuring(work);
        sIsInFrame = false;
        GameWindow.SetIcon(options.Icon);
    }

    /// <summary>Runs in real time until somebody quits.</summary>
    public static void Run()
    {
        sIsRunning = true;
        var watch = Stopwatch.StartNew();
        var (last, ahead) = (0.0, DateTime.UtcNow - watch.Elapsed);
        while (!sQuitAsked)
        {
            // a stopwatch stands still while the machine sleeps; the calendar tells for how long. Over hours the two also drift apart a little
            var before = ahead;
            ahead = DateTime.UtcNow - watch.Elapsed;
            var missed = (ahead - before).TotalSeconds;
            if (missed >= kShortestSleep) WakeUp(missed);
            var now = watch.Elapsed.TotalSeconds;
            var passed = (now - last) * sOptions.Speed;
            last = now;
            BetweenFrames?.Invoke();
            if (Pace is not null && !sQuitAsked)
            {
                RunPaced(Pace());
                last = watch.Elapsed.TotalSeconds;
                continue;
            }
            if (IsPaused)
            {
                Rest(passed);
                Thread.Sleep(20);
                continue;
            }
            RunFrames(passed, watch);
            var rest = 1.0 / Math.Max(1, Clock.Rate) - (watch.Elapsed.TotalSeconds - now);
            if (rest > 0.001) Thread.Sleep(TimeSpan.FromSeconds(rest - 0.0005));
        }
        sIsRunning = false;
        End();
    }

    /// <summary>Runs the frames of some app time without waiting; for tests.</summary>
    public static void Advance(float seconds)
    {
        var context = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(sThread);
        var frames = Math.Max(1, (int)Math.Ceiling(seconds * Math.Max(30, Clock.Rate) - 0.01));
        for (var i = 0; i < frames && sIsStarted; i++)
        {
            BetweenFrames?.Invoke();
            if (IsPaused) Rest((double)seconds / frames);
            else Frame((double)seconds / frames, draw: i == frames - 1);
            if (sQuitAsked) End();
        }
        SynchronizationContext.SetSynchronizationContext(context);
    }

    /// <summary>Ends the game after this frame.</summary>
    public static void Quit()
    {
        sQuitAsked = true;
        if (!sIsInFrame && !sIsRunning) End();
    }

    /// <summary>Gives back all memory that is no longer needed. It takes a few frames' time: for moments in which nothing moves.</summary>
    public static void Tidy()
    {
        Keeping.Leave();
        ProcessMemory.Tidy();
    }

    /// <summary>What was made since then grows old now: later collections, in the middle of a fight, need not move it. It takes a frame's time.</summary>
    public static void Settle() => ProcessMemory.Settle();

    /// <summary>From any thread: a signal, a lost server.</summary>
    internal static void AskToQuit() => sQuitAsked = true;

    /// <summary>Runs a call in step 6 of a frame; the way from other threads to the main one.</summary>
    public static void Post(Action call) => sThread.Post(static state => ((Action)state!)(), call);

    /// <summary>Where a frame runs; the same way for whoever awaits it.</summary>
    public static SynchronizationContext Frames => sThread;

    /// <summary>For work that nobody awaits: a fault in it is logged.</summary>
    public static async void Forget(this Task task)
    {
        try { await task; }
        catch (OperationCanceledException) { }
        catch (Exception error) { Log.Error(error); }
    }

    /// <summary>An address that comes before the game is ready for it waits.</summary>
    internal static void Follow(string link)
    {
        if (sLinked is null) sUnheardLink = link;
        else Safely.Call(sLinked, link);
    }

    /// <summary>Minimised or suspended, or back again.</summary>
    internal static void SetPaused(bool paused)
    {
        if (IsPaused == paused) return;
        IsPaused = paused;
        SoundOutput.Silence(paused);
        Stage.ForAll(Callbacks.Paused, component => component.CallPaused(paused));
        Safely.Call(Paused, paused);
    }

    /// <summary>For the game a sleep of the machine was a pause.</summary>
    static void WakeUp(double seconds)
    {
        var wasPaused = IsPaused;
        SetPaused(true);
        Clock.Idle(seconds);
        SetPaused(wasPaused);
    }

    static void RunPaced(float seconds)
    {
        if (!IsPaused)
        {
            Frame(seconds, draw: true);
            return;
        }
        Rest(seconds);
    }

    /// <summary>In place of frames while the game is paused.</summary>
    static void Rest(double seconds)
    {
        Clock.Idle(seconds);
        GameWindow.Pump();
    }

    /// <summary>Goes on with what is answered within that time, without a frame.</summary>
    internal static void RunWaiting(TimeSpan within)
    {
        sThread.Rest(within);
        sThread.RunWaiting();
    }

    /// <summary>Under <c>--speed</c> there are more frames, not longer ones; only the last of them is drawn.</summary>
    static void RunFrames(double seconds, Stopwatch watch)
    {
        var begin = watch.Elapsed.TotalSeconds;
        var frames = Math.Max(1, (int)Math.Ceiling(seconds / Clock.LongestFrame - 0.01));
        for (var i = 0; i < frames && !sQuitAsked && !IsPaused; i++)
        {
            var isLate = watch.Elapsed.TotalSeconds - begin > kMostCaughtUp;
            var share = isLate ? seconds * (frames - i) / frames : seconds / frames;
            Frame(share, draw: isLate || i == frames - 1);
            if (isLate) return;
        }
    }

    static void Frame(double appSeconds, bool draw)
    {
        sIsInFrame = true;
        var before = Clock.AppNow;
        Clock.NextFrame(appSeconds);
        GameWindow.Pump();
        PointerInput.Process();
        RunSteps();
        Stage.Frames();
        Routines.Advance();
        ScheduledCalls.Advance();
        Delays.Complete();
        Jobs.Advance();
        sThread.RunWaiting();
        TweenRunner.Advance(Clock.Delta, (float)(Clock.AppNow - before));
        Stage.Animate(Clock.Delta);
        Stage.FirstFrames();
        Stage.LateFrames();
        ScrollView.AdvanceAll();
        LayoutPass.Finish();
        Routines.Advance(frameEnd: true);
        Stage.FirstFrames();
        if (draw && Draws) Renderer.DrawFrame();
        Prefs.Save();
        sIsInFrame = false;
    }

    static void RunSteps()
    {
        var delta = Clock.Delta;
        PhysicsWorld.BeforeSteps();
        while (Clock.TakeStep())
        {
            Clock.SetDelta(Clock.Step);
            Stage.Steps();
            PhysicsWorld.Step();
        }
        Clock.SetDelta(delta);
        PhysicsWorld.AfterSteps(Clock.StepShare);
    }

    static void TellQuitting()
    {
        var told = Quitting;
        Quitting = null;
        Safely.Call(told);
    }

    static void End()
    {
        if (!sIsStarted) return;
        sIsStarted = false;
        Stage.ForAll(Callbacks.Quit, component => component.CallQuit());
        TellQuitting();
        Stage.Clear();
        // what the last nodes have called to life once more
        TellQuitting();
        TweenRunner.Clear();
        PointerInput.Clear();
        PhysicsWorld.Clear();
        Routines.Clear();
        ScheduledCalls.Clear();
        Delays.Clear();
        Jobs.Clear();
        SoundOutput.Close();
        Scenes.Clear();
        Prefs.SaveIfUnsaved();
        GameWindow.Close();
        SynchronizationContext.SetSynchronizationContext(sOuterContext);
    }
}
