namespace Server.Rooms;

/// <summary>
/// Assigns the seats of an actor room. Each side is a team or squad, and friends who come together get seats on the same side if possible.
/// </summary>
sealed class Seating(ActorRoom room)
{
    int MaxPlayers => room.Settings.maxPlayers;
    bool IsFull => room.Players.Count() >= MaxPlayers;

    /// <summary>Index of a free seat, on the given side if there is one. If all seats are taken, the index after the last player's.</summary>
    public int FreeSeat(int? side)
    {
        List<int> free = FreeSeats();
        if (free.Count == 0) return room.Players.Max(o => o.Seat) + 1;
        int there = free.FindIndex(seat => LobbyRules.SideOf(seat) == side);
        return free[Math.Max(there, 0)];
    }

    /// <summary>
    /// The side for a player: that of the friend whom they follow. Without one it is the side with the most players, in private rooms and in modes that keep
    /// players together. Null if it doesn't matter.
    /// </summary>
    public int? SideFor(string friendId)
    {
        if (SideOf(friendId) is { } friendSide) return friendSide;
        bool isForCompany = room.World.Modes[room.Plan.Mode].IsForCompany;
        if (room.IsPublic && !isForCompany) return null;
        if (room.Players.Where(o => !o.IsBot).GroupBy(SideOf).MaxBy(side => side.Count()) is { } most) return most.Key;
        return isForCompany ? LobbyRules.SideOf(room.World.Chance.Next(MaxPlayers)) : null;
    }

    public int? SideOf(string playerId) => room.OfAccount(playerId) is { IsSpectator: false } player ? SideOf(player) : null;

    /// <summary>Makes room for a player, if possible on the given side, by removing bots.</summary>
    /// <returns>A bot that must be seated again after the player; null if there is none.</returns>
    public Occupant? MakeRoom(int? side)
    {
        if (IsFull && SpareBot(side) is { } spare) room.Remove(spare);
        if (IsFull || side is not { } wanted || BotOnFullSide(wanted) is not { } moved) return null;
        room.Remove(moved);
        return moved;
    }

    /// <summary>
    /// The bot that a player replaces, preferably one on the given side or, without a side, on the one with the fewest players. Null if there are no bots.
    /// </summary>
    public Occupant? SpareBot(int? side = null)
    {
        List<Occupant> bots = [.. room.Players.Where(o => o.IsBot)];
        if (side is null) return bots.MinBy(bot => CountPlayers(SideOf(bot)));
        return bots.Find(bot => SideOf(bot) == side) ?? bots.FirstOrDefault();

        int CountPlayers(int side) => room.Players.Count(o => !o.IsBot && SideOf(o) == side);
    }

    /// <summary>A bot on this side, if the side has no free seat; otherwise null.</summary>
    Occupant? BotOnFullSide(int side)
    {
        bool hasFreeSeat = FreeSeats().Exists(seat => LobbyRules.SideOf(seat) == side);
        return hasFreeSeat ? null : room.Players.FirstOrDefault(o => o.IsBot && SideOf(o) == side);
    }

    List<int> FreeSeats() => [.. Enumerable.Range(0, MaxPlayers).Except(room.Players.Select(o => o.Seat))];

    static int SideOf(Occupant player) => LobbyRules.SideOf(player.Seat);
}
