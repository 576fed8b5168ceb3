namespace Server.Rooms;

/// <summary>
/// Friends whose room has closed, maybe with the server: where they meet again, the same one leads, and whom they had put out stays out.
/// </summary>
sealed class Parties
{
    readonly RoomWorld mWorld;
    readonly RoomLoop mLoop;
    readonly IReadOnlyList<Room> mRooms;

    /// <summary>Who went apart last is last.</summary>
    readonly List<(PartyOfFriends Party, DateTimeOffset Until)> mClosed = [];

    public Parties(RoomWorld world, RoomLoop loop, IReadOnlyList<Room> rooms)
    {
        (mWorld, mLoop, mRooms) = (world, loop, rooms);
        loop.Await(world.Accounts.PartiesAsync(), kept => mClosed.InsertRange(0, kept.Select(party => (new PartyOfFriends(party.Key, party.Value), Late))));
    }

    DateTimeOffset Late => mWorld.Now.AddSeconds(mWorld.Lobby.KeepSeat.Party);

    public PartyOfFriends? Of(string code) => Find(party => party.MeetsAt(code));

    public PartyOfFriends? Find(Predicate<PartyOfFriends> isMeant) => mClosed.FindLast(closed => isMeant(closed.Party) && !IsForgotten(closed)).Party;

    /// <summary>The server may end in the next moment.</summary>
    public void Note(Room room)
    {
        if (room.Party is { HasNews: true, HasPlayed: true }) mLoop.Run(mWorld.Accounts.KeepPartyAsync(room.Party.FirstCode, room.Party.Keep()));
    }

    public void Closed(Room room)
    {
        if (room.Party.HasPlayed)
        {
            mClosed.RemoveAll(closed => closed.Party == room.Party);
            mClosed.Add((room.Party, Late));
        }
        foreach (var late in mClosed.FindAll(IsForgotten))
        {
            mClosed.Remove(late);
            mLoop.Run(mWorld.Accounts.KeepPartyAsync(late.Party.FirstCode, null));
        }
    }

    /// <summary>Nobody has come back in time.</summary>
    bool IsForgotten((PartyOfFriends Party, DateTimeOffset Until) closed) =>
        closed.Until < mWorld.Now && !mRooms.Any(room => room.Party == closed.Party);
}
