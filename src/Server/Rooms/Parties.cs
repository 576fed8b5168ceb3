namespace Server.Rooms;

/// <summary>
/// Friends whose room has closed, maybe with the server, by its code: where they meet again, the same one leads, and whom they had put out stays out.
/// </summary>
sealed class Parties
{
    readonly RoomWorld mWorld;
    readonly RoomLoop mLoop;
    readonly Dictionary<string, (PartyOfFriends Party, DateTimeOffset Until)> mByCode = [];

    public Parties(RoomWorld world, RoomLoop loop)
    {
        (mWorld, mLoop) = (world, loop);
        loop.Await(world.Accounts.PartiesAsync(), kept =>
        {
            foreach (var (code, party) in kept) mByCode.TryAdd(code, (new PartyOfFriends(party), Late));
        });
    }

    DateTimeOffset Late => mWorld.Now.AddSeconds(mWorld.Lobby.KeepSeat.Party);

    public PartyOfFriends? Of(string code) => mByCode.TryGetValue(code, out var closed) && closed.Until >= mWorld.Now ? closed.Party : null;

    public PartyOfFriends? Find(Predicate<PartyOfFriends> isMeant) => mByCode.Values.Select(closed => closed.Party).LastOrDefault(party => isMeant(party));

    /// <summary>The server may end in the next moment.</summary>
    public void Note(Room room)
    {
        if (room.Party is { HasNews: true, HasPlayed: true }) mLoop.Run(mWorld.Accounts.KeepPartyAsync(room.Code, room.Party.Keep()));
    }

    public void Closed(Room room)
    {
        foreach (string late in mByCode.Where(closed => closed.Value.Until < mWorld.Now).Select(closed => closed.Key).ToList())
        {
            mByCode.Remove(late);
            mLoop.Run(mWorld.Accounts.KeepPartyAsync(late, null));
        }
        if (room.Party.HasPlayed) mByCode[room.Code] = (room.Party, Late);
    }
}
