namespace Server.Rooms;

/// <summary>Friends whose room has closed, by its code: where they meet again, the same one leads, and whom they had put out stays out.</summary>
sealed class ClosedParties(RoomWorld world)
{
    readonly Dictionary<string, (PartyOfFriends Party, DateTimeOffset Until)> mByCode = [];

    public void Keep(Room room)
    {
        foreach (string late in mByCode.Where(closed => closed.Value.Until < world.Now).Select(closed => closed.Key).ToList()) mByCode.Remove(late);
        if (!room.IsPublic && room.Party.HasPlayed) mByCode[room.Code] = (room.Party, world.Now.AddSeconds(world.Lobby.KeepSeat.Party));
    }

    public PartyOfFriends? TakeUp(string code) => mByCode.Remove(code, out var closed) && closed.Until >= world.Now ? closed.Party : null;
}
