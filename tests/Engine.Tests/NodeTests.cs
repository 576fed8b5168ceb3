/*
 * Builds small trees of nodes and checks their callbacks, transforms and order. Components of the
 * type Recorder write entries such as "a.enabled" into a common log, and Recorder.Take returns
 * that log and empties it, so each assertion covers only what happened since the last call. A
 * TestGame lives as long as one test, and App.Advance moves its time on.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class NodeTests : IDisposable
{
    readonly TestGame mGame = new();

    public NodeTests()
    {
        // Deletes what other tests have recorded.
        Recorder.Take();
        Clock.Rate = 30;
    }

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void A_component_receives_its_callbacks_in_order()
    {
        var node = new Node("a");
        node.Add<Recorder>();
        Assert.Equal("a.created a.enabled", Recorder.Take());
        App.Advance(1 / 30f);
        Assert.Equal("a.first a.late", Recorder.Take());
        App.Advance(1 / 30f);
        // A frame contains one or two steps.
        Assert.Equal("a.step a.frame a.late", Recorder.Take().Replace("a.step a.step", "a.step"));
        node.Destroy();
        Assert.Equal("a.disabled a.destroyed", Recorder.Take());
        Assert.False(node.IsAlive());
    }

    [Fact]
    public void Components_of_an_inactive_node_are_created_when_it_is_first_activated()
    {
        var parent = new Node("p") { Active = false };
        parent.Add<Recorder>();
        var child = new Node("c", parent);
        // Disabled before its node was ever active: the component is still created on activation,
        // but not enabled, hence no "c.enabled" below.
        child.Add<Recorder>().Enabled = false;
        App.Advance(1 / 30f);
        Assert.Equal("", Recorder.Take());

        parent.Active = true;
        Assert.Equal("p.created c.created p.enabled", Recorder.Take());
        // Gives the leading "c.enabled". The two lines after it report the parent before the
        // child, both for disabling and for enabling.
        child.Get<Recorder>()!.Enabled = true;
        parent.Active = false;
        parent.Active = true;
        Assert.Equal("c.enabled p.disabled c.disabled p.enabled c.enabled", Recorder.Take());
    }

    [Fact]
    public void Each_enabled_callback_is_followed_by_a_disabled_one_even_if_it_deactivates_the_node()
    {
        var node = new Node("a") { Active = false };
        node.Add<Recorder>().Does = what => { if (what == "enabled") node.Active = false; };
        node.Active = true;
        Assert.Equal("a.created a.enabled a.disabled", Recorder.Take());
        // The component is already disabled, so its end brings only "destroyed".
        node.Destroy();
        Assert.Equal("a.destroyed", Recorder.Take());
    }

    [Fact]
    public void Destroying_a_node_ends_everything_below_it_at_once_despite_exceptions()
    {
        var parent = new Node("p");
        var child = new Node("c", parent);
        var recorder = child.Add<Recorder>();
        var gone = recorder.Gone;
        // The exception must neither suppress "destroyed" nor leave Destroy; it is expected in the
        // log instead.
        recorder.Does = what => { if (what == "disabled") throw new InvalidOperationException("broken"); };
        Recorder.Take();
        parent.Destroy();
        Assert.Equal("c.disabled c.destroyed", Recorder.Take());
        Assert.Contains(mGame.Logged, line => line.Contains("broken"));
        Assert.True(gone.IsCancellationRequested);
        Assert.False(recorder.IsAlive());
        Assert.Null(Scenes.FindNode("c"));
        parent.Active = false;
        Assert.Equal("", Recorder.Take());
    }

    [Fact]
    public void Positions_follow_parents_that_move_turn_and_mirror()
    {
        var parent = new Node("p") { Position = new(10, 0), Angle = 90 };
        var child = new Node("c", parent) { Position = new(2, 0), Angle = 30 };
        // The parent's angle of 90 turns (2, 0) into (0, 2), which is added to (10, 0).
        AssertNear(new(10, 2), child.WorldPosition);
        Assert.Equal(120, child.WorldAngle, 3);
        // Mirrored and then turned, (2, 0) becomes (-2, 0) and then (0, -2). The child's turn is
        // reversed too: 90 - 30 = 60.
        parent.Scale = new(-1, 1);
        AssertNear(new(10, -2), child.WorldPosition);
        Assert.Equal(60, child.WorldAngle, 3);

        var other = new Node("o") { Position = new(1, 1), Scale = new(2, 2) };
        // To stay in place, the child needs the local position (4.5, -1.5), as 1 + 2 * 4.5 = 10
        // and 1 - 2 * 1.5 = -2.
        child.SetParent(other, stay: true);
        AssertNear(new(10, -2), child.WorldPosition);
        AssertNear(new(-1, 1), child.WorldScale);
        Assert.Equal(60, child.WorldAngle, 3);
        AssertNear(new(3, 4), child.ToWorld(child.ToLocal(new(3, 4))));
    }

    [Fact]
    public void Find_returns_the_nearest_node_with_the_name()
    {
        var root = new Node("root");
        var b = new Node("b", root);
        // Created before nearA but one level deeper, so a search that goes down branch by branch
        // would meet it first. For "a/x" it is still the right one, since nearA has no child x.
        var deepA = new Node("a", b);
        var x = new Node("x", deepA);
        var nearA = new Node("a", root);
        Assert.Same(nearA, root.Find("a"));
        Assert.Same(x, root.Find("a/x"));
        Assert.Null(root.Find("a/y"));
    }

    [Fact]
    public void Setting_the_index_moves_a_node_among_its_siblings()
    {
        var root = new Node("root");
        var nodes = new[] { "a", "b", "c" }.Select(name => new Node(name, root)).ToArray();
        // An index past the end means the last place: a b c becomes b c a, and the next line makes
        // it c b a.
        nodes[0].Index = 99;
        nodes[2].Index = 0;
        Assert.Equal("cba", string.Concat(root.Children.Select(node => node.Name)));
        nodes[1].Destroy();
        Assert.Equal([0, 1], root.Children.Select(node => node.Index));
    }

    static void AssertNear(Vector2 expected, Vector2 actual) =>
        Assert.True(Vector2.Distance(expected, actual) < 0.001f, $"expected {expected}, got {actual}");
}
