using System.Diagnostics;
using Engine;

namespace Quorrels;

/// <summary>How long a command waits: some time of the game, but at least some real seconds, for servers and slow machines know no speed.</summary>
sealed class Patience(float seconds)
{
    const float kMostReal = 120;

    readonly long mBegin = Stopwatch.GetTimestamp();
    readonly double mEnd = Clock.AppNow + seconds;

    internal bool IsOver => Clock.AppNow > mEnd && Stopwatch.GetElapsedTime(mBegin).TotalSeconds > Math.Min(seconds, kMostReal);
}
