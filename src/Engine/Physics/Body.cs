using System.Numerics;

namespace Engine;

/// <summary>Moves its node at a velocity and stops it at solid colliders.</summary>
public class Body : Component
{
    // Velocity and spin that the physics object gets when the body is enabled. From then on, the object has the current ones.
    Vector2 startVelocity;
    float startSpin;

    internal Solid? Solid { get; private set; }

    /// <summary>The physics object of the body while it is disabled.</summary>
    Solid? asleep;

    public BodyType Type
    {
        get;
        set { field = value; Solid?.TypeChanged(); }
    }

    public Vector2 Velocity
    {
        get => Solid?.Velocity ?? startVelocity;
        set { startVelocity = value; if (Solid != null) Solid.Velocity = value; }
    }

    public float Gravity { get; set; }

    /// <summary>
    /// The body walks around the corner of an obstacle by itself if the corner is at most this far to the side of the body's middle, in world units. At 0 it
    /// never does.
    /// </summary>
    public float RoundsCorners { get; set; }

    public float Spin
    {
        get => Solid?.Spin ?? startSpin;
        set { startSpin = value; if (Solid != null) Solid.Spin = value; }
    }

    /// <summary>Sum of all forces since the last step.</summary>
    internal Vector2 Pushed { get; set; }

    public void Push(Vector2 force) => Pushed += force;

    /// <summary>Creates the physics object and its shapes ahead of time, for pooled objects that appear in the middle of a match.</summary>
    public void Prepare()
    {
        if (Solid != null || asleep != null) return;
        var space = PhysicsWorld.SpaceOf(Node);
        var colliders = Node.GetAllBelow<Collider>(includeInactive: true);
        Solid = space.Add(Node, this);
        foreach (var collider in colliders) space.Add(collider);
        // The body is disabled before its colliders, so that it keeps their shapes.
        SwitchedOff();
        foreach (var collider in colliders) space.Remove(collider);
    }

    internal override void SwitchedOn()
    {
        var space = PhysicsWorld.SpaceOf(Node);
        if (asleep?.Space == space)
        {
            Solid = asleep;
            asleep = null;
            Solid.Wake();
            // Takes over colliders that were enabled before the body.
            space.Gather(Node);
        }
        else
        {
            Solid = space.Add(Node, this);
        }
        Solid.Velocity = startVelocity;
        Solid.Spin = startSpin;
    }

    internal override void SwitchedOff()
    {
        if (Solid != null)
        {
            // When the body is enabled again, it continues with its present velocity and spin.
            startVelocity = Solid.Velocity;
            startSpin = Solid.Spin;
            Solid.Sleep();
        }
        asleep = Solid;
        Solid = null;
    }

    internal override void Freed()
    {
        // The disabled colliders still have shapes in the physics object, and must give them up first.
        asleep?.ForgetSleepers();
        asleep?.Remove();
        asleep = null;
    }
}
