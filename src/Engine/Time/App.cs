using System.Diagnostics;

namespace Engine;

/// <summary>The running program: starts the engine, runs its frames and ends it.</summary>
public static class App
{
    /// <summary>Longest time that the game spends on catching up after a delay, in real seconds. More would cause the next delay.</summary>
    const double kMaxCatchUpTime = 0.25;

    /// <summary>Share of a frame that is ignored when frames are counted. Otherwise a rounding error could add a frame.</summary>
    const double kIgnoredShare = 0.01;

    /// <summary>Shortest sleep of the machine that is noticed, in seconds.</summary>
    const double kMinSleep = 5;

    static MainThread sThread = new();
    static SynchronizationContext? sOuterContext;
    static AppOptions sOptions = new("", "");
    static Action<string>? sLinked;
    static string? sPendingLink;
    static bool sIsStarted;

    /// <summary>True while a frame runs or the content is still loading. <see cref="Quit"/> then ends the game only afterwards.</summary>
    static bool sIsBusy;

    /// <summary>True while <see cref="Run"/> runs the frames. It ends the game itself after the last one.</summary>
    static bool sIsRunning;
    static volatile bool sIsQuitting;

    /// <summary>Random numbers of the game, which are repeatable with <see cref="AppOptions.Seed"/>.</summary>
    public static Random Random { get; private set; } = new();
    public static Action<bool>? Paused { get; set; }
    public static Action<bool>? Focused { get; set; }
    public static Action? Quitting { get; set; }

    /// <summary>Called with an address that was opened with the game, at its start or later.</summary>
    public static Action<string>? Linked
    {
        get => sLinked;
        set
        {
            sLinked = value;
            if (value is null || sPendingLink is not { } link) return;
            sPendingLink = null;
            Post(() => Safely.Call(sLinked, link));
        }
    }

    internal static AppOptions Options => sOptions;
    internal static bool IsPaused { get; private set; }

    /// <summary>False to measure how long a frame takes without drawing.</summary>
    internal static bool Draws { get; set; } = true;

    /// <summary>Returns the length of the next frame in seconds, for drive mode and tests that control the time. Null for real time.</summary>
    internal static Func<float>? Pace { get; set; }

    internal static bool IsEnding => sIsQuitting;

    /// <summary>Called between two frames, also while the game is paused. Drive mode does its work here.</summary>
    internal static Action? BetweenFrames { get; set; }

    static App() => TaskScheduler.UnobservedTaskException += (_, failed) =>
    {
        Log.Error(failed.Exception);
        failed.SetObserved();
    };

    /// <summary>Starts the engine. A game that is still running is ended first.</summary>
    public static void Start(AppOptions options)
    {
        if (sIsStarted) End();
        // Managers that were created while no game was running must quit, since they don't belong to this one.
        else CallQuitting();
        sOptions = options;
        sIsStarted = true;
        IsPaused = false;
        sIsQuitting = false;
        Paused = null;
        Focused = null;
        sLinked = null;
        sPendingLink = null;
        BetweenFrames = null;
        Pace = null;
        RestartRandom();
        Clock.Begin(options.Date ?? DateTime.UtcNow);
        Log.Clear();
        sThread = new MainThread();
        sOuterContext = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(sThread);
        ProcessMemory.GiveBackLargeParts();
        Files.Open(options.Data);
        Content.Open(options.Content);
        GameWindow.Open(options);
        if (GameWindow.IsOpen) OpenLookWithBootPicture(options);
        else Look.Open(options.Content);
        if (!options.Headless) SoundOutput.Open();
    }

    /// <summary>Restarts the random numbers. With a seed, they are the same as at the start of the game.</summary>
    internal static void RestartRandom() => Random = sOptions.Seed is { } seed ? new Random(seed) : new Random();

    static void OpenLookWithBootPicture(AppOptions options)
    {
        // The player can close the window while the content is loaded, which calls Quit.
        sIsBusy = true;
        var work = Task.Run(() => Look.Open(options.Content));
        using (var picture = new BootPicture(options.Content, options)) picture.ShowDuring(work);
        sIsBusy = false;
        GameWindow.SetIcon(options.Icon);
    }

