using System.Numerics;
using Engine;
using QZ.Core.Maps;
using VelMora.Core;
using VelMora.Core.Models;

namespace Client.Tests;

public sealed class DecoratedRoomTests : IDisposable
{
    const string kTable = "IGD-008", kFloor = "IGFT-004";

    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void A_room_layout_is_saved_as_it_was_loaded_and_its_slots_are_numbered()
    {
        const string floor = "100:-8,2,0:0,0,90:floor:flr:FF0000FF:tile_flr1:flr1;";
        const string tables = "104:1,1,0:0,0,0:furniture:tble::spot:;104:3,1,0:0,0,0:furniture:tble::spot:;";
        var layer = new CustomMap();
        layer.Deserialize(floor + tables);
        Assert.Equal(floor + tables, layer.Serialize(excludeMaps: null));
        Assert.Equal(tables, layer.Serialize(excludeMaps: [MapTileType.Floor]));

        // Layers are separated by &. Two of them are empty here.
        var mapping = CustomMapManager.LoadMap($"{floor}&&{tables}&")!;
        Assert.True(mapping["100_flr"].Single().isTiled);
        Assert.Equal([1, 2], mapping["104_tble"].Select(cell => cell.slot));
        Assert.Null(CustomMapManager.LoadMap("no room"));
    }

    [Theory]
    [InlineData("slot_lb_tble_2", 2)]
    [InlineData("slot_lb_tble", 1)]
    [InlineData("slot_lb_tble_77", 1)]
    [InlineData("slot_lb_tble_x", 1)]
    public void A_prop_stands_in_the_slot_that_its_key_names_or_in_the_first(string key, int slot)
    {
        var room = RoomOf($$"""{"{{key}}":"{{kTable}}","slot_lb_sofa_1":"no such prop","odd":5}""");
        Assert.Equal(slot, room.GetEquippedTiles(shouldResetMapCollection: false)!.Single().slot);

        // Nobody is signed in, so the second table can't be saved, and is removed again.
        room.EquipMapItem(kTable, callback: null, raiseMapUpdateEvent: true);
        Assert.Equal(slot, room.GetEquippedTiles(shouldResetMapCollection: false)!.Single().slot);

        // The room has two slots for tables. Without a key, the table gets the free one.
        Assert.True(room.CanPlaceItem(kTable));
        room.EquipMapItem(room.GetDefaultDetailsForItem(kTable, key: "")!);
        Assert.False(room.CanPlaceItem(kTable));
    }

    [Fact]
    public void A_room_is_drawn_redrawn_and_saved_without_leaving_old_props_behind()
    {
        var room = RoomOf($$"""{"slot_lb_flr":"{{kFloor}}","slot_lb_tble_2":"{{kTable}}"}""");
        var grid = Content.Get<Template>("CustomRoom")!.Make();
        var painter = new MapTileManager(grid, excludedMaps: [MapTileType.GhostBarrier], room);
        painter.LoadMap(room.GetCurrentTileMapping(), showPlaceholder: false);
        painter.LoadMap(room.GetCurrentTileMapping(), showPlaceholder: false);
        App.Advance(1);

        // The floor of the layout has ten rows of sixteen tiles.
        Assert.Equal(16 * 10, painter.GetTilemap(MapTileType.Floor)!.Cells.Count());
        var table = room.GetCurrentTileMapping()["104_tble"][1].cellPosition;
        Assert.Equal(new Vector2(table.x, table.y), painter.GetTilemap(MapTileType.Prop)!.Node.Children.Single().Position);
        Assert.Equal(new() { ["slot_lb_flr"] = kFloor, ["slot_lb_tble_2"] = kTable }, painter.GetCurrentLobbyItems());

        // The floor is drawn beyond the layout, because a tall window shows more of it. The first cell belongs to the lowest row of the layout.
        var floor = painter.GetTilemap(MapTileType.Floor)!;
        int belowLayout = floor.Cells.First().Position.y - 1;
        Assert.NotNull(floor.At(0, belowLayout));
        painter.ClearTileMap();
        Assert.Null(floor.At(0, belowLayout));
    }

