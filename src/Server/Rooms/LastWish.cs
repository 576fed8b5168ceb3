namespace Server.Rooms;

/// <summary>What a host may wish many times a second: the first time it is done at once, of those that follow too fast to be read the last.</summary>
sealed class LastWish(Room room)
{
    /// <summary>Seconds between two changes that the whole room is told of.</summary>
    const double kPace = 0.25;

    Action? mWish;
    Bill mPayer = Bill.OfServer;
    DateTimeOffset mNext;

    public void Take(Action wish)
    {
        bool isFirst = mWish is null;
        mWish = wish;
        mPayer = Bill.Paying;
        if (room.World.Now >= mNext) Grant();
        else if (isFirst) room.Later.After((mNext - room.World.Now).TotalSeconds, Grant);
    }

    /// <summary>Now at the latest: what comes next builds on it.</summary>
    public void Grant()
    {
        if (mWish is not { } wish) return;
        mWish = null;
        mNext = room.World.Now.AddSeconds(kPace);
        mPayer.Pay(wish);
    }
}
