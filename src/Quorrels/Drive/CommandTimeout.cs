using System.Diagnostics;
using Engine;

namespace Quorrels;

/// <summary>
/// Timeout of a command. It is over once the given seconds have passed in the game and, up to two minutes of them, also in real time. Real time counts because
/// other servers don't run faster when the game does. Each frame counts as at most 0.05 seconds of real time, so that a busy computer causes no timeouts.
/// </summary>
sealed class CommandTimeout(float seconds)
{
    const double kMaxRealSeconds = 120, kMaxFrameSeconds = 0.05;

    readonly double mEnd = Clock.AppNow + seconds;
    long mSeenAt = Stopwatch.GetTimestamp();

    /// <summary>Real time that has been counted so far, in seconds.</summary>
    double mRealSeconds;

    internal bool IsOver
    {
        get
        {
            bool isOverInGame = Clock.AppNow > mEnd;
            bool isOverInReality = mRealSeconds > Math.Min(seconds, kMaxRealSeconds);
            return isOverInGame && isOverInReality;
        }
    }

    /// <summary>Counts the real time since the last frame. Must be called in every frame in which the command waits.</summary>
    internal void CountFrame()
    {
        long now = Stopwatch.GetTimestamp();
        double frameSeconds = Stopwatch.GetElapsedTime(mSeenAt, now).TotalSeconds;
        mRealSeconds += Math.Min(frameSeconds, kMaxFrameSeconds);
        mSeenAt = now;
    }
}
