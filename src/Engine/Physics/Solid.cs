using System.Numerics;
using nkast.Aether.Physics2D.Dynamics;
using PhysicsVector = nkast.Aether.Physics2D.Common.Vector2;

namespace Engine;

/// <summary>One thing of the physics: a body with all colliders that hang on it, or a collider that stands alone.</summary>
sealed class Solid
{
    // What moves less in a step than half of anything solid cannot jump through it, and need not be watched so closely.
    const float Slow = 10;

    readonly Body? body;
    readonly nkast.Aether.Physics2D.Dynamics.Body inner;
    Vector2 seenPlace, before, now;
    float seenAngle, angleBefore, angleNow;
    int seenVersion = -1;
    Sidestep? sidestep;

    public Solid(TouchSpace space, Node node, Body? body)
    {
        (Space, Node, this.body) = (space, node, body);
        inner = new nkast.Aether.Physics2D.Dynamics.Body { SleepingAllowed = false, FixedRotation = true };
        TypeChanged();
        space.Physics.Add(inner);
        Adopt();
    }

    public TouchSpace Space { get; }
    public Node Node { get; }
    public List<Collider> Colliders { get; } = [];

    /// <summary>Those that went to sleep with it; they come back as they were.</summary>
    public List<Collider> Sleepers { get; } = [];
    public bool HasBody => body != null;
    bool Moves => inner.BodyType == nkast.Aether.Physics2D.Dynamics.BodyType.Dynamic && HasBody;

    public Vector2 Velocity
    {
        get => new Vector2(inner.LinearVelocity.X, inner.LinearVelocity.Y) * Space.Unit;
        set => inner.LinearVelocity = ToPhysics(value / Space.Unit);
    }

    public float Spin
    {
        get => float.RadiansToDegrees(inner.AngularVelocity);
        set => inner.AngularVelocity = float.DegreesToRadians(value);
    }

    public static PhysicsVector ToPhysics(Vector2 v) => new(v.X, v.Y);

    /// <summary>In the interface nothing pushes anything, so all may meet all: each is a body that nobody moves.</summary>
    public void TypeChanged()
    {
        bool isDynamic = body is { Type: BodyType.Dynamic } || Space.OnlyTouches;
        inner.BodyType = isDynamic ? nkast.Aether.Physics2D.Dynamics.BodyType.Dynamic : nkast.Aether.Physics2D.Dynamics.BodyType.Static;
        // whether a step is looked at closely is then up to who moves
        inner.IgnoreCCD = !isDynamic;
    }

    public void Remove()
    {
        for (int i = Colliders.Count - 1; i >= 0; i--) Space.Detach(Colliders[i]);
        Space.Physics.Remove(inner);
        Space.Solids.Remove(this);
    }

    /// <summary>Out of the world for a while: shots and effects come and go all the time, and building them anew is dear.</summary>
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

    public void Wake()
    {
        seenVersion = -1;
        Adopt();
        inner.Enabled = true;
        Space.Solids.Add(this);
    }

    /// <summary>Who slept with it and was not switched on again is no part of it any more.</summary>
    public void ForgetSleepers()
    {
        while (Sleepers.Count > 0) Sleepers[^1].LeaveBed();
    }

    public Fixture Attach(nkast.Aether.Physics2D.Collision.Shapes.Shape shape)
    {
        var fixture = inner.CreateFixture(shape);
        if (HasBody) inner.Mass = 1;
        return fixture;
    }

    public void Detach(Fixture fixture)
    {
        inner.Remove(fixture);
        // the physics keeps for later use what it has taken out
        fixture.Tag = null;
        if (HasBody) inner.Mass = 1;
    }

    /// <summary>A point in the world, seen from the body.</summary>
    public Vector2 FromWorld(Vector2 point)
    {
        var local = Vector2.Transform(point - seenPlace, Matrix3x2.CreateRotation(-float.DegreesToRadians(seenAngle)));
        return local / Space.Unit;
    }

    public float AngleFromWorld(float angle) => angle - seenAngle;

    /// <summary>Takes over where the game has put the node since we last looked. True if it was moved.</summary>
    public bool Adopt()
    {
        if (!Moved()) return false;
        var place = Node.WorldPosition;
        float angle = Node.WorldAngle;
        (seenPlace, seenAngle, seenVersion) = (place, angle, Node.WorldVersion);
        before = now = place;
        angleBefore = angleNow = angle;
        var at = ToPhysics(place / Space.Unit);
        inner.SetTransformIgnoreContacts(ref at, float.DegreesToRadians(angle));
        return true;
    }

    /// <summary>Lets the physics look for new neighbours of all that was moved.</summary>
    public void Announce()
    {
        var at = inner.Position;
        inner.SetTransform(ref at, inner.Rotation);
    }

    public void BeforeStep(float seconds)
    {
        if (!Moves) return;
        var body = this.body!;
        inner.IsBullet = inner.LinearVelocity.LengthSquared() > Slow * Slow;
        if (body.Gravity != 0 || body.Pushed != default)
            Velocity += (body.Pushed + new Vector2(0, -9.81f * body.Gravity)) * seconds;
        body.Pushed = default;
        if (body.RoundsCorners > 0) Velocity = (sidestep ??= new(this)).Turn(Velocity, body.RoundsCorners);
    }

    public void AfterStep()
    {
        if (!Moves) return;
        sidestep?.Reached(Velocity);
        (before, angleBefore) = (now, angleNow);
        now = new Vector2(inner.Position.X, inner.Position.Y) * Space.Unit;
        angleNow = float.RadiansToDegrees(inner.Rotation);
        Put(now, angleNow);
    }

    /// <summary>Shows the node between its last two places; 1 is where it really is.</summary>
    public void Show(float share)
    {
        if (!Moves || (before == now && angleBefore == angleNow) || Moved()) return;
        Put(Vector2.Lerp(before, now, share), angleBefore + (angleNow - angleBefore) * share);
    }

    bool Moved() => Node.WorldVersion != seenVersion && (Node.WorldPosition != seenPlace || Node.WorldAngle != seenAngle || seenVersion < 0);

    void Put(Vector2 place, float angle)
    {
        if (place != seenPlace) Node.WorldPosition = place;
        if (angle != seenAngle) Node.WorldAngle = angle;
        (seenPlace, seenAngle, seenVersion) = (Node.WorldPosition, Node.WorldAngle, Node.WorldVersion);
    }
}
