using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>A job with a result.</summary>
public class Job<T> : Job
{
    internal Job() { }

    /// <summary>The result once the job has succeeded.</summary>
    public new T? Value => base.Value is T value ? value : default;

    public new TaskAwaiter<T?> GetAwaiter() => Await().GetAwaiter();

    // Not through ContinueWith: code that awaits the job must go on in the same step of the frame, or at once if the job is already done.
    async Task<T?> Await()
    {
        object? result = await Completion;
        return result is T value ? value : default;
    }
}
