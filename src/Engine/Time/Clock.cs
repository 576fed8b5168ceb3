namespace Engine;

/// <summary>Game time, which can stand still, and app time, which can not.</summary>
public static class Clock
{
    /// <summary>The length of a physics step.</summary>
    public const float Step = 0.02f;

    internal const double LongestFrame = 1 / 30.0;

    static DateTime sOrigin = DateTime.UtcNow;
    static double sStepped;

    /// <summary>Game time.</summary>
    public static double Now { get; private set; }

    /// <summary>Game time since the last frame; while a physics step runs, its length.</summary>
    public static float Delta { get; private set; }

    /// <summary>How fast game time goes; at 0 it stands still.</summary>
    public static float Speed { get; set; } = 1;

    /// <summary>App time: never stands still.</summary>
    public static double AppNow { get; private set; }

    /// <summary>In place of <see cref="DateTime.UtcNow"/>: follows <c>--speed</c> and drive mode.</summary>
    public static DateTime Utc => sOrigin.AddSeconds(AppNow);

    /// <summary>Frames a second wanted.</summary>
    public static int Rate { get; set; } = 60;

    /// <summary>Counts the frames. No two have the same number, not even where another game of this program begins its time anew.</summary>
    public static long Frame { get; private set; }

    /// <summary>Completes after some app time, on the main thread. Time-outs of calls and files use <see cref="Task.Delay(TimeSpan)"/>.</summary>
    public static Task Delay(float appSeconds, CancellationToken stop = default) => Delays.Add(appSeconds, stop);

    internal static void Begin(DateTime utc)
    {
        (Now, sStepped, AppNow) = (0, 0, 0);
        (Delta, Speed, Rate) = (0, 1, 60);
        sOrigin = utc;
    }

    /// <summary>Puts the calendar forward, so that a test sees tomorrow's rewards.</summary>
    internal static void ShiftUtc(double seconds) => sOrigin = sOrigin.AddSeconds(seconds);

    /// <summary>App time goes on without a frame: the game is paused.</summary>
    internal static void Idle(double appSeconds) => AppNow += appSeconds;

    internal static void NextFrame(double appSeconds)
    {
        Frame++;
        AppNow += appSeconds;
        Delta = (float)Math.Min(appSeconds * Math.Max(0, Speed), LongestFrame);
        Now += Delta;
    }

    /// <summary>Whether another physics step is due, which then counts as done.</summary>
    internal static bool TakeStep()
    {
        if (Now - sStepped < Step - 1e-6) return false;
        sStepped += Step;
        return true;
    }

    /// <summary>How far the last physics step lies behind, as a share of a step: what physics moves is drawn between its last two.</summary>
    internal static float StepShare => (float)Math.Clamp((Now - sStepped) / Step, 0, 1);

    internal static void SetDelta(float delta) => Delta = delta;
}
