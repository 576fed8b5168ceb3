namespace Server.Rooms;

/// <summary>Fills a lobby with bots, which join one after the other.</summary>
abstract class Arrivals(Room room)
{
    IReadOnlyList<RoomPlayer>? mPeople;
    Schedule.Entry? mNext;

    /// <summary>True while another bot is due to join.</summary>
    public bool IsFilling { get; private set; }

    /// <summary>True while the room needs more players.</summary>
    protected abstract bool TakesMore { get; }

    /// <summary>Chooses one of the bots and gives it a seat.</summary>
    protected abstract void LetIn(IReadOnlyList<RoomPlayer> people);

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
        if (mPeople is null)
        {
            LoadPeople();
            return;
        }
        IsFilling = TakesMore;
        if (!IsFilling) return;
        LetIn(mPeople);
        FillAfter(room.Pace.BotEvery);
    }

    void LoadPeople()
    {
        room.Loop.Await(room.World.Accounts.GetBotsAsync(), FillWith, otherwise: () => FillAfter(room.Pace.FillWithBotsAfter));

        void FillWith(IReadOnlyList<RoomPlayer> people)
        {
            mPeople = people;
            Fill();
        }
    }
}
