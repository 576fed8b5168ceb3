using System.Collections.Concurrent;

namespace Engine;

/// <summary>Runs posted calls and the code after an <c>await</c> on the main thread, once per frame.</summary>
sealed class MainThread : SynchronizationContext
{
    readonly ConcurrentQueue<(SendOrPostCallback Call, object? State)> mWaiting = new();
    readonly ManualResetEventSlim mPosted = new(initialState: false, spinCount: 0);
    readonly int mThreadId = Environment.CurrentManagedThreadId;

    internal bool IsCurrent => Environment.CurrentManagedThreadId == mThreadId;

    public override void Post(SendOrPostCallback d, object? state)
    {
        mWaiting.Enqueue((d, state));
        mPosted.Set();
    }

    public override void Send(SendOrPostCallback d, object? state)
    {
        if (IsCurrent)
        {
            d(state);
            return;
        }
        using var done = new ManualResetEventSlim();
        Post(_ =>
        {
            try { d(state); }
            finally { done.Set(); }
        }, state: null);
        done.Wait();
    }

    public override SynchronizationContext CreateCopy() => this;

    /// <summary>Waits until a call is posted, at most for the given time.</summary>
    internal void Rest(TimeSpan most) => mPosted.Wait(most);

    internal void RunWaiting()
    {
        // Reset before the calls are counted, so that Rest returns at once if another one is posted from here on.
        mPosted.Reset();
        // Calls that are posted meanwhile wait for the next frame.
        for (var count = mWaiting.Count; count > 0 && mWaiting.TryDequeue(out var next); count--)
        {
            try { next.Call(next.State); }
            catch (Exception error) { Log.Error(error); }
        }
    }
}
