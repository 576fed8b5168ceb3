namespace Client;

/// <summary>Counts the calls to the accounts that wait for an answer. They go side by side, or one after the other if a game is to repeat itself.</summary>
public static class CallsUnderWay
{
    static readonly Queue<TaskCompletionSource> sWaiting = new();
    static bool sIsTaken;

    public static bool OneByOne { get; set; }

    /// <summary>On the main thread, like all of this.</summary>
    public static int Count { get; private set; }

    internal static Task Begin()
    {
        Count++;
        if (!OneByOne || !sIsTaken)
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
