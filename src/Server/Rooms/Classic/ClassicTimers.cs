/*
 * Keeps at most one countdown for each timer type, stored as an end time from which the seconds
 * left are worked out on demand. Nothing here runs by itself: callers pass in the current time,
 * and a countdown that has reached 0 stays listed until it is removed, normally by TakeEnded.
 * Pausing freezes the seconds left, and resuming turns them into a new end time.
 */
using Protocol;
using Protocol.Rooms;
using Timer = Protocol.Rooms.Classic.Timer;

namespace Server.Rooms.Classic;

/// <summary>The countdowns of a classic room or player.</summary>
public sealed class ClassicTimers
{
    readonly Dictionary<TimerType, Countdown> mTimers = [];

    public bool IsEmpty => mTimers.Count == 0;

    /// <summary>
    /// Replaces a countdown of the same type, even a paused one.
    /// </summary>
    public void Start(TimerType type, double seconds, DateTimeOffset now) => mTimers[type] = new Countdown(now + TimeSpan.FromSeconds(seconds), seconds);
    public void Stop(TimerType type) => mTimers.Remove(type);
    public void Clear() => mTimers.Clear();

    /// <summary>
    /// Gives 0 both for a timer that has ended and for one that doesn't exist.
    /// </summary>
    public double Left(TimerType type, DateTimeOffset now) => mTimers.TryGetValue(type, out Countdown? timer) ? timer.Left(now) : 0;

    /// <summary>Seconds that the timer has run, without pauses; 0 if there is none.</summary>
    public double Elapsed(TimerType type, DateTimeOffset now) => mTimers.TryGetValue(type, out Countdown? timer) ? timer.Seconds - timer.Left(now) : 0;

    public bool IsPaused(TimerType type) => mTimers.TryGetValue(type, out Countdown? timer) && timer.LeftInPause is not null;

    public void Pause(TimerType type, DateTimeOffset now)
    {
        // Pausing again changes nothing, since Left then returns the frozen value.
        if (mTimers.TryGetValue(type, out Countdown? timer)) mTimers[type] = timer with { LeftInPause = timer.Left(now) };
    }

    public void Resume(TimerType type, DateTimeOffset now)
    {
        // The full length is kept: a timer of 30 seconds paused with 12 left ends 12 seconds from
        // now, and Elapsed continues from 18.
        if (mTimers.TryGetValue(type, out Countdown? timer) && timer.LeftInPause is { } left)
            mTimers[type] = new Countdown(now + TimeSpan.FromSeconds(left), timer.Seconds);
    }

    /// <summary>Removes the timers that have ended, and returns them.</summary>
    public List<TimerType> TakeEnded(DateTimeOffset now)
    {
        // A timer paused with time left is not taken, however long the pause.
        List<TimerType> ended = [.. mTimers.Where(t => t.Value.Left(now) <= 0).Select(t => t.Key)];
        foreach (TimerType type in ended) mTimers.Remove(type);
        return ended;
    }

    public KeyValues[] Describe(DateTimeOffset now) => [.. mTimers.Select(t => new Timer
    {
        TimerType = t.Key,
        IsPaused = t.Value.LeftInPause is not null,
        TimeLeftInSec = (float)t.Value.Left(now),
        TimeLeftStartInSec = (float)t.Value.Seconds,
    }.ToSFS())];

    /// <param name="Seconds">Full length of the countdown.</param>
    /// <param name="LeftInPause">Seconds left while the countdown is paused; otherwise null.</param>
    sealed record Countdown(DateTimeOffset Ends, double Seconds, double? LeftInPause = null)
    {
        /// <summary>
        /// During a pause, Ends is out of date and ignored. The floor of 0 keeps Elapsed from
        /// exceeding the full length.
        /// </summary>
        public double Left(DateTimeOffset now) => LeftInPause ?? Math.Max(0, (Ends - now).TotalSeconds);
    }
}
