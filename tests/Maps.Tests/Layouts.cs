/*
 * Checks the game's map files together with the path, sight and free-space queries that are built
 * from them. Tests of real maps load them by name from GameFolders.Maps, while tests of exact
 * geometry parse a small yard whose coordinates stand in the code. Both then ask the layout's Walk
 * for paths or nearby walkable places and its Obstacles for sight lines and free spots.
 * Reachability in a real map is measured from one of its own spawn places, so a bad spawn place
 * there can fail a test about something else.
 */
using System.Numerics;
using Maps;

namespace Tests;

public class Layouts
{
    /// <summary>
    /// Yields one theory case per JSON file in the folder, so a new map is tested without a change
    /// here.
    /// </summary>
    public static TheoryData<string> All => new(Directory.GetFiles(GameFolders.Maps, "*.json").Select(f => Path.GetFileNameWithoutExtension(f)!));

    [Theory, MemberData(nameof(All))]
    public void Every_named_place_can_be_reached_on_foot(string name)
    {
        var map = MapLayout.Load(GameFolders.Maps, name);
        // The name inside the file must match the file name. For a stage map this is the only
        // check before the test returns.
        Assert.Equal(name, map.Name);
        if (map.Mode == "stage") return; // on these maps, players also stand where they can't walk

        List<Vector2> spots =
        [
            .. map.Spawns.Where(spawn => !IsOnTable(spawn.Key)).SelectMany(spawn => spawn.Value),
            .. map.Powerups.Select(powerup => powerup.At),
            .. map.Paths.Values.SelectMany(routes => routes).SelectMany(route => route),
            .. map.Vents.Select(vent => vent.At),
            .. map.Hides.Select(hide => hide.Exit),
            .. map.Items.Select(item => item.At),
        ];
        // Each path starts here, at the first place of the first spawn group that isn't on the
        // table. Spots cut off from it count as unreachable, even if they are connected to each
        // other.
        var home = map.Spawns.First(spawn => !IsOnTable(spawn.Key)).Value[0];
        // Failures are collected instead of asserted one by one, so that a single run shows up to
        // twelve bad spots of a map.
        var unreachable = spots.FindAll(spot => !IsReached(spot, within: 1.5f));
        // These places were left out of the spots above because they lie on the table. They get
        // the wider tolerance of 2.5 instead of 1.5, since a player has to reach only the table's
        // side.
        var emergencyButtons = map.Spawns.Where(spawn => spawn.Key == "mEmergencyObject").SelectMany(spawn => spawn.Value);
        unreachable.AddRange(emergencyButtons.Where(button => !IsReached(button, within: 2.5f)));
        Assert.True(unreachable.Count == 0, $"{unreachable.Count} of {spots.Count}: {string.Join(' ', unreachable.Take(12))}");

        // If the map has a great table, these places lie on it. Players use the table from beside it, and spectators only start there.
        static bool IsOnTable(string key) => key is "SpectatorSpawnPos" or "mCentreObject" or "mEmergencyObject";

        // The empty list takes the corners, which nobody reads here. A Partial path counts as not
        // reached.
        bool IsReached(Vector2 spot, float within) => map.Walk.Find(home, spot, corners: [], sample: within) == PathKind.Complete;
    }

    /// <summary>New players may stand anywhere along this wall when they shoot.</summary>
    [Theory]
    [InlineData("trSpawnFrontZ_1", "trSpawnFrontZ_2")]
    [InlineData("zombieSpawnPosFoAutoAim")]
    public void A_toy_can_be_hit_from_both_sides_of_the_tutorial_wall(params string[] names)
    {
        // The names may be two different ones or a single one that two objects share. Either way
        // exactly two toys must be found, or the visibility check below would mean something else.
        var lane = MapLayout.Load(GameFolders.Maps, "FTUE_MAP");
        Vector2[] toys = [.. lane.Objects.Where(thing => names.Contains(thing.Name)).Select(thing => thing.At)];
        Vector2 middleOfWall = new(-9.75f, 0);
        var wall = lane.Solids.High.Single(solid => solid.Bounds.Contains(middleOfWall)).Bounds;
        var standing = wall.Grown(Obstacles.Clearance); // players who touch the wall stand on the edge of this box
        Assert.Equal(2, toys.Length);
        // Samples both sides at every quarter unit of height. From each point at least one of the
        // two toys must be visible, not necessarily the same one along the whole wall.
        for (float y = standing.Y; y <= standing.Top; y += 0.25f)
            Assert.All([standing.X, standing.Right], x => Assert.Contains(toys, toy => lane.Obstacles.CanSee(new(x, y), toy)));
    }

