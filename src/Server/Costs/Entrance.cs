namespace Server;

/// <summary>
/// Shakes hands with new callers, a few at a time and those last whose household has just called without end: it costs more than a call,
/// and on the threads of those who play already they would all wait for it.
/// </summary>
public sealed class Entrance : IDisposable
{
    const int kThreads = 2;

    readonly FairQueue mQueue = new();

    public Entrance()
    {
        for (int i = 0; i < kThreads; i++) mQueue.Serve("Entrance");
    }

    /// <param name="shakeHands">For a caller who has said his first word: the thread waits for nobody.</param>
    public Task GreetAsync(Bill caller, Func<Task> shakeHands) => mQueue.AskAsync(caller, shakeHands).Unwrap();

    public void Dispose() => mQueue.Close();
}
