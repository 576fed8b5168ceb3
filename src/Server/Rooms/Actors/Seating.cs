namespace Server.Rooms;

/// <summary>Who sits where in a room of actors. Each side is a team or squad: friends who came together get the places of one first.</summary>
sealed class Seating(ActorRoom room)
{
    int Most => room.Settings.maxPlayers;
    bool IsFull => room.Players.Count() >= Most;

    public int FreeSeat(int? side)
    {
        List<int> free = FreeSeats();
        if (free.Count == 0) return room.Players.Max(o => o.Seat) + 1;
        int there = free.FindIndex(seat => LobbyRules.SideOf(seat) == side);
        return free[Math.Max(there, 0)];
    }

    /// <summary>Beside the friend whom he follows. In a private room all are friends, also of somebody who has only typed its code.</summary>
    public int? SideFor(string friendId)
    {
        if (SideOf(friendId) is { } his) return his;
        bool isForCompany = room.World.Modes[room.Plan.Mode].IsForCompany;
        if (room.IsPublic && !isForCompany) return null;
        if (room.Players.Where(o => !o.IsBot).GroupBy(SideOf).MaxBy(side => side.Count()) is { } most) return most.Key;
        return isForCompany ? LobbyRules.SideOf(room.World.Chance.Next(Most)) : null;
    }

    public int? SideOf(string playerId) => room.OfAccount(playerId) is { IsSpectator: false } player ? SideOf(player) : null;

    /// <summary>Bots give way to a person, also on the side that is his.</summary>
    /// <returns>One that must sit down again when he has his place.</returns>
    public Occupant? MakeRoom(int? side)
    {
        if (IsFull && SpareBot(side) is { } spare) room.Remove(spare);
        if (IsFull || side is not { } wanted || BotInTheWay(wanted) is not { } moved) return null;
        room.Remove(moved);
        return moved;
    }

    /// <summary>The bot that a person replaces, on the side where fewer people are if he wants none.</summary>
    public Occupant? SpareBot(int? side = null) => room.Players.Where(o => o.IsBot).OrderBy(bot => side is { } wanted
        ? Convert.ToInt32(SideOf(bot) != wanted)
        : room.Players.Count(o => !o.IsBot && SideOf(o) == SideOf(bot))).FirstOrDefault();

    /// <summary>Sits where a friend of somebody on that side belongs, while the other side has room.</summary>
    Occupant? BotInTheWay(int side) =>
        FreeSeats().Exists(seat => LobbyRules.SideOf(seat) == side) ? null : room.Players.FirstOrDefault(o => o.IsBot && SideOf(o) == side);

    List<int> FreeSeats() => [.. Enumerable.Range(0, Most).Except(room.Players.Select(o => o.Seat))];

    static int SideOf(Occupant player) => LobbyRules.SideOf(player.Seat);
}
