using System.Numerics;
using Arena;
using Engine;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Tarsel;

namespace Client.Tests;

public sealed class DollsHouseTests : IDisposable
{
    readonly TestGame mGame = TestGame.BeforeTest();

    public DollsHouseTests()
    {
        LocalStorage.InitializeProvider();
        GameManager.GetInstance().configData = new GameConfigData();
    }

    public void Dispose() => mGame.Dispose();

    [Theory]
    [InlineData(GameMap.MANSION, "map_mansion", "GRAND HALL")]
    [InlineData(GameMap.PRISON, "map_jb", "COMMON ROOM")]
    [InlineData(GameMap.SQUID_ISLAND, "map_squid_island", "VIP ZONE")]
    public void Signs_on_the_plan_lie_in_the_rooms_of_their_things(GameMap map, string things, string room)
    {
        GameManager.GetInstance().GameData.Game = new Game { GameSettings = new() { Map = map } };
        var place = new Node("Map");
        place.Add<MapView>().Map = $"{map}";
        Content.Get<Template>(things)!.Make(place);
        App.Advance(0.1f);
        var house = Content.Get<Template>("DollsHouse")!.Make().Get<DollsHouse>()!;

        Assert.Contains(room, house.Plan.GetAllBelow<Label>().Select(name => name.Text));
        var strays = ActionableObjectManager.gameTaskList.Where(thing => !thing.IsIn(RoomAt(house.PlaceOfIcon(thing.Node.WorldPosition, 62))));
        Assert.Equal([], strays.Select(thing => $"{thing.buttonType} {thing.sTaskId}"));
        Assert.True(ActionableObjectManager.gameTaskList.Count > 5);
    }

    static int RoomAt(Vector2 placeOnPlan)
    {
        var (zero, one) = (DollsHouse.PlaceOf(default), DollsHouse.PlaceOf(Vector2.One));
        return MapThings.RoomAt((placeOnPlan - zero) / (one - zero))?.eRoomId ?? -1;
    }
}
