using System.Diagnostics;
using Engine;

namespace Quorrels;

/// <summary>
/// Timeout of a command. The seconds must pass in the game and, up to two minutes of them, also in real time, since the speed of the game doesn't affect
/// other servers. Of a long frame, only a small part of its real time counts, so that a busy computer causes no timeouts.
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
