namespace Server;

/// <summary>
/// Runs the TLS handshakes of new connections, which cost more than calls, on a few threads of its own. Otherwise all players would wait for them.
/// Callers whose household has just connected again and again come last.
/// </summary>
public sealed class HandshakeQueue : IDisposable
{
    const int kThreads = 2;

    readonly FairQueue mQueue = new();

    public HandshakeQueue()
    {
        for (int i = 0; i < kThreads; i++) mQueue.Serve("Handshakes");
    }

    /// <summary>Begins a handshake on one of the threads when it is the caller's turn. The returned task completes with that of the handshake.</summary>
    /// <param name="handshake">
    /// The handshake with a caller who has already sent something, so that the thread doesn't have to wait. The task may go on to serve the connection: the
    /// thread is free as soon as the task first waits.
    /// </param>
    public Task RunAsync(Bill caller, Func<Task> handshake) => mQueue.AskAsync(caller, handshake).Unwrap();

    public void Dispose() => mQueue.Close();
}
