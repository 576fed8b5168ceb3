namespace Server;

/// <summary>
/// Runs the TLS handshakes of new connections, which cost more than calls, on a few threads of its own. Otherwise all players would wait for them.
/// Callers whose household has just connected again and again come last.
/// </summary>
public sealed class Entrance : IDisposable
{
    const int kThreads = 2;

    readonly FairQueue mQueue = new();

    public Entrance()
    {
        for (int i = 0; i < kThreads; i++) mQueue.Serve("Entrance");
    }

    /// <param name="shakeHands">The handshake with a caller who has already sent something, so that the thread doesn't have to wait.</param>
    public Task GreetAsync(Bill caller, Func<Task> shakeHands) => mQueue.AskAsync(caller, shakeHands).Unwrap();

    public void Dispose() => mQueue.Close();
}
