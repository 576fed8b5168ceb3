using System.Diagnostics;

namespace Server;

/// <summary>The time that every count-down and expiry in the game is measured against.</summary>
public sealed class ServerClock(double speed = 1)
{
    readonly DateTimeOffset _start = DateTimeOffset.UtcNow;
    readonly long _startTicks = Stopwatch.GetTimestamp();
    long _advancedMs;

    public double Speed { get; } = speed;

    public DateTimeOffset Now => Steady + TimeSpan.FromMilliseconds(Interlocked.Read(ref _advancedMs));

    /// <summary>Runs on evenly when the clock is moved forward: the time of running matches.</summary>
    public DateTimeOffset Steady => _start + Stopwatch.GetElapsedTime(_startTicks) * Speed;

    public long UtcSeconds => Now.ToUnixTimeSeconds();

    /// <summary>Moves the clock forward, to look at tomorrow today.</summary>
    public void Advance(TimeSpan by) => Interlocked.Add(ref _advancedMs, (long)by.TotalMilliseconds);
}
