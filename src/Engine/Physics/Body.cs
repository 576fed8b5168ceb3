using System.Numerics;

namespace Engine;

/// <summary>Lets the physics move its node by a velocity and stop it at what is solid.</summary>
public class Body : Component
{
    Vector2 velocity;
    float spin;

    internal Solid? Solid { get; private set; }
    Solid? asleep;

    public BodyType Type
    {
        get;
        set { field = value; Solid?.TypeChanged(); }
    }

    public Vector2 Velocity
    {
        get => Solid?.Velocity ?? velocity;
        set { velocity = value; if (Solid != null) Solid.Velocity = value; }
    }

    public float Gravity { get; set; }

    /// <summary>It steps aside by itself to get round a corner that stands so far before its middle; 0: it stops there.</summary>
    public float RoundsCorners { get; set; }

    public float Spin
    {
        get => Solid?.Spin ?? spin;
        set { spin = value; if (Solid != null) Solid.Spin = value; }
    }

    /// <summary>What was pushed since the last step.</summary>
    internal Vector2 Pushed { get; set; }

    public void Push(Vector2 force) => Pushed += force;

    /// <summary>Takes its place in the physics ahead, asleep with all its colliders: for what is kept ready and appears in the middle of a fight.</summary>
    public void Prepare()
    {
        if (Solid != null || asleep != null) return;
        var space = PhysicsWorld.SpaceOf(Node);
        var colliders = Node.GetAllBelow<Collider>(inactive: true);
        Solid = space.Add(Node, this);
        foreach (var collider in colliders) space.Add(collider);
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
            space.Gather(Node);
        }
        else
        {
            Solid = space.Add(Node, this);
        }
        Solid.Velocity = velocity;
        Solid.Spin = spin;
    }

    internal override void SwitchedOff()
    {
        (velocity, spin) = (Velocity, Spin);
        Solid?.Sleep();
        (asleep, Solid) = (Solid, null);
    }

    internal override void Freed()
    {
        asleep?.ForgetSleepers();
        asleep?.Remove();
        asleep = null;
    }
}
