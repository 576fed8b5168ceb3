namespace Server.Rooms;

/// <summary>
/// Finds parties of friends by the room codes that they have used. A party is remembered for a while after its room has closed, even if the server
/// restarts: when the friends meet again, they have the same leader, and kicked players stay out.
/// </summary>
sealed class Parties
{
    readonly RoomWorld mWorld;
    readonly RoomLoop mLoop;
    readonly List<Room> mRooms;

    /// <summary>Parties whose room has closed, the latest last, and until when each is remembered.</summary>
    readonly List<(PartyOfFriends Party, DateTimeOffset Until)> mClosed = [];

    public Parties(RoomWorld world, RoomLoop loop, List<Room> rooms)
    {
        mWorld = world;
        mLoop = loop;
        mRooms = rooms;
        loop.Await(world.Accounts.PartiesAsync(), saved =>
        {
            var parties = saved.Select(party => (new PartyOfFriends(code: party.Key, party.Value), ForgetAt));
            // Rooms may have closed while the saved parties were read. Their parties are the latest, so they stay at the end.
            mClosed.InsertRange(0, parties);
        });
    }

    /// <summary>Time until which a party is remembered if its room closes now.</summary>
    DateTimeOffset ForgetAt => mWorld.Now.AddSeconds(mWorld.Lobby.KeepSeat.Party);

    IEnumerable<PartyOfFriends> All =>
        mRooms.Select(room => room.Party).Concat(mClosed.FindAll(closed => !IsForgotten(closed)).Select(closed => closed.Party));

    /// <summary>The party that uses this room code; null if there is none.</summary>
    public PartyOfFriends? At(string code)
    {
        if (RoomWith(code) is { } room) return room.Party;
        // If there is none, this is the default pair, whose party is null.
        return mClosed.FindLast(closed => closed.Party.HasCode(code) && !IsForgotten(closed)).Party;
    }

    /// <summary>
    /// The room to which a code leads for this player: the room with that code or, if nobody is in it, the room where other members of the party are now.
    /// Null if the code leads nowhere.
    /// </summary>
    public Room? Find(string code, RoomPlayer player)
    {
        Room? own = RoomWith(code);
        if (own?.Visitors.Count > 0) return own;
        if (At(code) is not { } party) return null;
        // If the player can't follow the party, they get the empty room with this code. If that has closed, they follow the leader, who may be with other
        // friends now.
        return WherePartyIs(party, code, player) ?? own ?? WhereLeaderIs(party, code, player);
    }

    /// <summary>
    /// Finds where the party is: in a room of its own, or visiting a public one. Skips rooms where the player already is and, for a member of the party, rooms
    /// that have kicked this player.
    /// </summary>
    Room? WherePartyIs(PartyOfFriends party, string code, RoomPlayer player)
    {
        return mRooms.Where(MayEnter).MaxBy(Rank);

        bool MayEnter(Room room)
        {
            bool isOfParty = room.Party == party || KeepsSeat(room) || IsVisitedBy(party, room);
            if (!isOfParty || IsIn(room, player.Id)) return false;
            // Players who aren't members still find a room that has kicked them, and learn there that they were kicked.
            return !party.Has(player) || !room.HasKicked(player);
        }

        // How well a room suits the player. The first value in which two rooms differ decides between them.
        (bool KeepsSeat, bool IsPublicRoomOfCode, bool HasLeader, bool IsOwnAndInUse, int Visitors) Rank(Room room)
        {
            bool isOwn = room.Party == party;
            // If the party last went to a public room from the room with this code, the code leads to the public room.
            bool hasGoneOutFromCode = party.WentOutFrom.Code == code;
            bool isPublicRoomOfCode = !isOwn && hasGoneOutFromCode;
            bool hasLeader = IsIn(room, party.LeaderAt(code));
            bool isOwnAndInUse = isOwn && room.Visitors.Count > 0;
            return (KeepsSeat(room), isPublicRoomOfCode, hasLeader, isOwnAndInUse, room.Visitors.Count);
        }

        bool KeepsSeat(Room room) => room.VisitingParties.Contains(party) && room.HasSeatOf(player);
    }

    /// <summary>
    /// Finds the room where the leader of the party's first room is now. It must be the leader's own room, or belong to a party that was one with the given
    /// party before a split. Null if there is no such room, or if the player was kicked.
    /// </summary>
    Room? WhereLeaderIs(PartyOfFriends party, string code, RoomPlayer player)
    {
        // Each leader's kicks count only in that leader's rooms, and the room with this code may have another leader than the first room.
        if (party.HasKicked(player, party.LeaderAt(code))) return null;
        string? leaderId = party.LeaderAt(party.FirstCode);
        return mRooms.Find(room => IsOfFriends(room) && IsIn(room, leaderId) && !room.HasKicked(player));

        bool IsOfFriends(Room room) => room.Party.LeaderAt(room.Code) == leaderId || room.Party.WasOneWith(party);
    }

