namespace Engine;

/// <summary>Game time, which can stand still, and app time, which can't. Both are in seconds.</summary>
public static class Clock
{
    /// <summary>Length of a physics step in seconds.</summary>
    public const float Step = 0.02f;

    /// <summary>Most game time that a frame can take, in seconds.</summary>
    internal const double LongestFrame = 1 / 30.0;

    /// <summary>Seconds by which something may happen too early. Otherwise rounding errors could delay it by a frame.</summary>
    internal const double Tolerance = 1e-6;

    static DateTime sOrigin = DateTime.UtcNow;

    /// <summary>Game time up to which the physics steps have been done.</summary>
    static double sSteppedUntil;

    /// <summary>Game time in seconds.</summary>
    public static double Now { get; private set; }

    /// <summary>Game time since the last frame; during a physics step, the length of that step.</summary>
    public static float Delta { get; private set; }

    /// <summary>Speed of game time: 1 is normal, and at 0 it stands still.</summary>
    public static float Speed { get; set; } = 1;

    /// <summary>App time in seconds, which never stands still.</summary>
    public static double AppNow { get; private set; }

    /// <summary>Current date and time. To be used instead of <see cref="DateTime.UtcNow"/>, since it follows <c>--speed</c> and drive mode.</summary>
    public static DateTime Utc => sOrigin.AddSeconds(AppNow);

    /// <summary>Wanted frame rate, in frames per second.</summary>
    public static int Rate { get; set; } = 60;

    /// <summary>Number of the current frame. It keeps rising when the game is started again in the same process.</summary>
    public static long Frame { get; private set; }

    /// <summary>Completes on the main thread after some app time. To wait in real time, use <see cref="Task.Delay(TimeSpan)"/>.</summary>
    public static Task Delay(float appSeconds, CancellationToken stop = default) => Delays.Add(appSeconds, stop);

    internal static void Begin(DateTime utc)
    {
        Now = 0;
        sSteppedUntil = 0;
        AppNow = 0;
        Delta = 0;
        Speed = 1;
        Rate = 60;
        sOrigin = utc;
    }

    /// <summary>Moves date and time forward, for example to test tomorrow's rewards.</summary>
    internal static void ShiftUtc(double seconds) => sOrigin = sOrigin.AddSeconds(seconds);

    /// <summary>Lets app time go on without a frame while the game is paused.</summary>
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
        if (Now - sSteppedUntil < Step - Tolerance) return false;
        sSteppedUntil += Step;
        return true;
    }

    /// <summary>Time since the last physics step, as a fraction of a step. Moving bodies are drawn that far between their last two positions.</summary>
    internal static float StepShare => (float)Math.Clamp((Now - sSteppedUntil) / Step, 0, 1);

    internal static void SetDelta(float delta) => Delta = delta;
}
