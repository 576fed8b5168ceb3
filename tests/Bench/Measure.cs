using System.Diagnostics;
using Engine;

namespace Bench;

/// <summary>Lets one scene of the engine and the yardstick take turns, frame by frame: both suffer alike from whatever else the machine does.</summary>
sealed class Measure(ReferenceScene reference)
{
    internal const float kWholeFrame = 1.6f;
    internal const int kLongestPause = 5;
    const int kWorst = 3, kMostKilobytes = 20;
    const int kWarmUp = 30, kFrames = 600;

    readonly Stopwatch mWatch = new();

    /// <param name="budget">Highest median, as a share of the yardstick's; null: the frames' times are only told.</param>
    internal bool Run(string name, float? budget)
    {
        for (int i = 0; i < kWarmUp; i++) Frame();
        Renderer.Shot().Dispose(); // waits for pictures that workers still draw
        for (int i = 0; i < kWarmUp; i++) Frame();

        var (own, yardstick) = (new double[kFrames], new double[kFrames]);
        long bytes = 0;
        int collections = GC.CollectionCount(0);
        double longestPause = 0;
        for (int i = 0; i < kFrames; i++)
        {
            yardstick[i] = Time(() => DrawReference(i));
            long before = GC.GetAllocatedBytesForCurrentThread();
            var paused = GC.GetTotalPauseDuration();
            own[i] = Time(Frame);
            longestPause = Math.Max(longestPause, (GC.GetTotalPauseDuration() - paused).TotalMilliseconds);
            bytes += GC.GetAllocatedBytesForCurrentThread() - before;
        }
        collections = GC.CollectionCount(0) - collections;
        Array.Sort(own);
        Array.Sort(yardstick);
        double one = yardstick[kFrames / 2], median = own[kFrames / 2] / one, worst = own[kFrames * 99 / 100] / one;
        double garbage = bytes / kFrames / 1000.0;
        return Report.Tell(name,
            $"{median:f2} of a reference frame ({one:f1} ms), worst of a hundred {worst:f2}, {garbage:f1} kB a frame, "
                + $"{collections} collections, longest in a frame {longestPause:f1} ms",
            (budget is null || median <= budget && worst <= kWorst) && garbage <= kMostKilobytes && longestPause <= kLongestPause,
            (budget is null ? "" : $"{budget:f1}, {kWorst}, ") + $"{kMostKilobytes} kB, {kLongestPause} ms");
    }

    static void Frame()
    {
        App.Advance(1 / 60f);
        Renderer.Context?.Flush(true, true);
    }

    void DrawReference(int frame)
    {
        if (GameWindow.Surface is not { } surface) return;
        reference.Draw(surface.Canvas, frame);
        GameWindow.Present();
        Renderer.Context?.Flush(true, true);
    }

    double Time(Action work)
    {
        mWatch.Restart();
        work();
        return mWatch.Elapsed.TotalMilliseconds;
    }
}
