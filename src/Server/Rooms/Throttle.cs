namespace Server.Rooms;

/// <summary>
/// Throttles changes that a player may send many times a second. The first one is applied at once; of those that follow within the interval, only the
/// last.
/// </summary>
/// <param name="interval">Seconds between two changes that are applied.</param>
sealed class Throttle(Room room, double interval)
{
    /// <summary>Seconds between two changes by a host to the room, and by a player to their own state.</summary>
    public const double RoomInterval = 0.25, PlayerInterval = 0.1;

    /// <summary>The latest change that waits to be applied; null if there is none.</summary>
    Action? mPending;

    /// <summary>The action that runs after the pending change, or by itself if there is none.</summary>
    Action? mFollowUp;

    /// <summary>Bill of the player who sent the latest change. They are charged for the work of applying it.</summary>
    Bill mPayer = Bill.OfServer;
    DateTimeOffset mNextChangeAt;

    /// <summary>True while a change or a follow-up waits. <see cref="Apply"/> is then scheduled already.</summary>
    bool IsWaiting => mPending is not null || mFollowUp is not null;

    /// <summary>Applies a change now or at the end of the interval. It replaces one that still waits.</summary>
    public void Take(Action change)
    {
        bool isScheduled = IsWaiting;
        mPending = change;
        mPayer = Bill.Current;
        ApplyWhenDue(isScheduled);
    }

    /// <summary>Runs an action after the pending change. If no change is pending, the action is throttled like one.</summary>
    public void Then(Action next)
    {
        bool isScheduled = IsWaiting;
        mFollowUp = next;
        if (isScheduled) return;
        mPayer = Bill.Current;
        ApplyWhenDue(isScheduled: false);
    }

    void ApplyWhenDue(bool isScheduled)
    {
        if (room.World.Now >= mNextChangeAt) Apply();
        else if (!isScheduled) room.Later.After((mNextChangeAt - room.World.Now).TotalSeconds, Apply);
    }

    void Apply()
    {
        // A later change may have been applied before this call was due.
        if (!IsWaiting) return;
        Action? change = mPending;
        Action? next = mFollowUp;
        mPending = null;
        mFollowUp = null;
        mNextChangeAt = room.World.Now.AddSeconds(interval);
        mPayer.RunAndCharge(() =>
        {
            change?.Invoke();
            next?.Invoke();
        });
    }
}