    [Fact]
    public void Twelve_solo_players_land_out_of_sight_of_each_other()
    {
        const float kSightDistance = 21;
        // Only the first twelve entries count, so their order in the map file matters.
        Vector2[] places = [.. MapLayout.Load(GameFolders.Maps, "MUMBAI_BR").Spawns["SpawnPos_BR"].Take(12)];
        // Compares each place with the earlier ones only, which covers every pair once: 66 pairs
        // for twelve places. For the first place the slice is empty and passes.
        foreach (var (i, place) in places.Index())
            Assert.All(places[..i], other => Assert.True(Vector2.Distance(place, other) > kSightDistance, $"{place} and {other}"));
    }

    [Theory]
    [InlineData("MUMBAI_BR")]
    [InlineData("DELHI_BR")]
    public void Loot_from_a_box_lands_where_it_can_be_picked_up(string name)
    {
        const float kFlightDistance = 2.5f, kPickupDistance = 1.2f;
        var map = MapLayout.Load(GameFolders.Maps, name);
        var home = map.Spawns["SpawnPos_BR"][0];
        // Tries eight directions, 45 degrees apart. Reach cuts a flight short at a high obstacle,
        // so a box beside a wall may drop its loot at the wall instead of 2.5 units away.
        var landingPlaces =
            from box in map.Lootboxes
            from turn in Enumerable.Range(0, 8)
            let direction = Vector2.Transform(Vector2.UnitX, Matrix3x2.CreateRotation(turn * MathF.Tau / 8))
            select map.Obstacles.Reach(box.At, box.At + direction * kFlightDistance);
        Assert.DoesNotContain(landingPlaces, place => map.Walk.Nearest(place, kPickupDistance, reachableFrom: home) is null);
    }

    /// <summary>Players can walk into gaps that are too narrow for bots, but a bot must be able to catch them there.</summary>
    [Theory]
    [InlineData("MANSION")]
    [InlineData("PRISON")]
    public void Hunters_can_reach_players_in_every_gap_of_the_map(string name)
    {
        const float kReach = 2, kStep = 0.25f, kNarrowRadius = 0.2f;
        var map = MapLayout.Load(GameFolders.Maps, name);
        var home = map.Spawns["listPlayerSpawn"][0];
        // Samples the middles of squares with sides of 0.25, starting 0.125 inside the bounds.
        // Halving the step would quadruple the number of samples.
        for (float x = map.Bounds.X + kStep / 2; x < map.Bounds.Right; x += kStep)
        {
            for (float y = map.Bounds.Y + kStep / 2; y < map.Bounds.Top; y += kStep)
            {
                Vector2 place = new(x, y);
                // The radius of 0.2 is deliberately small: it keeps places in tight gaps in the
                // test, and skips only those inside or almost touching an obstacle.
                if (!map.Obstacles.IsFree(place, kNarrowRadius)) continue;
                Assert.True(map.Walk.Nearest(place, kReach, reachableFrom: home) is not null, $"{place}");
            }
        }
    }

    [Theory, MemberData(nameof(All))]
    public void The_middle_of_each_map_area_has_the_name_of_that_area(string name)
    {
        var parts = MapLayout.Load(GameFolders.Maps, name).Areas;
        Assert.All(parts, part => Assert.Equal(part.Name, NameAt(part.Box.Middle)));

        // Where areas overlap, the first in the list wins. An area therefore fails if an earlier
        // one with another name covers its middle.
        string NameAt(Vector2 place) => parts.First(part => part.Box.Contains(place)).Name;
    }

    /// <summary>A yard of 20 × 10 units with a high wall that has a gap at the top, a low fence, and a closed corner at the lower right.</summary>
    static readonly MapLayout Yard = MapLayout.Parse("""
        {"name": "YARD", "bounds": [0, 0, 20, 10], "solids": {
          "high": [[5, 0, 1, 7], [16, 0, 0.5, 3], [16, 3, 4, 0.5]],
          "low": [[10, 2, 0.5, 8]]}}
        """);

