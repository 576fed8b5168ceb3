namespace Client;

/// <summary>Lets a context be awaited: what follows runs there.</summary>
public static class SynchronizationContextExtensions
{
    public static SynchronizationContextAwaiter GetAwaiter(this SynchronizationContext context) => new(context);
}
