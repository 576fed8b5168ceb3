namespace Server.Tests.Rooms;

/// <summary>A clock that stands still until it is told to go on.</summary>
sealed class Jumps : TimeProvider
{
    long mTicks;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;
    public override long GetTimestamp() => mTicks;
    public override DateTimeOffset GetUtcNow() => DateTimeOffset.UnixEpoch.AddYears(56).AddTicks(mTicks);
    public void Jump(TimeSpan by) => mTicks += by.Ticks;
}
