namespace Server.Rooms;

/// <summary>Fills a lobby with bots, which join one after the other.</summary>
abstract class Arrivals(Room room)
{
    IReadOnlyList<RoomPlayer>? mBots;
    Schedule.Entry? mNext;

    /// <summary>True while another bot is scheduled to join, if it is still needed by then.</summary>
    public bool IsFilling { get; private set; }

    /// <summary>True while the room needs more players.</summary>
    protected abstract bool TakesMore { get; }

    /// <summary>Gives a seat to one of these bots, if any of them fits in.</summary>
    protected abstract void LetIn(IReadOnlyList<RoomPlayer> bots);

    public void FillAfter(double seconds)
    {
        IsFilling = true;
        mNext?.Cancel();
        mNext = room.Later.MoveOnAfter(seconds, Fill);
    }

    public void Stop()
    {
        IsFilling = false;
        mNext?.Cancel();
    }

    void Fill()
    {
        if (mBots is null) LoadBots();
        else AddNext(mBots);
    }

    void LoadBots()
    {
        room.Loop.Await(room.World.Accounts.GetBotsAsync(), Begin, otherwise: TryAgain);

        void Begin(IReadOnlyList<RoomPlayer> bots)
        {
            mBots = bots;
            // Loading goes on even after Stop. If the room needs no more players by now, no bot is added.
            AddNext(bots);
        }

        void TryAgain() => FillAfter(room.Pace.FillWithBotsAfter);
    }

    /// <summary>Adds a bot and schedules the next one, unless the room has enough players.</summary>
    void AddNext(IReadOnlyList<RoomPlayer> bots)
    {
        IsFilling = TakesMore;
        if (!IsFilling) return;
        LetIn(bots);
        FillAfter(room.Pace.BotEvery);
    }
}
