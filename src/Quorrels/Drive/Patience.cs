using System.Diagnostics;
using Engine;

namespace Quorrels;

/// <summary>
/// How long a command waits: some time of the game, but at least some real seconds, for servers know no speed.
/// A frame that takes long, as on a busy machine, counts as a short one.
/// </summary>
sealed class Patience(float seconds)
{
    const double kMostReal = 120, kLongestFrame = 0.05;

    readonly double mEnd = Clock.AppNow + seconds;
    long mSeenAt = Stopwatch.GetTimestamp();
    double mWaited;

    /// <summary>To be asked in each frame.</summary>
    internal bool IsOver
    {
        get
        {
            long now = Stopwatch.GetTimestamp();
            mWaited += Math.Min(Stopwatch.GetElapsedTime(mSeenAt, now).TotalSeconds, kLongestFrame);
            mSeenAt = now;
            return Clock.AppNow > mEnd && mWaited > Math.Min(seconds, kMostReal);
        }
    }
}
