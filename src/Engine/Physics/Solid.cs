using System.Numerics;
using nkast.Aether.Physics2D.Dynamics;

namespace Engine;

/// <summary>One object in the physics: a body with all its colliders, or a collider without a body.</summary>
sealed class Solid
{
    /// <summary>Speed, in physics units per second, above which a body needs continuous collision detection.</summary>
    const float MaxSpeedUnchecked = 10;

    readonly Body? body;
    readonly nkast.Aether.Physics2D.Dynamics.Body inner;
    Sidestep? sidestep;

    // Where the physics has last seen or put the node. If it is elsewhere now, the game has moved it. The version is -1 before the first check.
    Vector2 seenPlace;
    float seenAngle;
    int seenVersion = -1;

    // Where the last two steps have left the object.
    Vector2 positionBefore, positionNow;
    float angleBefore, angleNow;

    public Solid(TouchSpace space, Node node, Body? body)
    {
        Space = space;
        Node = node;
        this.body = body;
        inner = new nkast.Aether.Physics2D.Dynamics.Body { SleepingAllowed = false, FixedRotation = true };
        TypeChanged();
        space.Physics.Add(inner);
        FollowNode();
    }

    public TouchSpace Space { get; }
    public Node Node { get; }
    public List<Collider> Colliders { get; } = [];

    /// <summary>Colliders that were disabled together with the body. Their shapes are still there.</summary>
    public List<Collider> Sleepers { get; } = [];
    public bool HasBody => body != null;
    bool Moves => inner.BodyType == nkast.Aether.Physics2D.Dynamics.BodyType.Dynamic && HasBody;

    public Vector2 Velocity
    {
        get => new Vector2(inner.LinearVelocity.X, inner.LinearVelocity.Y) * Space.Unit;
        set => inner.LinearVelocity = (value / Space.Unit).ToPhysics();
    }

    public float Spin
    {
        get => float.RadiansToDegrees(inner.AngularVelocity);
        set => inner.AngularVelocity = float.DegreesToRadians(value);
    }

    /// <summary>
    /// Tells the physics library whether the object moves. In the interface all objects count as moving, since two that don't would never touch.
    /// </summary>
    public void TypeChanged()
    {
        bool isDynamic = body is { Type: BodyType.Dynamic } || Space.OnlyTouches;
        inner.BodyType = isDynamic ? nkast.Aether.Physics2D.Dynamics.BodyType.Dynamic : nkast.Aether.Physics2D.Dynamics.BodyType.Static;
        // Only the moving body decides about continuous collision detection.
        inner.IgnoreCCD = !isDynamic;
    }

    /// <summary>Removes the object from the physics. It must not have colliders any more.</summary>
    public void Remove()
    {
        Space.Physics.Remove(inner);
        Space.Solids.Remove(this);
    }

    /// <summary>Disables the object but keeps its shapes. Projectiles and effects come and go all the time, and creating shapes is expensive.</summary>
    public void Sleep()
    {
        foreach (var collider in Colliders)
        {
            collider.Solid = null;
            collider.SleepsWith = this;
            Sleepers.Add(collider);
        }
        Colliders.Clear();
        inner.Enabled = false;
        Space.Solids.Remove(this);
    }

    /// <summary>Enables the object again. Its colliders leave <see cref="Sleepers"/> one by one, when the space attaches them.</summary>
    public void Wake()
    {
        // Makes FollowNode place the object at its node in any case.
        seenVersion = -1;
        FollowNode();
        inner.Enabled = true;
        Space.Solids.Add(this);
    }

    /// <summary>Removes the shapes of colliders that were disabled with the body and not enabled again with it.</summary>
    public void ForgetSleepers()
    {
        // Each call removes the collider from the list.
        while (Sleepers.Count > 0) Sleepers[^1].LeaveDisabledBody();
    }

    public Fixture Attach(nkast.Aether.Physics2D.Collision.Shapes.Shape shape)
    {
        var fixture = inner.CreateFixture(shape);
        // The library has calculated the mass from all shapes anew, but all bodies weigh the same.
        if (HasBody) inner.Mass = 1;
        return fixture;
    }

