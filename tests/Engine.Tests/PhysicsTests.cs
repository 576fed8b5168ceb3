/*
 * Checks motion, contacts and queries in small scenes whose distances can be worked out by hand.
 * Make builds a square collider, with a body if it is to move, and a Witness that writes down the
 * contacts reported to it. Run then advances the game step by step, and some tests set the
 * velocity anew before each step. Queries such as Physics.Overlap need no step and are also made
 * right after a change. The expected positions follow from the sizes, the velocity and kStepTime.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class PhysicsTests : IDisposable
{
    /// <summary>Seconds by which a test advances for each physics step. A step takes slightly less, so that at least one is run.</summary>
    const float kStepTime = 0.021f;

    readonly TestGame mGame = new();

    public void Dispose() => mGame.Dispose();

    sealed class Witness : Component
    {
        public readonly List<string> Heard = [];
        protected override void OnTriggerEnter(Collider other) => Heard.Add("enter " + other.Node.Name);
        protected override void OnTriggerStay(Collider other) => Heard.Add("stay " + other.Node.Name);
        protected override void OnTriggerLeave(Collider other) => Heard.Add("leave " + other.Node.Name);
        protected override void OnHit(Collider other) => Heard.Add("hit " + other.Node.Name);
    }

    /// <summary>
    /// The collider's sides have the given size and lie round the position, so a size of 1 reaches
    /// 0.5 each way.
    /// </summary>
    static (Node Node, Witness Witness) Make(string name, Vector2 at, bool body, bool trigger, float size = 1)
    {
        var node = new Node(name) { Position = at };
        if (body) node.Add<Body>();
        var box = node.Add<BoxCollider>();
        box.Size = new(size);
        box.Trigger = trigger;
        return (node, node.Add<Witness>());
    }

    static void Run(int steps)
    {
        for (int i = 0; i < steps; i++) App.Advance(kStepTime);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_zone_and_its_visitor_are_both_told_about_entering_staying_and_leaving(bool isRound)
    {
        var (walker, walkerWitness) = Make("Walker", new(3, 0), body: true, trigger: false);
        var (zone, zoneWitness) = Make("Zone", default, body: false, trigger: true, size: 2);
        if (isRound)
        {
            // The round zone reaches as far along the x axis as the square one, so the same
            // positions serve for both. The box must go, or Get<Collider> below could return it.
            zone.Get<BoxCollider>()!.Destroy();
            var circle = zone.Add<CircleCollider>();
            circle.Radius = 1;
            circle.Trigger = true;
        }
        Run(2);
        Assert.Empty(zoneWitness.Heard);

        walker.Position = default;
        Run(5);
        Assert.Equal("enter Walker", zoneWitness.Heard[0]);
        Assert.True(zoneWitness.Heard.Count(heard => heard == "stay Walker") >= 2);
        Assert.Equal("enter Zone", walkerWitness.Heard[0]);

        // Finds the box or the circle, whichever this case uses. Nothing moves when it is
        // disabled, yet the visitor's leaving must be reported.
        var outline = zone.Get<Collider>()!;
        outline.Enabled = false;
        Run(2);
        Assert.Equal("leave Walker", zoneWitness.Heard[^1]);
        zoneWitness.Heard.Clear();

        outline.Enabled = true;
        Run(2);
        Assert.Equal("enter Walker", zoneWitness.Heard[0]);

        // The walker's left edge is at 1.7 - 0.5 = 1.2, the zone's right edge at 1.
        walker.Position = new(1.7f, 0); // close to the zone, but outside
        Run(2);
        Assert.Equal("leave Walker", zoneWitness.Heard[^1]);
    }

    [Fact]
    public void A_body_walks_at_its_velocity_until_a_wall_stops_it()
    {
        var (walker, walkerWitness) = Make("Walker", default, body: true, trigger: false);
        Make("Wall", new(2, 0), body: false, trigger: false);
        walker.Get<Body>()!.Velocity = new(2, 0);
        Run(10);
        // Ten advances take 0.21 seconds, enough for 2 * 0.21 = 0.42 units.
        Assert.InRange(walker.Position.X, 0.3f, 0.45f);
        for (int i = 0; i < 100; i++)
        {
            walker.Get<Body>()!.Velocity = new(2, 0);
            Run(1);
        }
        // The wall's left face is at 2 - 0.5 = 1.5, so the walker's centre must stop at about 1.
        Assert.InRange(walker.Position.X, 0.95f, 1.02f);
        Assert.Equal("hit Wall", walkerWitness.Heard[0]);
    }

    /// <summary>
    /// Unhindered, the walker would cover 100 * 0.021 * 3 = 6.3 units and get past y = 3. Obstacles
    /// that reach past its centre by 0.25 or 0.34 are within the 0.4 set as RoundsCorners; one that
    /// reaches 1 - 0.3 = 0.7 past it isn't, and with 0 there is no detour at all.
    /// </summary>
    [Theory]
    [InlineData("wall", 0.75f, 0.4f, true)] // the wall reaches past the walker's centre by a quarter of a unit
    [InlineData("wall", -0.75f, 0.4f, true)]
    [InlineData("wall", 0.75f, 0, false)]
    [InlineData("wall", 0.3f, 0.4f, false)] // the wall reaches too far past the walker's centre
    [InlineData("drum", 0.06f, 0.4f, true)] // the drum reaches past the walker's centre by a third of a unit
    [InlineData("drum", 0.06f, 0, false)]
    public void A_body_that_runs_into_a_corner_is_led_around_it_but_not_along_a_wall(string what, float x, float roundsCorners, bool passes)
    {
        Vector2[] drum =
        [
            new(-0.2f, -0.6f), new(0.2f, -0.6f), new(0.4f, -0.3f), new(0.4f, 0.3f), new(0.2f, 0.6f), new(-0.2f, 0.6f), new(-0.4f, 0.3f), new(-0.4f, -0.3f),
        ];
        var thing = new Node(what) { Position = new(0, 2) };
        if (what == "wall") thing.Add<BoxCollider>().Size = new(2);
        else thing.Add<PolygonCollider>().Points = drum;
        var walker = new Node("Walker") { Position = new(x, 0) };
        var body = walker.Add<Body>();
        body.RoundsCorners = roundsCorners;
        walker.Add<CircleCollider>().Radius = 0.42f;
        for (int i = 0; i < 100; i++)
        {
            body.Velocity = new(0, 3);
            Run(1);
        }
        Assert.Equal(passes, walker.Position.Y > 3);
        if (!passes) Assert.Equal(x, walker.Position.X, 0.01f);
    }

    [Theory]
    [InlineData(0.5f, true)] // a bin at the wall
    [InlineData(3, false)] // the corner of a room
    public void A_body_that_runs_diagonally_along_a_wall_gets_past_a_small_obstacle_but_no_corner(float depth, bool passes)
    {
        var wall = new Node("Wall") { Position = new(0, 1) }.Add<BoxCollider>();
        wall.Size = new(12, 1);
        // The bin begins at the wall's face, y = 0.5, and ends at 0.5 - depth. The walker slides
        // along the wall at y = 0.5 - 0.2 = 0.3, so the bin reaches past its centre by 0.3 with a
        // depth of 0.5, and by 2.8 with a depth of 3. Only the first is within RoundsCorners.
        var bin = new Node("Bin") { Position = new(2, 0.5f - depth / 2) }.Add<BoxCollider>();
        bin.Size = new(0.8f, depth);
        var walker = new Node("Walker");
        var body = walker.Add<Body>();
        body.RoundsCorners = 0.9f;
        walker.Add<CircleCollider>().Radius = 0.2f;
        for (int i = 0; i < 150; i++)
        {
            body.Velocity = new(2.5f, 2.5f);
            Run(1);
        }
        Assert.Equal(passes, walker.Position.X > 3);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_figure_beside_a_closed_door_steps_in_front_of_it_only_if_it_will_open(bool opens)
    {
        // Wall and door meet at x = 0.5 and form one flat front. The walker at x = 0 faces the
        // wall, 0.5 away from the door, which is within RoundsCorners. The door stays shut in both
        // cases, so the test checks only how far the walker went sideways.
        new Node("Wall") { Position = new(-2, 1) }.Add<BoxCollider>().Size = new(5, 1);
        var door = new Node("Door") { Position = new(2.5f, 1) }.Add<BoxCollider>();
        door.Size = new(4, 1);
        door.GivesWay = opens;
        var walker = new Node("Walker");
        var body = walker.Add<Body>();
        body.RoundsCorners = 0.9f;
        walker.Add<CircleCollider>().Radius = 0.2f;
        for (int i = 0; i < 50; i++)
        {
            body.Velocity = new(0, 3);
            Run(1);
        }
        Assert.Equal(opens, walker.Position.X > 0.5f);
    }

    [Fact]
    public void Colliders_below_a_body_move_mirror_and_scale_with_it()
    {
        var body = new Node("Body") { Position = new(5, 0) };
        body.Add<Body>();
        var arm = new Node("Arm", body) { Position = new(1, 0) };
        var collider = arm.Add<BoxCollider>();
        // No step has run yet, so the collider must already follow its node, which is at 5 + 1 =
        // 6. The scale below takes it to 5 - 2 * 1 = 3.
        Assert.True(collider.Contains(new(6.4f, 0)));
        body.Scale = new(-2, 2);
        Assert.True(collider.Contains(new(3.1f, 0)));
        Assert.False(collider.Contains(new(6, 0)));
        // The collider stays at x = 3 and must part from the body. If it still belonged to it, the
        // body's move from 5 to 0 would take it to -2.
        arm.SetParent(parent: null, stay: true);
        body.Position = default;
        Run(17); // a collider checks only every 16 steps to which body it belongs
        Assert.True(collider.Contains(new(3.1f, 0)));
    }

    [Fact]
    public void Rays_sweeps_and_overlaps_find_solids_in_order_without_garbage()
    {
        Make("Own", default, body: false, trigger: false);
        Make("Zone", new(2, 0), body: false, trigger: true);
        // Far is created before Near, so that order by distance, expected of the rays, differs
        // from order by creation, expected of the overlap.
        var (far, _) = Make("Far", new(6, 0), body: false, trigger: false);
        var (near, _) = Make("Near", new(4, 0), body: false, trigger: false);
        var hits = new Hit[4];
        var found = new Collider[2];

        // Rays pass through zones, and don't hit the collider in which they begin.
        Assert.Equal(2, Physics.RayAll(default, new(10, 0), hits, Layers.All));
        Assert.Equal([near, far], hits.Take(2).Select(h => h.Collider.Node));
        Assert.Equal(3.5f, Physics.Ray(default, new(10, 0), Layers.All)!.Value.Distance, 2);
        Assert.Null(Physics.Ray(default, new(3, 0), Layers.All));
        // The circle also contains Near, but the array has only room for the two that were created first.
        Assert.Equal(2, Physics.Overlap(new Vector2(4, 0), radius: 3, found, Layers.All));
        Assert.Equal(["Zone", "Far"], found.Select(c => c.Node.Name));
        // The box spans x from 1 to 2 and so starts in the zone, which doesn't stop it. Its front
        // has 3.5 - 2 = 1.5 to go to Near.
        var sweep = Physics.Sweep(new Box(1, -0.5f, 1, 1), new(5, 0), Layers.All)!.Value;
        Assert.Equal((near, 1.5f), (sweep.Collider.Node, MathF.Round(sweep.Distance, 1)));

        Node? last = null;
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 1000; i++)
        {
            Physics.RayAll(default, new(10, 0), hits, Layers.All);
            foreach (var collider in Physics.Find(new Vector2(4, 0), radius: 3, found, Layers.All)) last = collider.Node;
        }
        // 1000 bytes for 1000 rounds: even one small object per round would exceed this.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1000);
        // After the loop over its results, Find has cleared the array.
        Assert.Equal(("Far", null, null), (last?.Name, found[0], found[1]));
    }

    /// <summary>
    /// The box ends at x = 10. A ball at 10.4 begins at 9.9 and reaches in, one at 10.6 begins at
    /// 10.1. At 0 the outlines don't cross, yet the ball must be found.
    /// </summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(10.4f, 1)]
    [InlineData(10.6f, 0)]
    public void A_box_finds_a_circle_that_lies_in_it_or_reaches_into_it(float x, int finds)
    {
        new Node("Ball") { Position = new(x, 1) }.Add<CircleCollider>().Radius = 0.5f;
        Assert.Equal(finds, Physics.Overlap(new Box(-10, -5, 20, 10), new Collider[2], Layers.All));
    }

    [Fact]
    public void A_concave_collider_lets_rays_out_and_stops_those_from_outside()
    {
        var room = new Node("Room");
        // An L whose notch lies beyond y = 1 and before x = 3. The second ray starts in the notch
        // and meets the edge at x = 3 after 2 units; the convex hull would stop it at (2, 3),
        // after 1.
        room.Add<PolygonCollider>().Points = [new(0, 0), new(4, 0), new(4, 4), new(3, 4), new(3, 1), new(0, 1)];
        Assert.Null(Physics.Ray(new(0.5f, 0.5f), way: new(10, 0), Layers.All));
        Assert.Equal(2, Physics.Ray(new(1, 3), way: new(10, 0), Layers.All)!.Value.Distance, 2);
    }

    /// <summary>
    /// The walker is moved to 10 while it is inactive and to 9 while its collider is disabled. Only
    /// 9 may count: from there it runs to the wall's face at 11.5 and stops with its centre at 11.
    /// </summary>
    [Fact]
    public void A_collider_that_is_reactivated_at_a_new_position_is_solid_only_there()
    {
        var (walker, _) = Make("Walker", default, body: true, trigger: false);
        Make("Wall", new(12, 0), body: false, trigger: false);
        Run(1);
        walker.Active = false;
        Run(2);
        walker.WorldPosition = new(10, 0);
        walker.Active = true;
        var collider = walker.Get<Collider>()!;
        collider.Enabled = false;
        walker.WorldPosition = new(9, 0);
        collider.Enabled = true;
        walker.Get<Body>()!.Velocity = new(5, 0);
        Run(30);
        Assert.Equal(11, walker.WorldPosition.X, 0.05f);
        Assert.Equal(0, Physics.Overlap(Vector2.Zero, radius: 1, new Collider[4], Layers.All));
        Assert.Empty(mGame.Logged);
    }

    [Fact]
    public void A_collider_made_solid_and_moved_at_once_is_solid_at_its_new_position()
    {
        var (walker, _) = Make("Walker", default, body: true, trigger: true);
        Run(1);
        var box = walker.Get<BoxCollider>()!;
        // Both changes fall between two steps, and the query must see them without waiting for the
        // next.
        box.Trigger = false;
        walker.WorldPosition = new(5, 3);
        Assert.Equal(1, Physics.Overlap(new Vector2(5, 3), radius: 0.2f, new Collider[4], Layers.All));
        Run(1);
        Assert.Equal(walker.WorldPosition, box.Bounds.Center);
    }

    [Fact]
    public void A_prepared_body_is_solid_where_it_appears_and_nowhere_before()
    {
        var shot = new Node("Shot") { Active = false };
        shot.Add<BoxCollider>().Size = Vector2.One;
        // Called while the node is inactive at the origin. The first query shows that this must
        // not make it solid there.
        shot.Add<Body>().Prepare();
        Make("Wall", new(12, 0), body: false, trigger: false);
        Run(2);
        Assert.Equal(0, Physics.Overlap(Vector2.Zero, radius: 1, new Collider[4], Layers.All));
        shot.WorldPosition = new(9, 0);
        shot.Active = true;
        shot.Get<Body>()!.Velocity = new(5, 0);
        Run(30);
        Assert.Equal(11, shot.WorldPosition.X, 0.05f);
        Assert.Equal(1, Physics.Overlap(shot.WorldPosition, radius: 0.2f, new Collider[4], Layers.All));
        Assert.Empty(mGame.Logged);
    }
}
