namespace Server.Tests.Rooms;

/// <summary>Connects the clients of tests. If the connection is lost, tries again, since a busy machine can be too slow for the handshake.</summary>
static class Persistence
{
    const int kMaxTries = 5;

    /// <param name="call">Tries to connect, and returns why the connection was lost, if it was.</param>
    public static async Task<T> UntilLinked<T>(Func<Task<(T Caller, string? LostBecause)>> call)
    {
        for (int tries = 1; ; tries++)
        {
            var (caller, lostBecause) = await call();
            if (lostBecause is null) return caller;
            if (tries == kMaxTries) throw new TimeoutException($"{caller} never got in: {lostBecause}");
        }
    }
}
