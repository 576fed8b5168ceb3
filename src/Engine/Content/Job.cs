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

    /// <summary>Called as soon as <see cref="IsDone"/> is true. A handler that is set later is called through <see cref="App.Post"/>.</summary>
    public Action<Job>? Completed
    {
        get => mCompleted;
        set
        {
            if (IsDone) App.Post(() => Safely.Call(value, this));
            else mCompleted = value;
        }
    }

    /// <summary>Does nothing, since content needn't be released.</summary>
    public void Release() { }

    public TaskAwaiter GetAwaiter() => ((Task)mDone.Task).GetAwaiter();

    private protected Task<object?> Task => mDone.Task;

    internal void Finish(object? value, bool succeeded)
    {
        IsDone = true;
        Succeeded = succeeded;
        Progress = 1;
        Value = value;
        var completed = mCompleted;
        // A handler that is added later is set together with those that are still here, and all of them would be called again.
        mCompleted = null;
        Safely.Call(completed, this);
        mDone.TrySetResult(value);
    }
}
