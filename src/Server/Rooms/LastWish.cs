namespace Server.Rooms;

/// <summary>
/// What a player may wish, or tell of himself, many times a second: the first time it is done at once, of those that follow too fast
/// to be seen the last.
/// </summary>
/// <param name="pace">Seconds between two changes that the whole room is told of.</param>
sealed class LastWish(Room room, double pace)
{
    /// <summary>Of what a host wishes for the room, and of what a player tells of himself.</summary>
    public const double OfRoom = 0.25, OfHimself = 0.1;

    Action? mWish, mNext;
    Bill mPayer = Bill.OfServer;
    DateTimeOffset mMayChange;

    public void Take(Action wish)
    {
        bool isFirst = mWish is null;
        mWish = wish;
        mPayer = Bill.Paying;
        if (room.World.Now >= mMayChange) Grant();
        else if (isFirst) room.Later.After((mMayChange - room.World.Now).TotalSeconds, Grant);
    }

    /// <summary>What builds on the wish is done after it, makes nobody hear of it sooner, and comes no oftener itself.</summary>
    public void Then(Action next)
    {
        mNext = next;
        if (mWish is null) Take(() => { });
    }

    void Grant()
    {
        // it may have been done already when its time comes
        if (mWish is not { } wish) return;
        Action? next = mNext;
        (mWish, mNext) = (null, null);
        mMayChange = room.World.Now.AddSeconds(pace);
        mPayer.Pay(() =>
        {
            wish();
            next?.Invoke();
        });
    }
}
