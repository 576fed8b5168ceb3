using System.Diagnostics;
using Server.Rooms;

namespace Server.Tests.Rooms;

/// <summary>
/// A clock that waits for a busy machine: however long the rooms could not look at it, no more than a blink has gone by.
/// Whoever else looks must not let their time run on, or they would come to it late and miss what it brought.
/// </summary>
sealed class Patience(TimeSpan blink) : TimeProvider
{
    readonly Lock mGate = new();
    long mSeenAt = Stopwatch.GetTimestamp();
    TimeSpan mPassed;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp()
    {
        lock (mGate)
        {
            if (Thread.CurrentThread.Name != RoomLoop.kThread) return mPassed.Ticks;
            long now = Stopwatch.GetTimestamp();
            TimeSpan unseen = Stopwatch.GetElapsedTime(mSeenAt, now);
            // What is less than a tick is counted the next time: else the clock would stand still for whoever looks at it all the time.
            mSeenAt += unseen.Ticks * Stopwatch.Frequency / TimeSpan.TicksPerSecond;
            mPassed += unseen < blink ? unseen : blink;
            return mPassed.Ticks;
        }
    }

    public override DateTimeOffset GetUtcNow() => DateTimeOffset.UnixEpoch.AddYears(56).AddTicks(GetTimestamp());
}
