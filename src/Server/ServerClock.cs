namespace Server;

/// <summary>The server's clock, which the countdowns and expiry times of the game follow.</summary>
public sealed class ServerClock(double speed = 1, TimeProvider? machine = null)
{
    /// <summary>Smallest jump of the system's date that the clock follows.</summary>
    static readonly TimeSpan sShortestJump = TimeSpan.FromSeconds(5);

    readonly TimeProvider _machine = machine ?? TimeProvider.System;
    readonly DateTimeOffset _start = (machine ?? TimeProvider.System).GetUtcNow();
    readonly long _startTicks = (machine ?? TimeProvider.System).GetTimestamp();
    readonly Lock _gate = new();

    /// <summary>Sum of the jumps of the system's date that this clock has followed since the start.</summary>
    TimeSpan _jumped;

    /// <summary>Time that has passed since the start, except for what <see cref="Running"/> adds.</summary>
    TimeSpan _passed;

    /// <summary>Timestamp at which the clock last began to run by itself; null while it is held.</summary>
    long? _runsSince = (machine ?? TimeProvider.System).GetTimestamp();

    long _advancedMs;

    public double Speed { get; } = speed;

    /// <summary>
    /// The real time. The server uses it to measure how long work takes, however fast this clock runs, and also while this clock is held.
    /// </summary>
    public TimeProvider Machine => _machine;

    /// <summary>The server's date and time, which also follow changes of the computer's date.</summary>
    public DateTimeOffset Now
    {
        get
        {
            var steady = Steady;
            // The clock notices jumps of the computer's date only when it is read.
            var jumped = FollowJumps();
            var advanced = TimeSpan.FromMilliseconds(Interlocked.Read(ref _advancedMs));
            return steady + jumped + advanced;
        }
    }

    /// <summary>Time that doesn't jump when the computer's date is changed. Running matches use it.</summary>
    public DateTimeOffset Steady
    {
        get
        {
            lock (_gate)
                return _start + _passed + Running();
        }
    }

    /// <summary>True while time passes only through <see cref="Pass"/>.</summary>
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
        {
            _passed += Running();
            _runsSince = null;
        }
    }

    /// <summary>Lets the clock run by itself again.</summary>
    public void Release()
    {
        lock (_gate)
            _runsSince ??= _machine.GetTimestamp();
    }

    /// <summary>Lets this much time pass at once, also for running matches.</summary>
    public void Pass(TimeSpan time)
    {
        lock (_gate)
            _passed += time;
    }

    /// <summary>Real time to wait until <see cref="Steady"/> reaches the given time; infinite while the clock is held.</summary>
    public TimeSpan Until(DateTimeOffset steady)
    {
        var left = steady - Steady;
        if (left <= TimeSpan.Zero)
            return TimeSpan.Zero;
        return IsHeld ? Timeout.InfiniteTimeSpan : left / Speed;
    }

    /// <summary>Moves the date forward without affecting running matches, for example to see tomorrow's rewards today.</summary>
    public void Advance(TimeSpan by) => Interlocked.Add(ref _advancedMs, (long)by.TotalMilliseconds);

    /// <summary>Time that has passed since the clock last began to run by itself; zero while it is held.</summary>
    TimeSpan Running() => _runsSince is { } since ? _machine.GetElapsedTime(since) * Speed : TimeSpan.Zero;

    /// <summary>
    /// Follows the system's date if it has jumped, for example because it was changed or the computer slept. Returns how far this clock has followed it since
    /// the start. Small jumps are ignored. A date that is set back counts too, since otherwise a wrong date would stay until the next start.
    /// </summary>
    TimeSpan FollowJumps()
    {
        var passedByDate = _machine.GetUtcNow() - _start;
        var jumped = passedByDate - _machine.GetElapsedTime(_startTicks);
        lock (_gate)
        {
            var hasJumpedAgain = (jumped - _jumped).Duration() >= sShortestJump;
            if (hasJumpedAgain)
                _jumped = jumped;
            return _jumped;
        }
    }
}
