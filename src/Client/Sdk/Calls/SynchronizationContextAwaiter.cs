using System.Runtime.CompilerServices;

namespace Client;

/// <summary>Awaiter that continues in a given context, or at once if that is the current one.</summary>
public readonly struct SynchronizationContextAwaiter(SynchronizationContext context) : INotifyCompletion
{
    static readonly SendOrPostCallback _postCallback = static action => ((Action)action!)();

    readonly SynchronizationContext _context = context;

    public bool IsCompleted => _context == SynchronizationContext.Current;

    public void OnCompleted(Action continuation) => _context.Post(_postCallback, continuation);

    public void GetResult()
    {
    }
}
