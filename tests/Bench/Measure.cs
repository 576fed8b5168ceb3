using System.Diagnostics;
using Engine;

namespace Bench;

/// <summary>
/// Measures the frames of the running game in turn with those of <see cref="ReferenceScene"/>, so that other work on the machine slows down both alike.
/// </summary>
sealed class Measure(ReferenceScene reference)
{
    /// <summary>Highest median time of a frame that is drawn, as a multiple of the reference frame's.</summary>
    internal const float kBudgetWithDrawing = 1.6f;

    /// <summary>
    /// Longest time in milliseconds that garbage collections may take in a frame. <see cref="RealProgram"/> allows no more than that in a whole second.
    /// </summary>
    internal const int kLongestPause = 5;

    /// <summary>Longest time of a frame, as a multiple of the reference frame's. One frame in a hundred may take longer.</summary>
    const int kMaxSlowFrame = 3;

    /// <summary>Most memory that a frame may allocate on average.</summary>
    const int kMaxKilobytes = 20;
    const int kWarmUp = 30, kFrames = 600;

    readonly Stopwatch mWatch = new();

    /// <summary>Measures and reports ten seconds of the running game. Returns whether all budgets were kept.</summary>
    /// <param name="budget">Highest median time of a frame, as a multiple of the reference frame's. Null if frame times are only reported.</param>
    internal bool Run(string name, float? budget)
    {
        for (int i = 0; i < kWarmUp; i++) Frame();
        Renderer.Shot().Dispose(); // waits for images that other threads still draw
        for (int i = 0; i < kWarmUp; i++) Frame();

        var frameTimes = new double[kFrames];
        var referenceTimes = new double[kFrames];
        long bytes = 0;
        int collectionsBefore = GC.CollectionCount(generation: 0);
        double longestPause = 0;
        for (int i = 0; i < kFrames; i++)
        {
            referenceTimes[i] = Time(() => DrawReference(i));
            long before = GC.GetAllocatedBytesForCurrentThread();
            var paused = GC.GetTotalPauseDuration();
            frameTimes[i] = Time(Frame);
            longestPause = Math.Max(longestPause, (GC.GetTotalPauseDuration() - paused).TotalMilliseconds);
            bytes += GC.GetAllocatedBytesForCurrentThread() - before;
        }
        int collections = GC.CollectionCount(generation: 0) - collectionsBefore;
        Array.Sort(frameTimes);
        Array.Sort(referenceTimes);
        double referenceMedian = referenceTimes[kFrames / 2];
        double median = frameTimes[kFrames / 2] / referenceMedian;
        double worst = frameTimes[kFrames * 99 / 100] / referenceMedian;
        double kilobytesPerFrame = bytes / kFrames / 1000.0;
        string figures = $"{median:f2} of a reference frame ({referenceMedian:f1} ms), worst of a hundred {worst:f2}, {kilobytesPerFrame:f1} kB a frame, "
            + $"{collections} collections, longest in a frame {longestPause:f1} ms";
        bool isGood = kilobytesPerFrame <= kMaxKilobytes && longestPause <= kLongestPause;
        string budgets = $"{kMaxKilobytes} kB, {kLongestPause} ms";
        if (budget is not null)
        {
            isGood = isGood && median <= budget && worst <= kMaxSlowFrame;
            budgets = $"{budget:f1}, {kMaxSlowFrame}, {budgets}";
        }
        return Report.Tell(name, figures, isGood, budgets);
    }

    static void Frame()
    {
        App.Advance(1 / 60f);
        Renderer.Context?.Flush(submit: true, synchronous: true);
    }

    void DrawReference(int frame)
    {
        if (GameWindow.Surface is not { } surface) return;
        reference.Draw(surface.Canvas, frame);
        GameWindow.Present();
        Renderer.Context?.Flush(submit: true, synchronous: true);
    }

    double Time(Action work)
    {
        mWatch.Restart();
        work();
        return mWatch.Elapsed.TotalMilliseconds;
    }
}
