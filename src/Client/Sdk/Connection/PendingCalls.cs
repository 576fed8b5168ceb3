namespace Client;

/// <summary>Counts the backend calls that wait for a reply. They run in parallel, or one after the other if a run of the game must be reproducible.</summary>
public static class PendingCalls
{
    static readonly Queue<TaskCompletionSource> sWaiting = new();

    public static bool RunsSequentially { get; set; }

    /// <summary>Number of calls that wait for a reply. Like the whole class, only used on the main thread.</summary>
    public static int Count { get; private set; }

    /// <summary>Counts a call. The returned task ends when the call may be sent.</summary>
    internal static Task Begin()
    {
        Count++;
        bool isOnlyCall = Count == 1;
        if (!RunsSequentially || isOnlyCall) return Task.CompletedTask;
        var turn = new TaskCompletionSource();
        sWaiting.Enqueue(turn);
        return turn.Task;
    }

    /// <summary>Called when a call has ended. Lets the next one be sent, if any is waiting.</summary>
    internal static void End()
    {
        Count--;
        if (sWaiting.TryDequeue(out var next)) next.SetResult();
    }
}
