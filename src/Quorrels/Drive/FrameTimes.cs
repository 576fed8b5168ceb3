using System.Diagnostics;

namespace Quorrels;

/// <summary>Measures how long the last frames took, in milliseconds.</summary>
sealed class FrameTimes
{
    readonly double[] mTimes = new double[300];
    long mLast = Stopwatch.GetTimestamp();
    int mCount;

    /// <summary>Adds the time since the last call. Must be called once in every frame.</summary>
    internal void Add()
    {
        var now = Stopwatch.GetTimestamp();
        mTimes[mCount % mTimes.Length] = Stopwatch.GetElapsedTime(mLast, now).TotalMilliseconds;
        mCount++;
        mLast = now;
    }

    internal (double Median, double Worst) Read()
    {
        var times = mTimes[..Math.Min(mCount, mTimes.Length)];
        Array.Sort(times);
        return times.Length == 0 ? (0, 0) : (Math.Round(times[times.Length / 2], 1), Math.Round(times[^1], 1));
    }
}
