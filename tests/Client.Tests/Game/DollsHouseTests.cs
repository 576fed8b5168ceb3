/*
 * Builds the objects of a map and the plan of its house from templates, then checks where
 * DollsHouse puts icons and room names. Open sets the map in the game data, makes the objects and
 * returns the plan; the tests then read the objects from ActionableObjectManager.gameTaskList and
 * the rooms from MapThings. Positions come in two systems: DollsHouse.PlaceOf leads from the world
 * to the plan, while ToWorld and RoomAt lead back.
 */
using System.Numerics;
using Arena;
using Engine;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Tarsel;

namespace Client.Tests;

/// <summary>Positions of icons and room names on the plan of a house.</summary>
public sealed class DollsHouseTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test case, and this initializer runs before
    /// the constructor's body, which already needs the GameManager.
    /// </summary>
    readonly TestGame mGame = TestGame.BeforeTest();

    public DollsHouseTests()
    {
        LocalStorage.InitializeProvider();
        GameManager.GetInstance().configData = new GameConfigData();
    }

    public void Dispose() => mGame.Dispose();

    /// <param name="things">Template with the objects of the map.</param>
    /// <param name="room">Name of one of the rooms.</param>
    [Theory]
    [InlineData(GameMap.MANSION, "map_mansion", "GRAND HALL")]
    [InlineData(GameMap.PRISON, "map_jb", "COMMON ROOM")]
    [InlineData(GameMap.SQUID_ISLAND, "map_squid_island", "VIP ZONE")]
    public void Icons_on_the_map_are_in_the_rooms_of_their_objects(GameMap map, string things, string room)
    {
        var house = Open(map, things);
        Assert.Contains(room, house.Plan.GetAllBelow<Label>().Select(name => name.Text));
        List<string> strays = [];
        foreach (var thing in ActionableObjectManager.gameTaskList)
        {
            // With no others given, each icon is placed as if it were alone on the plan.
            var icon = house.PlaceOfIcon(thing.Node.WorldPosition, size: new(62), others: []);
            if (!thing.IsIn(RoomAt(icon))) strays.Add($"{thing.buttonType} {thing.sTaskId}");
        }
        Assert.Equal([], strays);
        // Without a minimum of six objects, an empty list would pass the loop above unchecked.
        Assert.True(ActionableObjectManager.gameTaskList.Count > 5);
    }

    /// <summary>Checks the names first without the icon of the player's head, and then with the head in each room, since the head pushes names aside.</summary>
    [Theory]
    [InlineData(GameMap.MANSION, "map_mansion")]
    [InlineData(GameMap.PRISON, "map_jb")]
    [InlineData(GameMap.SQUID_ISLAND, "map_squid_island")]
    public void Room_names_on_the_map_are_neither_cut_off_nor_overlapping(GameMap map, string things)
    {
        var house = Open(map, things);
        var names = house.Plan.GetAllBelow<Label>();
        // ToList copies the positions now. A lazy query would read them again later, after the
        // head has pushed names aside.
        var places = names.Select(name => name.Rect.Position).ToList();
        var faults = new HashSet<string>();
        Compare("no room");
        foreach (var room in MapThings.Layout!.Rooms)
        {
            // Puts the names back to where they were without the head, so that shifts from one
            // room don't carry over to the next.
            foreach (var (name, place) in names.Zip(places)) name.Rect.Position = place;
            house.ShowMeAt(room.Icons);
            Compare(room.Name);
        }
        Assert.Equal([], faults);

        void Compare(string standsIn)
        {
            foreach (var (index, name) in names.Index())
            {
                if (name.Fitted is { CutsWords: true } or { Text: [.., '…'] }) faults.Add($"{name.Text} is cut");
                // Skipping the names up to this one compares each pair once: with three names 0-1,
                // 0-2 and 1-2.
                foreach (var other in names.Skip(index + 1))
                {
                    bool isCovered = DollsHouse.LettersOf(name).Overlaps(DollsHouse.LettersOf(other));
                    if (isCovered) faults.Add($"{name.Text} on {other.Text}, me in {standsIn}");
                }
            }
        }
    }

    [Fact]
    public void The_map_icon_of_an_object_in_a_narrow_part_of_its_room_stays_beside_it()
    {
        const float iconSize = 62;
        var house = Open(GameMap.MANSION, "map_mansion");
        var harp = ActionableObjectManager.gameTaskList.First(thing => thing.sTaskId == "5").Node.WorldPosition;
        var icon = house.PlaceOfIcon(harp, new(iconSize), others: []);
        // Half an icon is 31, measured from the place where the object itself lies on the plan.
        Assert.InRange(Vector2.Distance(icon, DollsHouse.PlaceOf(harp)), 0, iconSize / 2);
    }

    [Fact]
    public void Two_map_icons_at_the_same_position_cover_neither_each_other_nor_the_room_name()
    {
        const float iconSize = 46;
        var house = Open(GameMap.PRISON, "map_jb");
        var name = house.Plan.GetAllBelow<Label>().Single(label => label.Text == "COMMON ROOM").Node;
        // PlaceOfIcon expects a world position, so the name's place is converted back. An icon
        // that nothing pushed aside would land right on the name.
        var underName = ToWorld(name.Rect!.Position);

        var first = new Node("Sign", house.Plan);
        first.Rect!.Size = new(iconSize);
        first.Rect.Position = house.PlaceOfIcon(underName, new(iconSize), others: []);
        var second = house.PlaceOfIcon(underName, new(iconSize), others: [first]);

        float[] apart = [Apart(first.Rect.Position, name.Rect.Position), Apart(second, name.Rect.Position), Apart(second, first.Rect.Position)];
        // Squares with a side of 46 are clear of each other from a distance of 46 on; one unit of
        // tolerance makes 45 enough.
        Assert.All(apart, distance => Assert.True(distance >= iconSize - 1, $"{distance}"));

        // The larger of the two axis distances counts, because squares are apart as soon as one
        // axis separates them: (0, 0) and (46, 10) give 46.
        static float Apart(Vector2 a, Vector2 b) => MathF.Max(MathF.Abs(a.X - b.X), MathF.Abs(a.Y - b.Y));
    }

    static DollsHouse Open(GameMap map, string things)
    {
        GameManager.GetInstance().GameData.Game = new Game { GameSettings = new() { Map = map } };
        var place = new Node("Map");
        place.Add<MapView>().Map = $"{map}";
        Content.Get<Template>(things)!.Make(place);
        App.Advance(0.1f);
        return Content.Get<Template>("DollsHouse")!.Make().Get<DollsHouse>()!;
    }

    /// <summary>Id of the room at a position on the plan; -1 if there is none.</summary>
    static int RoomAt(Vector2 placeOnPlan) => MapThings.RoomAt(ToWorld(placeOnPlan))?.eRoomId ?? -1;

    /// <summary>Converts a position on the plan to one in the world.</summary>
    static Vector2 ToWorld(Vector2 placeOnPlan)
    {
        var zero = DollsHouse.PlaceOf(default);
        var one = DollsHouse.PlaceOf(Vector2.One);
        // Undoes a PlaceOf that only scales and shifts each axis. If it maps (0, 0) to (10, 20)
        // and (1, 1) to (14, 16), the scale is (4, -4), and (18, 12) on the plan is (2, 2) in the
        // world.
        return (placeOnPlan - zero) / (one - zero);
    }
}
