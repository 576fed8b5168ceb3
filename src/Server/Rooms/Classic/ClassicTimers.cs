using Protocol;
using Protocol.Rooms;
using Timer = Protocol.Rooms.Classic.Timer;

namespace Server.Rooms.Classic;

/// <summary>The countdowns of a classic room or player. Programs do not run them down, so they are always told as they stand.</summary>
public sealed class ClassicTimers
{
    readonly Dictionary<TimerType, (DateTimeOffset Ends, double Seconds)> mTimers = [];

    public void Start(TimerType type, double seconds, DateTimeOffset now) => mTimers[type] = (now + TimeSpan.FromSeconds(seconds), seconds);
    public void Stop(TimerType type) => mTimers.Remove(type);

    public double Left(TimerType type, DateTimeOffset now) =>
        mTimers.TryGetValue(type, out var timer) ? Math.Max(0, (timer.Ends - now).TotalSeconds) : 0;

    public KeyValues[] Describe(DateTimeOffset now) => [.. mTimers.Select(t => new Timer
    {
        TimerType = t.Key,
        TimeLeftInSec = (float)Left(t.Key, now),
        TimeLeftStartInSec = (float)t.Value.Seconds,
    }.ToSFS())];
}
