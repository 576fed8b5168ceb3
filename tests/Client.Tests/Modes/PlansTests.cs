using Engine;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using PlayerRole = Protocol.Rooms.PlayerRole;

namespace Client.Tests;

/// <summary>Icons on the map screens leave the names of the rooms readable.</summary>
public sealed class PlansTests : StagedHunt
{
    [Theory]
    [InlineData(GameMap.MANSION, "S1", "S2", "S3")]
    [InlineData(GameMap.PRISON, "JBS1", "JBS2", "JBS3")]
    public void A_devils_map_shows_all_rooms_and_sabotages(GameMap map, params string[] sabotages)
    {
        Enter(GameMode.MURDER_MYSTERY, journal: null, MakePlayer("Mop", PlayerRole.DEVIL, x: -1.5f), map: map);
        Room.Sabotages = [.. sabotages.Select(id => new Protocol.Rooms.Classic.Task { Id = id })];
        Room.Timers = TimersOf((TimerType.SABOTAGE_COOLDOWN, 20.5f));
        UIManager.Instance.QueuePush(ScreenId.SabotageScreenId);
        App.Advance(1);
        Assert.Equal([], FindFaults());
    }

    /// <summary>Puts the players into different rooms, then all of them into the smallest one. Some of the icons have a cap, and need more space.</summary>
    [Theory]
    [InlineData(GameMode.MURDER_MYSTERY, GameMap.MANSION)]
    [InlineData(GameMode.MURDER_MYSTERY, GameMap.PRISON)]
    [InlineData(GameMode.COPS_N_ROBBERS, GameMap.PRISON)]
    public void The_admin_map_shows_where_the_others_are(GameMode mode, GameMap map)
    {
        Enter(mode, journal: null, MakePlayer("Mop", PlayerRole.PUMBLE, x: -1.5f), map: map);
        Room.PlayersInclGameEnd!.AddRange(Enumerable.Range(1, 8).Select(number => MakePlayer($"Dot{number}", PlayerRole.PUMBLE, x: 0)));
        PublishEvent(new FullStateRefreshEvent());
        App.Advance(0.1f);
        UIManager.Instance.QueuePush(ScreenId.AdminScreenPopupId);
        List<string> faults = [];
        var all = MapThings.Layout!.Rooms;
        foreach (var differentRooms in all.Chunk(Room.Players.Count)) CheckWithPlayersIn(differentRooms);
        var smallest = all.MinBy(SizeOf)!;
        CheckWithPlayersIn(Enumerable.Repeat(smallest, Room.Players.Count));
        Assert.Equal([], faults);

        // Puts the first player into the first room, the second player into the second, and so on.
        void CheckWithPlayersIn(IEnumerable<Maps.DisplayRoomNameScript> rooms)
        {
            foreach (var (player, room) in Room.Players.Zip(rooms))
            {
                player.Position = new(room.Icons.X, room.Icons.Y, ventId: null, hiddenAtId: null, Direction.LEFT, (int)PlayerState.Idle);
                Game.GetClassicFigure(player.Id)!.SpawnAt(room.Icons, withAnimation: false);
            }
            // The map is updated once a second.
            App.Advance(1.1f);
            faults.AddRange(FindFaults());
        }

        static float SizeOf(Maps.DisplayRoomNameScript room) => room.Area.Sum(part => part.Bounds.Width * part.Bounds.Height);
    }
}
