namespace Client;

/// <summary>Counts the backend calls that wait for a reply. They run in parallel, or one after the other if a run of the game must be reproducible.</summary>
public static class PendingCalls
{
    static readonly Queue<TaskCompletionSource> sWaiting = new();
    static bool sIsTaken;

    public static bool RunsSequentially { get; set; }

    /// <summary>Number of calls that wait for a reply. Like the whole class, only used on the main thread.</summary>
    public static int Count { get; private set; }

    internal static Task Begin()
    {
        Count++;
        if (!RunsSequentially || !sIsTaken)
        {
            sIsTaken = true;
            return Task.CompletedTask;
        }
        var turn = new TaskCompletionSource();
        sWaiting.Enqueue(turn);
        return turn.Task;
    }

    internal static void End()
    {
        Count--;
        if (sWaiting.TryDequeue(out var next)) next.SetResult();
        else sIsTaken = false;
    }
}
