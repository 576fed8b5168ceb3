using System.Diagnostics;
using Engine;

namespace Quorrels;

/// <summary>
/// Timeout of a command. It ends once the seconds have passed in the game and also in real time, since the speed of the game doesn't affect other servers.
/// At most two minutes of real time are needed. Of a long frame, only a small part counts, so that a busy computer causes no timeouts.
/// </summary>
sealed class CommandTimeout(float seconds)
{
    const double kMaxRealSeconds = 120, kMaxFrameSeconds = 0.05;

    readonly double mEnd = Clock.AppNow + seconds;
    long mSeenAt = Stopwatch.GetTimestamp();
    double mWaited;

    /// <summary>True once the time is over. Must be read in every frame.</summary>
    internal bool IsOver
    {
        get
        {
            long now = Stopwatch.GetTimestamp();
            mWaited += Math.Min(Stopwatch.GetElapsedTime(mSeenAt, now).TotalSeconds, kMaxFrameSeconds);
            mSeenAt = now;
            return Clock.AppNow > mEnd && mWaited > Math.Min(seconds, kMaxRealSeconds);
        }
    }
}
