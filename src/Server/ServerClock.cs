namespace Server;

/// <summary>The time that every count-down and expiry in the game is measured against.</summary>
public sealed class ServerClock(double speed = 1, TimeProvider? machine = null)
{
    /// <summary>By less the machine's calendar and its stopwatch may differ without anything having happened.</summary>
    static readonly TimeSpan sShortestJump = TimeSpan.FromSeconds(5);

    readonly TimeProvider _machine = machine ?? TimeProvider.System;
    readonly DateTimeOffset _start = (machine ?? TimeProvider.System).GetUtcNow();
    readonly long _startTicks = (machine ?? TimeProvider.System).GetTimestamp();
    readonly Lock _gate = new();
    TimeSpan _jumped;
    TimeSpan _passed;
    long? _runsSince = (machine ?? TimeProvider.System).GetTimestamp();
    long _advancedMs;

    public double Speed { get; } = speed;

    /// <summary>By its stopwatch the server measures how long something takes it, however fast the game's time passes and also while that is held.</summary>
    public TimeProvider Machine => _machine;

    public DateTimeOffset Now => Steady + Jumped() + TimeSpan.FromMilliseconds(Interlocked.Read(ref _advancedMs));

    /// <summary>Runs on evenly when the date is changed or the machine has slept: the time of running matches.</summary>
    public DateTimeOffset Steady
    {
        get
        {
            lock (_gate)
                return _start + _passed + Running();
        }
    }

    /// <summary>It stands still but for what is let <see cref="Pass"/>.</summary>
    public bool IsHeld
    {
        get
        {
            lock (_gate)
                return _runsSince is null;
        }
    }

    public long UtcSeconds => Now.ToUnixTimeSeconds();

    public void Hold()
    {
        lock (_gate)
            (_passed, _runsSince) = (_passed + Running(), null);
    }

    /// <summary>Runs on by itself.</summary>
    public void Release()
    {
        lock (_gate)
            _runsSince ??= _machine.GetTimestamp();
    }

    /// <summary>So much time goes by at once.</summary>
    public void Pass(TimeSpan time)
    {
        lock (_gate)
            _passed += time;
    }

    /// <summary>How long to wait, in real time, until it is so late; a clock that is held says that itself.</summary>
    public TimeSpan Until(DateTimeOffset steady)
    {
        var left = steady - Steady;
        return left <= TimeSpan.Zero ? TimeSpan.Zero : IsHeld ? Timeout.InfiniteTimeSpan : left / Speed;
    }

    /// <summary>Moves the clock forward, to look at tomorrow today.</summary>
    public void Advance(TimeSpan by) => Interlocked.Add(ref _advancedMs, (long)by.TotalMilliseconds);

    TimeSpan Running() => _runsSince is { } since ? _machine.GetElapsedTime(since) * Speed : TimeSpan.Zero;

    /// <summary>
    /// A stopwatch stands still while the machine sleeps and hears of no new date; the calendar tells of both. It looks the same whether time has gone by
    /// or the date is wrong, so a date that is put back counts as well: else a wrong one would stay until the next start.
    /// </summary>
    TimeSpan Jumped()
    {
        var ahead = _machine.GetUtcNow() - _start - _machine.GetElapsedTime(_startTicks);
        lock (_gate)
            return _jumped = (ahead - _jumped).Duration() >= sShortestJump ? ahead : _jumped;
    }
}
