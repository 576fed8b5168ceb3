using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Work that is finished in a later frame.</summary>
public class Job
{
    readonly TaskCompletionSource<object?> mDone = new();
    Action<Job>? mCompleted;

    internal Job() { }

    public bool IsDone { get; private set; }
    public bool Succeeded { get; private set; }
    public float Progress { get; internal set; }
    public object? Value { get; private set; }

    /// <summary>Runs in the step in which <see cref="IsDone"/> turns true; a handler added later runs in the next frame.</summary>
    public Action<Job>? Completed
    {
        get => mCompleted;
        set
        {
            if (IsDone) App.Post(() => Safely.Call(value, this));
            else mCompleted = value;
        }
    }

    /// <summary>What was loaded is no longer needed.</summary>
    public void Release() { }

    public TaskAwaiter GetAwaiter() => ((Task)mDone.Task).GetAwaiter();

    private protected Task<object?> Task => mDone.Task;

    internal void Finish(object? value, bool succeeded)
    {
        (IsDone, Succeeded, Progress, Value) = (true, succeeded, 1, value);
        var completed = mCompleted;
        mCompleted = null;
        Safely.Call(completed, this);
        mDone.TrySetResult(value);
    }
}
