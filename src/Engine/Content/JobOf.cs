using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>A job that brings something; a failed one brings null.</summary>
public class Job<T> : Job
{
    internal Job() { }

    public new T? Value => base.Value is T value ? value : default;

    public new TaskAwaiter<T?> GetAwaiter() => Await().GetAwaiter();

    // the continuation must run in the same step, so no further task may lie between when it is done already
    async Task<T?> Await() => await Task is T value ? value : default;
}
