using System.Collections.Concurrent;

namespace Engine;

/// <summary>Where <c>await</c>s and posted calls wait for step 6 of a frame.</summary>
sealed class MainThread : SynchronizationContext
{
    readonly ConcurrentQueue<(SendOrPostCallback Call, object? State)> mWaiting = new();
    readonly ManualResetEventSlim mCame = new(initialState: false, spinCount: 0);
    readonly int mThread = Environment.CurrentManagedThreadId;

    internal bool IsCurrent => Environment.CurrentManagedThreadId == mThread;

    public override void Post(SendOrPostCallback d, object? state)
    {
        mWaiting.Enqueue((d, state));
        mCame.Set();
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
        }, null);
        done.Wait();
    }

    public override SynchronizationContext CreateCopy() => this;

    /// <summary>Rests until something waits to be run, or so long.</summary>
    internal void Rest(TimeSpan most) => mCame.Wait(most);

    internal void RunWaiting()
    {
        mCame.Reset();
        for (var count = mWaiting.Count; count > 0 && mWaiting.TryDequeue(out var next); count--)
        {
            try { next.Call(next.State); }
            catch (Exception error) { Log.Error(error); }
        }
    }
}
