namespace Server.Rooms;

/// <summary>Fills a waiting room with the game's people, who come one after the other.</summary>
abstract class Arrivals(Room room)
{
    IReadOnlyList<RoomPlayer>? mPeople;
    Schedule.Entry? mNext;

    /// <summary>The next one is on his way.</summary>
    public bool IsFilling { get; private set; }

    /// <summary>Somebody waits for them, and not enough are here.</summary>
    protected abstract bool TakesMore { get; }

    /// <summary>One of these comes in.</summary>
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
            AskWhoThereIs();
            return;
        }
        IsFilling = TakesMore;
        if (!IsFilling) return;
        LetIn(mPeople);
        FillAfter(room.Pace.BotEvery);
    }

    void AskWhoThereIs() => room.Loop.Await(room.World.Accounts.GetPeopleAsync(), people =>
    {
        mPeople = people;
        Fill();
    }, otherwise: () => FillAfter(room.Pace.FillWithBotsAfter));
}
