using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Work that the main thread does later, such as loading content or a scene.</summary>
public class Job
{
    readonly TaskCompletionSource<object?> mDone = new();
    Action<Job>? mCompleted;

    internal Job() { }

    public bool IsDone { get; private set; }
    public bool Succeeded { get; private set; }
    public float Progress { get; internal set; }
    public object? Value { get; private set; }

    /// <summary>Called as soon as <see cref="IsDone"/> is true. A handler that is added later is called through <see cref="App.Post"/>.</summary>
    public event Action<Job>? Completed
    {
        add
        {
            if (IsDone) App.Post(() => Safely.Call(value, this));
            else mCompleted += value;
        }
        remove => mCompleted -= value;
    }

    /// <summary>Does nothing, since content needn't be released.</summary>
    public void Release() { }

    public TaskAwaiter GetAwaiter() => ((Task)mDone.Task).GetAwaiter();

    /// <summary>Completes with the value when the job is done.</summary>
    private protected Task<object?> Completion => mDone.Task;

    internal void Finish(object? value, bool succeeded)
    {
        IsDone = true;
        Succeeded = succeeded;
        Progress = 1;
        Value = value;
        Safely.Call(mCompleted, this);
        // The job may be kept for long, and must not keep its handlers in memory.
        mCompleted = null;
        mDone.TrySetResult(value);
    }
}
