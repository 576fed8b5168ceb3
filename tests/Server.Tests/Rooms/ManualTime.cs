namespace Server.Tests.Rooms;

/// <summary>A clock that advances only when a test calls <see cref="Jump"/>.</summary>
sealed class ManualTime : TimeProvider
{
    long mTicks;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    /// <summary>Number of times that the clock was read.</summary>
    public long Reads { get; private set; }

    public override long GetTimestamp()
    {
        Reads++;
        return mTicks;
    }

    /// <summary>Time by which the date has been put forward.</summary>
    public TimeSpan Ahead { get; set; }

    public override DateTimeOffset GetUtcNow() => DateTimeOffset.UnixEpoch.AddYears(56).AddTicks(mTicks) + Ahead;
    public void Jump(TimeSpan by) => mTicks += by.Ticks;
}