    public void Detach(Fixture fixture)
    {
        inner.Remove(fixture);
        // The physics library may keep a removed shape for a while, but must not keep the collider with it.
        fixture.Tag = null;
        if (HasBody) inner.Mass = 1;
    }

    /// <summary>Converts a point of the world to the coordinates of the body.</summary>
    public Vector2 FromWorld(Vector2 point)
    {
        var local = Vector2.Transform(point - seenPlace, Matrix3x2.CreateRotation(-float.DegreesToRadians(seenAngle)));
        return local / Space.Unit;
    }

    public float AngleFromWorld(float angle) => angle - seenAngle;

    /// <summary>Moves the object to its node if the game has moved the node since the last check. Returns false if the node hasn't been moved.</summary>
    public bool FollowNode()
    {
        if (!HasGameMovedNode()) return false;
        var place = Node.WorldPosition;
        float angle = Node.WorldAngle;
        seenPlace = place;
        seenAngle = angle;
        seenVersion = Node.WorldVersion;
        positionBefore = positionNow = place;
        angleBefore = angleNow = angle;
        var at = (place / Space.Unit).ToPhysics();
        inner.SetTransformIgnoreContacts(ref at, float.DegreesToRadians(angle));
        return true;
    }

    /// <summary>Makes the physics library look for new contacts of all objects that were moved.</summary>
    public void Announce()
    {
        // The object stays where it is. But unlike SetTransformIgnoreContacts in FollowNode, SetTransform also looks for contacts.
        var at = inner.Position;
        inner.SetTransform(ref at, inner.Rotation);
    }

    public void BeforeStep(float seconds)
    {
        if (!Moves) return;
        var body = this.body!;
        inner.IsBullet = inner.LinearVelocity.LengthSquared() > MaxSpeedUnchecked * MaxSpeedUnchecked;
        if (body.Gravity != 0 || body.Pushed != default)
            Velocity += (body.Pushed + new Vector2(0, -9.81f * body.Gravity)) * seconds;
        body.Pushed = default;
        float maxCornerDistance = body.RoundsCorners;
        if (maxCornerDistance <= 0) return;
        sidestep ??= new(this);
        Velocity = sidestep.Turn(Velocity, maxCornerDistance);
    }

    public void AfterStep()
    {
        if (!Moves) return;
        sidestep?.Reached(Velocity);
        positionBefore = positionNow;
        angleBefore = angleNow;
        positionNow = new Vector2(inner.Position.X, inner.Position.Y) * Space.Unit;
        angleNow = float.RadiansToDegrees(inner.Rotation);
        MoveNode(positionNow, angleNow);
    }

    /// <summary>Shows the node between its positions after the last two steps: at 0 the earlier one, at 1 the later one.</summary>
    public void Show(float share)
    {
        bool movedInLastStep = positionBefore != positionNow || angleBefore != angleNow;
        if (!Moves || !movedInLastStep) return;
        // A node that the game has moved since then stays where it is.
        if (HasGameMovedNode()) return;
        MoveNode(Vector2.Lerp(positionBefore, positionNow, share), angleBefore + (angleNow - angleBefore) * share);
    }

    bool HasGameMovedNode()
    {
        bool isFirstCheck = seenVersion < 0;
        if (isFirstCheck) return true;
        return Node.WorldVersion != seenVersion && (Node.WorldPosition != seenPlace || Node.WorldAngle != seenAngle);
    }

    void MoveNode(Vector2 place, float angle)
    {
        if (place != seenPlace) Node.WorldPosition = place;
        if (angle != seenAngle) Node.WorldAngle = angle;
        // Reads the values back, since the node stores them in its parent's coordinates and may have rounded them.
        seenPlace = Node.WorldPosition;
        seenAngle = Node.WorldAngle;
        seenVersion = Node.WorldVersion;
    }
}
