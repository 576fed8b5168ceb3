namespace Server.Tests.Rooms;

/// <summary>On a busy machine two who shake hands may lose their patience: then the caller calls again.</summary>
static class Persistence
{
    const int kMostTries = 5;

    /// <param name="call">Tells why the line was lost, if it was.</param>
    public static async Task<T> UntilLinked<T>(Func<Task<(T Caller, string? LostBecause)>> call)
    {
        for (int tries = 1; ; tries++)
        {
            var (caller, lostBecause) = await call();
            if (lostBecause is null) return caller;
            if (tries == kMostTries) throw new TimeoutException($"{caller} never got in: {lostBecause}");
        }
    }
}
