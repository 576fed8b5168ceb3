using System.Collections.Concurrent;

namespace Server.Rooms;

/// <summary>What one sender has for the rooms' thread, in its order; senders take turns there, so nobody waits behind a talkative one.</summary>
public sealed class Mailbox
{
    readonly ConcurrentQueue<Action> mWaiting = new();
    int mIsListed;

    /// <summary>Answers whether the box now has to be put on the list of those that hold something.</summary>
    internal bool Add(Action action)
    {
        mWaiting.Enqueue(action);
        return IsToBeListed();
    }

    internal bool TryTake([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out Action? action) => mWaiting.TryDequeue(out action);

    /// <summary>The box was taken off the list; answers whether it goes back there.</summary>
    internal bool IsStillFull()
    {
        Volatile.Write(ref mIsListed, 0);
        return !mWaiting.IsEmpty && IsToBeListed();
    }

    bool IsToBeListed() => Interlocked.Exchange(ref mIsListed, 1) == 0;
}
