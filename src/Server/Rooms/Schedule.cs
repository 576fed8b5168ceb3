namespace Server.Rooms;

/// <summary>Actions that a room runs later, in the order of their times.</summary>
public sealed class Schedule(RoomWorld world)
{
    readonly PriorityQueue<Entry, (long Ticks, long Order)> mWaiting = new();
    long mOrder;

    /// <summary>Runs an action after some seconds. If it throws, the room goes on.</summary>
    public Entry After(double seconds, Action action) => MoveOnAfter(seconds, () => RoomLoop.Guarded(action));

    /// <summary>Runs an action without which the room, or somebody in it, would wait forever. If it throws, the room ends.</summary>
    public Entry MoveOnAfter(double seconds, Action step)
    {
        var entry = new Entry { At = world.Now + TimeSpan.FromSeconds(seconds), Action = step };
        mWaiting.Enqueue(entry, (entry.At.UtcTicks, mOrder));
        mOrder++;
        return entry;
    }

    public void Step()
    {
        DateTimeOffset now = world.Now;
        while (mWaiting.TryPeek(out Entry? entry, out _))
        {
            bool isCancelled = entry.Action is null;
            if (!isCancelled && entry.At > now) return;
            mWaiting.Dequeue();
            Action? action = entry.Action;
            // The caller may keep the entry. This lets the garbage collector free what the action refers to.
            entry.Action = null;
            action?.Invoke();
        }
    }

    /// <summary>An action that runs once, unless it is cancelled.</summary>
    public sealed class Entry
    {
        internal DateTimeOffset At { get; init; }
        internal Action? Action { get; set; }

        public void Cancel() => Action = null;
    }
}