    /// <summary>Runs the game until it ends.</summary>
    public static void Run()
    {
        sIsRunning = true;
        var watch = Stopwatch.StartNew();
        double last = 0;
        var watchStart = DateTime.UtcNow - watch.Elapsed;
        while (!sIsQuitting)
        {
            NoticeSleep(watch, ref watchStart);
            var now = watch.Elapsed.TotalSeconds;
            var passed = (now - last) * sOptions.Speed;
            last = now;
            BetweenFrames?.Invoke();
            // Drive mode may have quit the game just now.
            if (sIsQuitting) break;
            if (Pace is not null)
            {
                RunPaced(Pace());
                // Real time that a paced frame takes isn't caught up on later.
                last = watch.Elapsed.TotalSeconds;
            }
            else if (IsPaused)
            {
                RunPausedFrame(passed);
                Thread.Sleep(20);
            }
            else
            {
                RunFrames(passed, watch);
                double frameTime = 1.0 / Math.Max(1, Clock.Rate);
                double rest = frameTime - (watch.Elapsed.TotalSeconds - now);
                // Sleeps a little less, since a sleep tends to last longer than it should.
                if (rest > 0.001) Thread.Sleep(TimeSpan.FromSeconds(rest - 0.0005));
            }
        }
        sIsRunning = false;
        End();
    }

    /// <summary>Runs the frames for some seconds of app time without waiting. For tests.</summary>
    public static void Advance(float seconds)
    {
        var context = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(sThread);
        // With fewer than 30 frames per second, the frames would be so long that game time is skipped.
        int frameRate = Math.Max(30, Clock.Rate);
        var frames = Math.Max(1, (int)Math.Ceiling(seconds * frameRate - kIgnoredShare));
        for (var i = 0; i < frames && sIsStarted; i++)
        {
            BetweenFrames?.Invoke();
            if (IsPaused) RunPausedFrame((double)seconds / frames);
            else Frame((double)seconds / frames, draw: i == frames - 1);
            if (sIsQuitting) End();
        }
        SynchronizationContext.SetSynchronizationContext(context);
    }

    /// <summary>Ends the game after the current frame, or at once if none is running.</summary>
    public static void Quit()
    {
        sIsQuitting = true;
        if (!sIsBusy && !sIsRunning) End();
    }

    /// <summary>
    /// Frees memory that is no longer needed. If a screen has just closed, images that only it has shown are released soon afterwards. The call takes as long
    /// as a few frames, so use it while nothing moves.
    /// </summary>
    public static void Tidy()
    {
        ImageCleanup.Leave();
        ProcessMemory.Tidy();
    }

    /// <summary>
    /// Moves all objects to the oldest generation of the garbage collector, so that the next collections are faster. This takes as long as a frame.
    /// </summary>
    public static void Settle() => ProcessMemory.Settle();

    /// <summary>Ends the game after the current frame. Can be called from any thread, for example for a signal of the system.</summary>
    internal static void AskToQuit() => sIsQuitting = true;

    /// <summary>Queues a call for the main thread; can be used from any thread. Each frame runs the queued calls between scheduled calls and tweens.</summary>
    public static void Post(Action call) => sThread.Post(static state => ((Action)state!)(), call);

    /// <summary>Context of the main thread, for asynchronous code that has to go on there.</summary>
    public static SynchronizationContext Frames => sThread;

    /// <summary>For tasks that nobody awaits: logs an exception in the task.</summary>
    public static async void Forget(this Task task)
    {
        try { await task; }
        catch (OperationCanceledException) { }
        catch (Exception error) { Log.Error(error); }
    }

    /// <summary>Passes an address to <see cref="Linked"/>, or keeps it until there is a handler.</summary>
    internal static void Follow(string link)
    {
        if (sLinked is null) sPendingLink = link;
        else Safely.Call(sLinked, link);
    }

