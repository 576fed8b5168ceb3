namespace Server.Tests.Rooms;

/// <summary>A clock that stands still until a test moves it.</summary>
sealed class ManualTime : TimeProvider
{
    static readonly DateTimeOffset sStart = new(2026, 1, 1, 0, 0, 0, TimeSpan.Zero);
    long mTicks;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    /// <summary>Number of calls to <see cref="GetTimestamp"/>.</summary>
    public long Reads { get; private set; }

    public override long GetTimestamp()
    {
        Reads++;
        return mTicks;
    }

    /// <summary>Time that is added to the date, but not to the timestamp. Negative to set the date back.</summary>
    public TimeSpan Ahead { get; set; }

    public override DateTimeOffset GetUtcNow() => sStart.AddTicks(mTicks) + Ahead;
    public void Jump(TimeSpan by) => mTicks += by.Ticks;
}
