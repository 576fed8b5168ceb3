using System.Diagnostics;
using Engine;

namespace Quorrels;

/// <summary>
/// Timeout of a command. It is over once the seconds have passed both in the game and in real time, since other servers are not affected by the speed of
/// the game. In real time, two minutes are always enough, and a long frame, as on a busy computer, counts as a short one.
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
