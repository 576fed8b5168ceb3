namespace Server.Rooms;

/// <summary>
/// Where friends are who came together, and who they are, by any code of their evening. Those whose room has closed, maybe with the server, it remembers:
/// where they meet again the same one leads, and whom he had put out stays out.
/// </summary>
sealed class Parties
{
    readonly RoomWorld mWorld;
    readonly RoomLoop mLoop;
    readonly List<Room> mRooms;

    /// <summary>Who went apart last is last.</summary>
    readonly List<(PartyOfFriends Party, DateTimeOffset Until)> mClosed = [];

    public Parties(RoomWorld world, RoomLoop loop, List<Room> rooms)
    {
        (mWorld, mLoop, mRooms) = (world, loop, rooms);
        loop.Await(world.Accounts.PartiesAsync(), kept => mClosed.InsertRange(0, kept.Select(party => (new PartyOfFriends(party.Key, party.Value), Late))));
    }

    DateTimeOffset Late => mWorld.Now.AddSeconds(mWorld.Lobby.KeepSeat.Party);

    /// <summary>Who meets at this code, and in which room they are by now: in none if they are apart.</summary>
    /// <param name="seeker">He looks for those with whom he was. Nobody if he was called by whoever has opened that very room, and so comes to him.</param>
    public (PartyOfFriends? Party, Room? Room) At(string code, RoomPlayer? seeker = null)
    {
        // A party on its way has two rooms with this code: the one that it goes to came last.
        Room? own = mRooms.FindLast(room => room.Code == code);
        if ((own?.Party ?? Remembered(party => party.MeetsAt(code))) is not { } party) return default;
        if (own?.Leader is { } host && (own.IsApart || (seeker is null && !own.OnlyStandsIn(host.Account!)))) return (party, own);
        if (VisitedBy(party) is { } visited) return (party, visited);
        // Their leader waits for them elsewhere, and they have not begun without him.
        if (own is not ({ IsPlaying: true } or { IsApart: true }) && LedBy(party, seeker) is { } led && led.Code != code) return (party, led);
        return (party, own ?? AnyOf(party, seeker));
    }

    /// <summary>Those who met at this code have no room any more, but their leader is with friends from whom they had parted.</summary>
    public Room? JoinedBy(PartyOfFriends party, string code, RoomPlayer player)
    {
        if (party.HasPutOut(player, party.MasterOf(code, host: null))) return null;
        return mRooms.Find(room => room.Party.WasOneWith(party) && room.Visitors.Any(visitor => party.IsLedBy(visitor.Account!)) && !room.HasKicked(player));
    }

    /// <summary>
    /// Whoever opens another room takes these along, if he leads them or none of them is anywhere by now: their earlier codes lead there, too.
    /// </summary>
    public PartyOfFriends? Behind(RoomPlayer account) =>
        mRooms.FindLast(room => room.Party.IsLedBy(account) && room.Party.HaveMet)?.Party
        ?? Remembered(party => party.IsLedBy(account) || (party.Has(account) && VisitedBy(party) is null && AnyOf(party) is null));

    /// <summary>He is at home, in another match, or his game has ended: nobody has to wait for him any more.</summary>
    public void ReadsNoMore(string playerId)
    {
        foreach (Room room in mRooms) room.Party.ReadsNoMore(playerId);
        foreach (var closed in mClosed) closed.Party.ReadsNoMore(playerId);
    }

    /// <summary>He asks for somebody whom he may have put out: wherever he decides, that one may come again.</summary>
    public void Forgive(string master, string playerId)
    {
        foreach (Room room in mRooms) room.Forgive(master, playerId);
        foreach (var closed in mClosed) closed.Party.Forgive(master, playerId);
    }

    /// <summary>They play in a friend's own room while others are with their leader: from now on these are two parties, and each finds back to his.</summary>
    public void Part(Room room)
    {
        if (!room.IsApart) return;
        bool areOthersElsewhere = VisitedBy(room.Party) is not null || mRooms.Exists(other => other.Party == room.Party && other.Code != room.Code);
        if (areOthersElsewhere) room.Party = room.Party.Part(room.Code);
    }

    /// <summary>The server may end in the next moment.</summary>
    public void Note(Room room)
    {
        if (room.IsPlaying) Part(room);
        if (room.Party is { HasNews: true, HaveMet: true }) mLoop.Run(mWorld.Accounts.KeepPartyAsync(room.Party.FirstCode, room.Party.Keep()));
    }

    public void Closed(Room room)
    {
        if (room.Party.HaveMet)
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

    /// <summary>Among strangers, for one match.</summary>
    Room? VisitedBy(PartyOfFriends party) => mRooms.Find(room => room.VisitingParties.Contains(party) && party.HasAny(room.PeopleIds));

    Room? LedBy(PartyOfFriends party, RoomPlayer? seeker) =>
        mRooms.FindLast(room => IsOf(party, room, seeker) && room.Leader?.Account is { } leader && party.IsLedBy(leader));

    Room? AnyOf(PartyOfFriends party, RoomPlayer? seeker = null) => mRooms.FindLast(room => IsOf(party, room, seeker));

    /// <summary>Whoever was put out there, but has played with others of them since, looks for those others.</summary>
    static bool IsOf(PartyOfFriends party, Room room, RoomPlayer? seeker) =>
        room.Party == party && (seeker is null || !party.Has(seeker) || !room.HasKicked(seeker));

    PartyOfFriends? Remembered(Predicate<PartyOfFriends> isMeant) => mClosed.FindLast(closed => isMeant(closed.Party) && !IsForgotten(closed)).Party;

    /// <summary>Nobody has come back in time.</summary>
    bool IsForgotten((PartyOfFriends Party, DateTimeOffset Until) closed) =>
        closed.Until < mWorld.Now && !mRooms.Any(room => room.Party == closed.Party);
}
