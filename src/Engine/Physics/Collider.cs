using System.Numerics;
using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Dynamics;

namespace Engine;

/// <summary>Base class for the outlines with which nodes stop or touch each other.</summary>
public abstract class Collider : Component
{
    static int lastSerial;

    /// <summary>Number in the order of creation. Overlap queries return colliders in this order.</summary>
    internal int Serial { get; } = ++lastSerial;

    /// <summary>The physics object with the shapes of this collider; null while the collider isn't part of the physics.</summary>
    internal Solid? Solid { get; set; }

    /// <summary>The disabled body that still has the shapes of this collider; null if there is none.</summary>
    internal Solid? SleepsWith { get; set; }
    internal List<Fixture> Fixtures { get; } = [];

    /// <summary>How the collider was placed on its body when its shapes were created.</summary>
    internal Placement Placed { get; set; }

    /// <summary>The node's <see cref="Node.WorldVersion"/> when the placement was last checked.</summary>
    internal int SeenVersion { get; set; }

    /// <summary>True if the collider has changed since its shapes were created.</summary>
    internal bool Stale { get; private set; }

    /// <summary>True for an obstacle that opens by itself, such as an automatic door. Bodies don't look for a way around it.</summary>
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

    /// <summary>The upright box around the collider, in the world or, in the interface, on the canvas.</summary>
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

    /// <summary>Length of one physics unit, in units of the world or the canvas.</summary>
    float Unit => Solid?.Space.Unit ?? 1;

    public bool Contains(Vector2 point)
    {
        Refresh();
        return Holds(point);
    }

    /// <summary>Like <see cref="Contains"/>, but without updating the collider first.</summary>
    internal bool Holds(Vector2 point)
    {
        var at = (point / Unit).ToPhysics();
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

    // Not through Solid, which is null if the body was disabled first.
    internal override void SwitchedOff() => PhysicsWorld.SpaceOf(Node).Remove(this);

    internal override void Freed() => LeaveDisabledBody();

    /// <summary>Removes the shapes of the collider from the disabled body that still has them.</summary>
    internal void LeaveDisabledBody()
    {
        if (SleepsWith is not { } solid) return;
        SleepsWith = null;
        solid.Sleepers.Remove(this);
        foreach (var fixture in Fixtures) solid.Detach(fixture);
        Fixtures.Clear();
    }

    void Refresh() => Solid?.Space.Refresh(this);

    /// <summary>Called just before the shapes are created again. The new ones take all changes so far into account.</summary>
    internal void MarkUpToDate() => Stale = false;

    /// <summary>Creates the shapes of the collider.</summary>
    /// <param name="place">Converts the collider's points to the coordinates of the body.</param>
    internal abstract IEnumerable<Shape> CreateShapes(Func<Vector2, Vector2> place, float scale);
}