    /// <summary>Called when the game is minimised or suspended, and when it comes back.</summary>
    internal static void SetPaused(bool paused)
    {
        if (IsPaused == paused) return;
        IsPaused = paused;
        SoundOutput.Silence(paused);
        Stage.ForAll(Callbacks.Paused, component => component.CallPaused(paused));
        Safely.Call(Paused, paused);
    }

    /// <summary>Calls <see cref="WakeUp"/> if the machine has slept since the last call.</summary>
    /// <param name="watchStart">
    /// Start time of the stopwatch as the last call calculated it: the date and time then, minus the elapsed time. Updated by this call.
    /// </param>
    static void NoticeSleep(Stopwatch watch, ref DateTime watchStart)
    {
        // The stopwatch stops while the machine sleeps, and then seems to have started later. Over hours, it also drifts from the calendar a little.
        var lastWatchStart = watchStart;
        watchStart = DateTime.UtcNow - watch.Elapsed;
        var slept = (watchStart - lastWatchStart).TotalSeconds;
        if (slept >= kMinSleep) WakeUp(slept);
    }

    /// <summary>Reports a sleep of the machine to the game as a pause, after it is over.</summary>
    static void WakeUp(double seconds)
    {
        var wasPaused = IsPaused;
        SetPaused(true);
        Clock.Idle(seconds);
        SetPaused(wasPaused);
    }

    static void RunPaced(float seconds)
    {
        if (IsPaused) RunPausedFrame(seconds);
        else Frame(seconds, draw: true);
    }

    /// <summary>Runs instead of a frame while the game is paused: app time goes on, and the window stays responsive.</summary>
    static void RunPausedFrame(double seconds)
    {
        Clock.Idle(seconds);
        GameWindow.Pump();
    }

    /// <summary>Waits for queued calls, at most for the given time, and runs them without a frame.</summary>
    internal static void RunWaiting(TimeSpan within)
    {
        sThread.Rest(within);
        sThread.RunWaiting();
    }

    /// <summary>
    /// Runs the frames for some seconds of app time. <c>--speed</c> leads to more frames, not to longer ones, and only the last of them is drawn. If they
    /// take too long, one long frame does the rest.
    /// </summary>
    static void RunFrames(double seconds, Stopwatch watch)
    {
        var begin = watch.Elapsed.TotalSeconds;
        var frames = Math.Max(1, (int)Math.Ceiling(seconds / Clock.LongestFrame - kIgnoredShare));
        for (var i = 0; i < frames && !sIsQuitting && !IsPaused; i++)
        {
            bool isLate = watch.Elapsed.TotalSeconds - begin > kMaxCatchUpTime;
            if (isLate)
            {
                double rest = seconds * (frames - i) / frames;
                Frame(rest, draw: true);
                return;
            }
            Frame(seconds / frames, draw: i == frames - 1);
        }
    }

    static void Frame(double appSeconds, bool draw)
    {
        sIsBusy = true;
        var appTimeBefore = Clock.AppNow;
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
        // Tweens follow the clock itself, which differs from appSeconds by a rounding error.
        TweenRunner.Advance(gameSeconds: Clock.Delta, appSeconds: (float)(Clock.AppNow - appTimeBefore));
        Stage.Animate(Clock.Delta);
        Stage.FirstFrames();
        Stage.LateFrames();
        ScrollView.AdvanceAll();
        LayoutPass.Finish();
        Routines.Advance(frameEnd: true);
        // For the components that were created since the first call.
        Stage.FirstFrames();
        if (draw && Draws) Renderer.DrawFrame();
        Prefs.Save();
        sIsBusy = false;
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

    static void CallQuitting()
    {
        var handlers = Quitting;
        Quitting = null;
        Safely.Call(handlers);
    }

    static void End()
    {
        if (!sIsStarted) return;
        sIsStarted = false;
        Stage.ForAll(Callbacks.Quit, component => component.CallQuit());
        CallQuitting();
        Stage.Clear();
        // For managers that were created anew while the last nodes were destroyed.
        CallQuitting();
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