    [Theory]
    [InlineData(2, 1, 8, 1, PathKind.Complete, 8, 1)]
    [InlineData(2, 1, 2, 9, PathKind.Complete, 2, 9)]
    [InlineData(2, 1, 18, 1, PathKind.Partial, 15.25, 1)] // into the closed corner
    [InlineData(2, 1, 5.5, 3, PathKind.Complete, 4.25, 3)] // into the high wall: a path that ends beside it is complete
    public void A_path_leads_around_obstacles_as_near_to_its_goal_as_possible(float x, float y, float toX, float toY, PathKind kind, float endX, float endY)
    {
        // Find fills this list from the start to the end of the path. In the third case the way
        // leads over the high wall, where y is above 7, then under the fence, where y is below 2,
        // and stops left of the corner's wall at x = 16.
        var corners = new List<Vector2>();
        Assert.Equal(kind, Yard.Walk.Find(new(x, y), new(toX, toY), corners));
        Assert.Equal(new Vector2(x, y), corners[0]);
        // The expected ends lie 0.75 from the walls, 15.25 before 16 and 4.25 before 5. The
        // tolerance leaves room for where exactly the path stops.
        Assert.True(Vector2.Distance(new(endX, endY), corners[^1]) < 0.8f, $"ends at {corners[^1]}");
        for (int i = 1; i < corners.Count; i++) Assert.True(Yard.Obstacles.CanWalk(corners[i - 1], corners[i], clearance: 0.4f));
        // Limits the corners so that a path made of many tiny steps fails, even if each step can
        // be walked.
        Assert.True(corners.Count <= 6, string.Join(' ', corners));
    }

    [Fact]
    public void A_path_leads_out_of_a_nook_into_which_a_figure_was_pushed()
    {
        // The nook spans x from 0.6 to 2. Its only exit, between x = 0.8 and 1.7, is 0.9 wide. A
        // clearance of 0.4 on both sides takes 0.8 of that, so the path must pass with x between
        // 1.2 and 1.3.
        var yard = MapLayout.Parse("""{"bounds": [0, 0, 20, 10], "solids": {"low": [[0, 0, 0.6, 2], [0, 2, 0.8, 2], [1.7, 2, 6, 2], [2, 0, 5.7, 2]]}}""");
        Vector2 nook = new(1.25f, 1.25f), goal = new(10, 8);
        var corners = new List<Vector2>();
        Assert.Equal(PathKind.Complete, yard.Walk.Find(nook, goal, corners));
        for (int i = 1; i < corners.Count; i++) Assert.True(yard.Obstacles.CanWalk(corners[i - 1], corners[i], clearance: 0.4f));
        // The goal is free and connected to the nook, so the nearest place to it must be the goal
        // itself.
        Assert.Equal(goal, yard.Walk.Nearest(goal, within: 1, reachableFrom: nook));
    }

    [Theory]
    [InlineData(2, 2, 8, 2, 5, false)]
    [InlineData(2, 8, 8, 8, 8, true)]
    [InlineData(8, 5, 12, 5, 12, true)]
    [InlineData(5.5, 2, 8, 2, 8, true)] // a wall doesn't block the view from within it
    public void Only_high_obstacles_block_the_view(float x, float y, float toX, float toY, float reachX, bool sees)
    {
        // The first line meets the wall at x = 5, the second passes above its top at y = 7, and
        // the third crosses the low fence at x = 10 unhindered.
        Assert.Equal(sees, Yard.Obstacles.CanSee(new(x, y), new(toX, toY)));
        Assert.Equal(reachX, Yard.Obstacles.Reach(new(x, y), new(toX, toY)).X, 0.01f);
    }

    [Theory]
    [InlineData("MANSION")]
    [InlineData("PRISON")]
    public void The_table_is_an_obstacle_except_in_hide_and_seek(string name)
    {
        var map = MapLayout.Load(GameFolders.Maps, name);
        // OfType skips the objects that have no solid.
        MapBox table = map.Objects.Select(thing => thing.Solid).OfType<MapBox>().First(); // the only solid object
        Assert.False(map.Obstacles.IsFree(table.Middle));
        Assert.True(map.ForHiding().Obstacles.IsFree(table.Middle));
    }

    [Fact]
    public void In_hide_and_seek_nobody_can_leave_the_prison()
    {
        var map = MapLayout.Load(GameFolders.Maps, "PRISON");
        const int kCommonRoom = 16;
        Vector2 inside = map.Rooms.Single(room => room.eRoomId == kCommonRoom).Icons, outside = new(0, -46.5f);
        // Shows first that the way out exists in the normal map. Otherwise the next check would
        // also pass for a point that can never be reached.
        Assert.Equal(PathKind.Complete, map.Walk.Find(inside, outside, corners: []));
        Assert.NotEqual(PathKind.Complete, map.ForHiding().Walk.Find(inside, outside, corners: []));
    }

    [Fact]
    public void A_path_leads_through_the_prison_gate_once_it_is_open()
    {
        var map = MapLayout.Load(GameFolders.Maps, "PRISON");
        MapBox gate = map.Gates.Single(gate => gate.IsMain).Low!.Value;
        // Both checks use the same point and differ only in the state of the gate, so nothing else
        // can explain the change.
        Assert.False(map.AsFoundBy("robbers", isGateShut: true).Obstacles.IsFree(gate.Middle));
        Assert.True(map.AsFoundBy("robbers", isGateShut: false).Obstacles.IsFree(gate.Middle));
    }
}
