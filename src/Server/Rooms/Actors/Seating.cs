namespace Server.Rooms;

/// <summary>
/// Assigns the seats of an actor room. Friends who come together get seats on the same side if possible, since the sides become teams in some modes.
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
        int onSide = free.FindIndex(seat => LobbyRules.SideOf(seat) == side);
        return onSide >= 0 ? free[onSide] : free[0];
    }

    /// <summary>
    /// Chooses a side for a player: that of the friend whom they follow. Otherwise, private rooms and modes that keep players together prefer the side with
    /// the most players. Null if any side will do.
    /// </summary>
    public int? ChooseSide(string friendId)
    {
        if (SideOf(friendId) is { } friendSide) return friendSide;
        bool isForCompany = room.World.Modes[room.Plan.Mode].IsForCompany;
        if (room.IsPublic && !isForCompany) return null;
        var playersBySide = room.Players.Where(o => !o.IsBot).GroupBy(SideOf);
        if (playersBySide.MaxBy(side => side.Count()) is { } most) return most.Key;
        // The first player gets a random side, which the next ones will join.
        return isForCompany ? LobbyRules.SideOf(room.World.Chance.Next(MaxPlayers)) : null;
    }

    /// <summary>The side on which the player sits; null for spectators and players who aren't here.</summary>
    public int? SideOf(string playerId) => room.OfAccount(playerId) is { IsSpectator: false } player ? SideOf(player) : null;

    /// <summary>Makes room for a player, if possible on the given side, by removing bots.</summary>
    /// <returns>A bot that must be seated again after the player; null if there is none.</returns>
    public Occupant? MakeRoom(int? side)
    {
        if (IsFull && SpareBot(side) is { } spare) room.Remove(spare);
        // Without a bot to remove, the room is still full.
        if (IsFull || side is not { } wanted) return null;
        // If only other sides have a free seat, a bot can move there.
        Occupant? moved = BotOnFullSide(wanted);
        if (moved is not null) room.Remove(moved);
        return moved;
    }

    /// <summary>
    /// The bot to remove when its seat is needed: preferably one on the given side or, without a side, on the one with the fewest players. Null if there
    /// are no bots.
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
