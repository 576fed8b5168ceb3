namespace Server;

/// <summary>The time that every count-down and expiry in the game is measured against.</summary>
public sealed class ServerClock(double speed = 1, TimeProvider? machine = null)
{
    /// <summary>Less than this between the machine's calendar and its stopwatch is no sleep.</summary>
    static readonly TimeSpan sShortestSleep = TimeSpan.FromSeconds(5);

    readonly TimeProvider _machine = machine ?? TimeProvider.System;
    readonly DateTimeOffset _start = (machine ?? TimeProvider.System).GetUtcNow();
    readonly long _startTicks = (machine ?? TimeProvider.System).GetTimestamp();
    readonly Lock _gate = new();
    TimeSpan _slept;
    long _advancedMs;

    public double Speed { get; } = speed;

    public DateTimeOffset Now => Steady + Slept() + TimeSpan.FromMilliseconds(Interlocked.Read(ref _advancedMs));

    /// <summary>Runs on evenly when the clock is moved forward or the machine has slept: the time of running matches.</summary>
    public DateTimeOffset Steady => _start + _machine.GetElapsedTime(_startTicks) * Speed;

    public long UtcSeconds => Now.ToUnixTimeSeconds();

    /// <summary>Moves the clock forward, to look at tomorrow today.</summary>
    public void Advance(TimeSpan by) => Interlocked.Add(ref _advancedMs, (long)by.TotalMilliseconds);

    /// <summary>A stopwatch stands still while the machine sleeps; the calendar tells for how long. A calendar put back takes no time away.</summary>
    TimeSpan Slept()
    {
        var ahead = _machine.GetUtcNow() - _start - _machine.GetElapsedTime(_startTicks);
        lock (_gate)
            return _slept = ahead - _slept >= sShortestSleep ? ahead : _slept;
    }
}
