namespace Engine;

/// <summary>The jobs that wait for their turn in step 6, a few milliseconds of them each frame.</summary>
static class Jobs
{
    static readonly TimeSpan sShare = TimeSpan.FromMilliseconds(6);
    static readonly Queue<(Job Job, Func<object?> Work)> sWaiting = new();

    /// <summary>The work runs on the main thread in a later frame; if it throws, the job has failed.</summary>
    internal static T Add<T>(T job, Func<object?> work) where T : Job
    {
        sWaiting.Enqueue((job, work));
        return job;
    }

    internal static void Advance()
    {
        var begin = System.Diagnostics.Stopwatch.GetTimestamp();
        for (var count = sWaiting.Count; count > 0 && sWaiting.TryDequeue(out var next); count--)
        {
            object? value = null;
            var succeeded = false;
            try
            {
                value = next.Work();
                succeeded = value is not null;
            }
            catch (Exception error) { Log.Error(error); }
            next.Job.Finish(value, succeeded);
            if (App.Pace is null && System.Diagnostics.Stopwatch.GetElapsedTime(begin) > sShare) return;
        }
    }

    internal static void Clear() => sWaiting.Clear();
}
