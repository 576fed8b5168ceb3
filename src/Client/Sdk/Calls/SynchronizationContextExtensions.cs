namespace Client;

/// <summary>Makes synchronization contexts awaitable. The code after the <c>await</c> runs in the context.</summary>
public static class SynchronizationContextExtensions
{
    public static SynchronizationContextAwaiter GetAwaiter(this SynchronizationContext context) => new(context);
}