    /// <summary>The party that the player was last with. A new room of the player becomes a room of that party, so that friends find it.</summary>
    public PartyOfFriends? LastOf(RoomPlayer account)
    {
        return All.Where(IsTimeKnown).MaxBy(party => party.LastThere(account));

        // The time is unknown if the player has only watched, or hasn't been there since the party was split off from another one.
        bool IsTimeKnown(PartyOfFriends party) => party.LastThere(account) != default;
    }

    public IReadOnlyList<string> KickedBy(string leaderId) => [.. All.SelectMany(party => party.KickedBy(leaderId))];

    /// <summary>Notes that a player has left the match results, so that friends no longer wait for them.</summary>
    public void LeaveResults(string playerId)
    {
        foreach (Room room in mRooms) room.Party.LeaveResults(playerId);
        foreach (var closed in mClosed) closed.Party.LeaveResults(playerId);
    }

    /// <summary>Opens the leader's rooms to a player whom the leader has invited, even if the rooms are locked or have kicked the player.</summary>
    public void Invite(string leaderId, string playerId)
    {
        LiftKicks(leaderId, playerId);
        foreach (Room room in mRooms) room.Invite(leaderId, playerId);
    }

    /// <summary>Lets a kicked player return to the rooms of this leader.</summary>
    public void LiftKicks(string leaderId, string playerId)
    {
        foreach (Room room in mRooms) room.LiftKick(leaderId, playerId);
        foreach (var closed in mClosed) closed.Party.LiftKick(leaderId, playerId);
    }

    /// <summary>Splits a party in two if some members begin a match while others are in another room.</summary>
    public void SplitIfApart(Room room)
    {
        // A single player stays with the party. A party with only one room code can't be split, since each group needs a code of its own.
        if (room.Visitors.Count < 2 || room.Party.HasOneRoom || !AreElsewhere(room)) return;
        // This room gets a new party. The old one stays with the others.
        PartyOfFriends others = room.Party;
        room.Party = others.SplitOff(room.Code);
        // The party of each room is saved after the room's step. But the others may have no room of their own now, if they are guests in a public one.
        SaveIfChanged(others);
    }

    /// <summary>True if members of the room's party are in another room, private or public.</summary>
    bool AreElsewhere(Room room)
    {
        return mRooms.Exists(other => IsVisitedBy(room.Party, other) || IsOtherOwnRoom(other));

        bool IsOtherOwnRoom(Room other) => other.Party == room.Party && other.Code != room.Code && other.Visitors.Count > 0;
    }

    /// <summary>Saves a party that has changed. This can't wait, since the server may stop at any time.</summary>
    public void SaveIfChanged(PartyOfFriends party)
    {
        if (party is { HasNews: true, HasMembers: true }) mLoop.Run(mWorld.Accounts.KeepPartyAsync(party.FirstCode, party.Keep()));
    }

    /// <summary>
    /// Called when a room is removed, unless its party already has the next room. Remembers the party, and forgets parties whose time is over.
    /// </summary>
    public void Closed(Room room)
    {
        if (room.Party.HasMembers)
        {
            mClosed.RemoveAll(closed => closed.Party == room.Party);
            mClosed.Add((room.Party, ForgetAt));
        }
        foreach (var expired in mClosed.FindAll(IsForgotten))
        {
            mClosed.Remove(expired);
            // Null deletes the saved party.
            mLoop.Run(mWorld.Accounts.KeepPartyAsync(expired.Party.FirstCode, party: null));
        }
    }

    /// <summary>True if members of the party are in this public room for one match.</summary>
    static bool IsVisitedBy(PartyOfFriends party, Room room) =>
        room.VisitingParties.Contains(party) && room.Visitors.Any(visitor => party.Has(visitor.Account!));

    static bool IsIn(Room room, string? playerId) => room.Visitors.Any(visitor => visitor.Account!.Id == playerId);

    /// <summary>The newest room with this code. While a party moves to its next room, the old and the new room have the same code.</summary>
    Room? RoomWith(string code) => mRooms.FindLast(room => room.Code == code);

    /// <summary>True if the party's time is over and none of its rooms is open again.</summary>
    bool IsForgotten((PartyOfFriends Party, DateTimeOffset Until) closed) =>
        closed.Until < mWorld.Now && !mRooms.Any(room => room.Party == closed.Party);
}
