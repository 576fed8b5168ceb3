namespace Engine;

/// <summary>Runs the jobs one after the other, for a few milliseconds in each frame.</summary>
static class Jobs
{
    /// <summary>Time for jobs in a frame. A job that exceeds it is still finished.</summary>
    static readonly TimeSpan sTimePerFrame = TimeSpan.FromMilliseconds(6);
    static readonly Queue<(Job Job, Func<object?> Work)> sWaiting = new();

    /// <summary>Queues work for the main thread. The job fails if the work throws an exception or returns null.</summary>
    internal static T Add<T>(T job, Func<object?> work) where T : Job
    {
        sWaiting.Enqueue((job, work));
        return job;
    }

    internal static void Advance()
    {
        var begin = System.Diagnostics.Stopwatch.GetTimestamp();
        // Jobs that are added meanwhile wait for the next frame.
        for (var count = sWaiting.Count; count > 0 && sWaiting.TryDequeue(out var next); count--)
        {
            object? value = null;
            try { value = next.Work(); }
            catch (Exception error) { Log.Error(error); }
            next.Job.Finish(value, succeeded: value is not null);
            // If drive mode controls the time, the number of jobs in a frame must not depend on the speed of the computer.
            if (App.Pace is null && System.Diagnostics.Stopwatch.GetElapsedTime(begin) > sTimePerFrame) return;
        }
    }

    internal static void Clear() => sWaiting.Clear();
}