    [Fact]
    public void No_spawn_point_of_a_decorated_room_is_behind_the_panels_or_the_curtains()
    {
        const float curtainsBegin = 9.7f, panelsBegin = 3.1f;
        var seats = Content.Get<Template>("CustomRoom")!.Make().Find("SpawnPoints")!.Children;
        Assert.Equal(16, seats.Length);
        Assert.All(seats, seat => Assert.True(MathF.Abs(seat.WorldPosition.X) < curtainsBegin));
        Assert.All(seats, seat => Assert.True(seat.WorldPosition.Y < panelsBegin));
    }

    [Theory]
    [InlineData("zun_lobby_tdm")]
    [InlineData("zun_lobby_dpg")]
    public void All_sixteen_spawn_points_of_a_public_lobby_are_between_the_curtains(string stage)
    {
        const float curtainsBegin = 10.6f;
        var seats = Content.Get<Template>(stage)!.Make().Find("SpawnPoints")!.Children;
        Assert.Equal(16, seats.Length);
        Assert.All(seats, seat => Assert.True(MathF.Abs(seat.WorldPosition.X) < curtainsBegin));
    }

    [Fact]
    public void A_decorated_room_shows_only_the_items_of_its_new_owner_after_a_change_of_owner()
    {
        var room = Content.Get<Template>("CustomRoom")!.Make();
        var loader = room.Get<CustomMapLoader>()!;
        Load($$"""{"slot_lb_tble_1":"{{kTable}}","slot_lb_tble_2":"{{kTable}}"}""");
        Load($$"""{"slot_lb_tble_2":"{{kTable}}"}""");
        App.Advance(1);
        var props = room.GetAllBelow<RoomLayer>(includeInactive: true).Single(layer => layer.Type == MapTileType.Prop);
        Assert.Single(props.Node.Children);

        void Load(string decoration)
        {
            loader.Setup(RecordOf(decoration));
            loader.LoadMap();
        }
    }

    [Fact]
    public void Tiles_choose_their_sprites_by_position_and_neighbours()
    {
        // Any images will do, as long as all sixteen differ.
        string[] names = "lamp1 cake1 clock1 drum1 globe1 plant1 sofa1 tble1 tv1 rbx1 wdrb1 wndw1 shlf1 host1 crpt1 pinc1".Split(' ');
        List<Sprite> pictures = [.. names.Select(name => Content.Get<Sprite>("icon_" + name)!)];
        var layer = new Node("Floor").Add<RoomLayer>();

        var wall = new Node("Wall").Add<WallTile>();
        wall.sprites = pictures[..4];
        wall.m_size = new(2, 2);
        // The parts of the image are listed row by row from the top. The image repeats every two tiles.
        Assert.Same(pictures[2], wall.GetSprite(At(0, 0), layer));
        Assert.Same(pictures[1], wall.GetSprite(At(1, 1), layer));
        Assert.Same(pictures[1], wall.GetSprite(At(-1, -1), layer));

        var pipe = new Node("Pipe").Add<MapPipelineTile>();
        pipe.sprites = pictures;
        layer.SetTile(At(0, 1), pipe);
        layer.SetTile(At(-1, 0), pipe);
        layer.SetTile(At(1, 0), wall);
        // The index of the image is a sum: 1 for the same tile above, and 8 for the same tile on the left.
        Assert.Same(pictures[1 + 8], pipe.GetSprite(At(0, 0), layer));

        static CellVector At(int x, int y) => new(x, y);
    }

    static CustomMapManager RoomOf(string decoration) =>
        new(LobbyPropManager.Instance.GetLobbyPropConfigData(), RecordOf(decoration), CustomMapManager.kLobbyKey, isEditorMode: false);

    static VLPlayerGame RecordOf(string decoration)
    {
        var record = new VLPlayerGame("somebody else", VLConstants.ClientGameId);
        record.SetCustomInfo(CustomMapManager.kLobbyKey, decoration);
        return record;
    }
}
