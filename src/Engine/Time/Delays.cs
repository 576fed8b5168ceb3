namespace Engine;

/// <summary>The tasks of <see cref="Clock.Delay"/>.</summary>
static class Delays
{
    sealed record Waiting(double Due, TaskCompletionSource Source)
    {
        /// <summary>Registration with the cancellation token. Removed when the wait is over, since the token may live as long as the game.</summary>
        internal CancellationTokenRegistration Registration { get; set; }
    }

    static readonly List<Waiting> sWaiting = [];

    internal static Task Add(float seconds, CancellationToken stop)
    {
        if (stop.IsCancellationRequested) return Task.FromCanceled(stop);
        var waiting = new Waiting(Clock.AppNow + seconds, new TaskCompletionSource());
        if (stop.CanBeCanceled) waiting.Registration = stop.UnsafeRegister(CancelOnMainThread, waiting);
        lock (sWaiting) sWaiting.Add(waiting);
        return waiting.Source.Task;
    }

    /// <summary>
    /// Completes the tasks that are due. Called just before the queued calls of a frame, so that code that awaits them goes on in the same frame.
    /// </summary>
    internal static void Complete()
    {
        if (sWaiting.Count == 0) return;
        var due = ListPool<Waiting>.Take();
        lock (sWaiting)
        {
            foreach (var waiting in sWaiting)
                if (waiting.Due <= Clock.AppNow + Clock.Tolerance) due.Add(waiting);
            if (due.Count > 0) sWaiting.RemoveAll(due.Contains);
        }
        due.Sort((a, b) => a.Due.CompareTo(b.Due));
        foreach (var waiting in due)
        {
            waiting.Registration.Unregister();
            waiting.Source.TrySetResult();
        }
        ListPool<Waiting>.Return(due);
    }

    /// <summary>Forgets all delays at the end of the game. Their tasks are never completed.</summary>
    internal static void Clear()
    {
        lock (sWaiting) sWaiting.Clear();
    }

    /// <summary>Called on the thread that cancels the token, which may be any.</summary>
    static void CancelOnMainThread(object? waiting, CancellationToken stop) => App.Post(() => Cancel((Waiting)waiting!, stop));

    static void Cancel(Waiting waiting, CancellationToken stop)
    {
        lock (sWaiting) sWaiting.Remove(waiting);
        waiting.Source.TrySetCanceled(stop);
    }
}
