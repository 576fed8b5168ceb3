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

    IEnumerable<PartyOfFriends> All =>
        mRooms.Select(room => room.Party).Concat(mClosed.FindAll(closed => !IsForgotten(closed)).Select(closed => closed.Party));

    /// <summary>Who meets at this code.</summary>
    public PartyOfFriends? At(string code) => With(code)?.Party ?? mClosed.FindLast(closed => closed.Party.MeetsAt(code) && !IsForgotten(closed)).Party;

    /// <summary>This code leads to those who are in its room or, should all have left it, to where others of them are by now.</summary>
    public Room? Find(string code, RoomPlayer player)
    {
        Room? own = With(code);
        if (own?.Visitors.Count > 0) return own;
        return At(code) is { } party ? WhereAre(party, code, player) ?? own ?? JoinedBy(party, code, player) : null;
    }

    /// <summary>
    /// Some may be among strangers and others not. He comes to where his seat waits, else after those who have gone out from the room with this code,
    /// else to whoever has opened that, else to where most of them are in a room of their own.
    /// Whoever is in one of them, or was put out there but has been with others of them since, looks for those others.
    /// </summary>
    Room? WhereAre(PartyOfFriends party, string code, RoomPlayer player)
    {
        return mRooms.Where(room => (room.Party == party || HasHisSeat(room) || IsVisitedBy(party, room))
                && !IsIn(room, player.Id) && !(party.Has(player) && room.HasKicked(player)))
            .MaxBy(room => (HasHisSeat(room), room.Party != party && party.WentOutFrom.Code == code, IsIn(room, party.LeaderAt(code)),
                room.Party == party && room.Visitors.Count > 0, room.Visitors.Count));

        bool HasHisSeat(Room room) => room.VisitingParties.Contains(party) && room.Keeps(player);
    }

    /// <summary>
    /// Those who met at this code have no room any more, but whoever opened their first one has another of his own,
    /// or is with friends from whom they had parted.
    /// </summary>
    Room? JoinedBy(PartyOfFriends party, string code, RoomPlayer player)
    {
        if (party.HasPutOut(player, party.LeaderAt(code))) return null;
        string? host = party.LeaderAt(party.FirstCode);
        return mRooms.Find(room => (room.Party.WasOneWith(party) || room.Party.LeaderAt(room.Code) == host) && IsIn(room, host) && !room.HasKicked(player));
    }

    /// <summary>With whom he was last: if he opens another room they find him there, should nobody be where they were.</summary>
    public PartyOfFriends? LastOf(RoomPlayer account) =>
        All.Where(party => party.LastThere(account) > DateTimeOffset.MinValue).MaxBy(party => party.LastThere(account));

    public IReadOnlyList<string> PutOutBy(string master) => [.. All.SelectMany(party => party.PutOutBy(master))];

    /// <summary>He is at home, in another match, or his game has ended: nobody has to wait for him any more.</summary>
    public void ReadsNoMore(string playerId)
    {
        foreach (Room room in mRooms) room.Party.ReadsNoMore(playerId);
        foreach (var closed in mClosed) closed.Party.ReadsNoMore(playerId);
    }

    /// <summary>He has called somebody: no lock of his keeps that one out.</summary>
    public void AskFor(string master, string playerId)
    {
        Forgive(master, playerId);
        foreach (Room room in mRooms) room.Invite(master, playerId);
    }

    /// <summary>He wants to see somebody again whom he may have put out: wherever he decides, that one may come.</summary>
    public void Forgive(string master, string playerId)
    {
        foreach (Room room in mRooms) room.Forgive(master, playerId);
        foreach (var closed in mClosed) closed.Party.Forgive(master, playerId);
    }

    /// <summary>Some begin a match while others of them are elsewhere: from now on these are two parties, and each finds back to his.</summary>
    public void Part(Room room)
    {
        // a lone player, and whoever has stayed behind in their only room, still waits for the others
        if (room.Visitors.Count < 2 || room.Party.HasOneRoom || !AreElsewhere(room)) return;
        PartyOfFriends others = room.Party;
        room.Party = others.Part(room.Code);
        Keep(others);
    }

    /// <summary>Some of those who meet here are in another room, or among strangers.</summary>
    bool AreElsewhere(Room room) => mRooms.Exists(other => IsVisitedBy(room.Party, other))
        || mRooms.Exists(other => other.Party == room.Party && other.Code != room.Code && other.Visitors.Count > 0);

    /// <summary>The server may end in the next moment.</summary>
    public void Keep(PartyOfFriends party)
    {
        if (party is { HasNews: true, HasMembers: true }) mLoop.Run(mWorld.Accounts.KeepPartyAsync(party.FirstCode, party.Keep()));
    }

    public void Closed(Room room)
    {
        if (room.Party.HasMembers)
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

    /// <summary>Some of them are there among strangers, for one match.</summary>
    static bool IsVisitedBy(PartyOfFriends party, Room room) =>
        room.VisitingParties.Contains(party) && room.Visitors.Any(visitor => party.Has(visitor.Account!));

    static bool IsIn(Room room, string? playerId) => room.Visitors.Any(visitor => visitor.Account!.Id == playerId);

    /// <summary>A party on its way has two rooms with the same code: the one that it goes to came last.</summary>
    Room? With(string code) => mRooms.FindLast(room => room.Code == code);

    /// <summary>Nobody has come back in time.</summary>
    bool IsForgotten((PartyOfFriends Party, DateTimeOffset Until) closed) =>
        closed.Until < mWorld.Now && !mRooms.Any(room => room.Party == closed.Party);
}
