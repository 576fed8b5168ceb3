using Protocol.Rooms;

namespace Server.Rooms.Classic;

/// <summary>Fills a waiting classic room with bots, preferably with heroes that few others there play.</summary>
sealed class ClassicArrivals(ClassicRoom room) : Arrivals(room)
{
    protected override bool TakesMore => room.Status == GameStatus.LOBBY && room.Players.Count() < room.Settings.MinPlayersToAutoStart;

    protected override void LetIn(IReadOnlyList<RoomPlayer> bots)
    {
        if (room.ChooseBot(room.WithFittingNames(bots), CountAlike) is { } bot) room.AddBot(bot);
    }

    int CountAlike(RoomPlayer bot)
    {
        string hero = room.World.Heroes.BuildLooks(bot).BaseId;
        return room.Players.Count(s => room.World.Heroes.BuildLooks(s.Account).BaseId == hero);
    }
}
