using System.Numerics;
using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Dynamics;

namespace Engine;

/// <summary>An outline with which a node touches others.</summary>
public abstract class Collider : Component
{
    static int made;

    /// <summary>Queries answer in the order in which colliders were made.</summary>
    internal int Serial { get; } = ++made;

    internal Solid? Solid { get; set; }

    /// <summary>The body that was switched off with it and still has its outline.</summary>
    internal Solid? SleepsWith { get; set; }
    internal List<Fixture> Fixtures { get; } = [];
    internal Placement Placed { get; set; }
    internal int SeenVersion { get; set; }
    internal bool Stale { get; private set; }

    /// <summary>It opens for whoever comes: nobody looks for a way round it.</summary>
    public bool GivesWay { get; set; }

    public bool Trigger
    {
        get;
        set { field = value; Changed(); }
    }

    public Vector2 Offset
    {
        get;
        set { field = value; Changed(); }
    }

    /// <summary>The upright box around it, in the world.</summary>
    public Box Bounds
    {
        get
        {
            Refresh();
            Vector2 low = new(float.MaxValue), high = new(float.MinValue);
            foreach (var fixture in Fixtures)
                for (int child = 0; child < fixture.Shape.ChildCount; child++)
                {
                    var transform = fixture.Body.GetTransform();
                    fixture.Shape.ComputeAABB(out var box, ref transform, child);
                    low = Vector2.Min(low, new(box.LowerBound.X, box.LowerBound.Y));
                    high = Vector2.Max(high, new(box.UpperBound.X, box.UpperBound.Y));
                }
            if (Fixtures.Count == 0) low = high = Node.WorldPosition / Unit;
            return new(low.X * Unit, low.Y * Unit, (high.X - low.X) * Unit, (high.Y - low.Y) * Unit);
        }
    }

    float Unit => Solid?.Space.Unit ?? 1;

    public bool Contains(Vector2 point)
    {
        Refresh();
        return Holds(point);
    }

    /// <summary>As <see cref="Contains"/>, as things stood at the last step.</summary>
    internal bool Holds(Vector2 point)
    {
        var at = Solid.ToPhysics(point / Unit);
        foreach (var fixture in Fixtures)
            if (fixture.TestPoint(ref at)) return true;
        return false;
    }

    private protected void Changed()
    {
        if (!Stale) Solid?.Space.Outdated.Add(this);
        Stale = true;
    }

    internal override void SwitchedOn() => PhysicsWorld.SpaceOf(Node).Add(this);

    // its body may have been switched off before it
    internal override void SwitchedOff() => PhysicsWorld.SpaceOf(Node).Remove(this);

    internal override void Freed() => LeaveBed();

    /// <summary>Takes its outline off the body it slept with.</summary>
    internal void LeaveBed()
    {
        if (SleepsWith is not { } solid) return;
        SleepsWith = null;
        solid.Sleepers.Remove(this);
        foreach (var fixture in Fixtures) solid.Detach(fixture);
        Fixtures.Clear();
    }

    void Refresh() => Solid?.Space.Refresh(this);

    /// <summary>Its shapes, with every point brought by <paramref name="place"/> into the axes of the body that carries it.</summary>
    internal IEnumerable<Shape> Shapes(Func<Vector2, Vector2> place, float scale)
    {
        Stale = false;
        return Outline(place, scale);
    }

    private protected abstract IEnumerable<Shape> Outline(Func<Vector2, Vector2> place, float scale);
}
