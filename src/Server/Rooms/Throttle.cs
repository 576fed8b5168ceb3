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

    /// <summary>The latest change that waits to be applied, and the action that runs after it.</summary>
    Action? mPending, mFollowUp;

    /// <summary>Bill of the player who sent the latest change. They are charged for the work of applying it.</summary>
    Bill mPayer = Bill.OfServer;
    DateTimeOffset mNextChangeAt;

    public void Take(Action change)
    {
        bool isFirst = mPending is null;
        mPending = change;
        mPayer = Bill.Current;
        if (room.World.Now >= mNextChangeAt) Apply();
        else if (isFirst) room.Later.After((mNextChangeAt - room.World.Now).TotalSeconds, Apply);
    }

    /// <summary>Runs an action after the pending change. If no change is pending, the action is throttled like one.</summary>
    public void Then(Action next)
    {
        mFollowUp = next;
        if (mPending is not null) return;
        // Apply runs the action after a change, so an empty change stands in. With Take(next), a change that follows soon would replace the action.
        Take(() => { });
    }

    void Apply()
    {
        // A later change may have been applied before this call was due.
        if (mPending is not { } change) return;
        Action? next = mFollowUp;
        mPending = null;
        mFollowUp = null;
        mNextChangeAt = room.World.Now.AddSeconds(interval);
        mPayer.RunAndCharge(() =>
        {
            change();
            next?.Invoke();
        });
    }
}
