using System.Numerics;
using nkast.Aether.Physics2D.Dynamics;

namespace Engine;

/// <summary>All colliders that can touch each other: those in the world, or those in the interface.</summary>
sealed class TouchSpace
{
    /// <summary>Number of steps after which a collider checks again to which body it belongs.</summary>
    const int StepsBetweenBodyChecks = 16;

    readonly List<Collider> colliders = [];
    readonly Touches touches = new();
    readonly RoundTouches roundTouches;
    int steps;

    public TouchSpace(float unit, bool onlyTouches)
    {
        Unit = unit;
        OnlyTouches = onlyTouches;
        roundTouches = new(Physics);
    }

    /// <summary>
    /// Length of one physics unit, in units of the world or the canvas. The physics library is tuned for objects about one unit long, but canvases measure in
    /// hundreds.
    /// </summary>
    public float Unit { get; }

    /// <summary>True if objects report touches but don't stop each other.</summary>
    public bool OnlyTouches { get; }
    public World Physics { get; } = new(new nkast.Aether.Physics2D.Common.Vector2(0, 0));
    public List<Solid> Solids { get; } = [];

    /// <summary>Colliders whose outline has changed since the last step or query.</summary>
    public List<Collider> Outdated { get; } = [];

    public Solid Add(Node node, Body body)
    {
        var solid = new Solid(this, node, body);
        Solids.Add(solid);
        Gather(node);
        return solid;
    }

    /// <summary>Attaches the colliders of a node and everything below it to the bodies to which they belong now.</summary>
    public void Gather(Node node)
    {
        foreach (var component in node.ComponentList)
            if (component is Collider { Solid: not null } collider) UpdateBody(collider);
        foreach (var child in node.ChildList) Gather(child);
    }

    public void Add(Collider collider)
    {
        colliders.Add(collider);
        Attach(collider);
    }

    public void Remove(Collider collider)
    {
        colliders.Remove(collider);
        Detach(collider);
    }

    /// <summary>Updates a collider to the current state of its node.</summary>
    public void Refresh(Collider collider)
    {
        if (collider.Solid == null) return;
        collider.Solid.FollowNode();
        UpdateShapes(collider);
    }

    /// <summary>Updates all changed outlines. Called before each query.</summary>
    public void Settle()
    {
        if (Outdated.Count == 0) return;
        foreach (var collider in Outdated)
            if (collider.Stale) Refresh(collider);
        Outdated.Clear();
    }

    public void Step(float seconds)
    {
        FollowNodes();
        foreach (var solid in Solids) solid.BeforeStep(seconds);
        Physics.Step(seconds);
        foreach (var solid in Solids) solid.AfterStep();
        touches.Read(Physics, roundTouches);
        touches.Report();
    }

    /// <summary>Shows all bodies between their positions after the last two steps: at 0 the earlier ones, at 1 the later ones.</summary>
    public void Show(float share)
    {
        foreach (var solid in Solids) solid.Show(share);
    }

    /// <summary>Removes a collider and its shapes from the physics. An object without a body is removed together with its last collider.</summary>
    void Detach(Collider collider)
    {
        if (collider.Solid is not { } solid) return;
        foreach (var fixture in collider.Fixtures) solid.Detach(fixture);
        collider.Fixtures.Clear();
        collider.Solid = null;
        solid.Colliders.Remove(collider);
        if (!solid.HasBody && solid.Colliders.Count == 0) solid.Remove();
    }

    void FollowNodes()
    {
        steps++;
        for (int i = 0; i < colliders.Count; i++)
        {
            var collider = colliders[i];
            if (collider.Solid == null) Attach(collider);
            // The serial number spreads the checks over the steps.
            else if ((collider.Serial + steps) % StepsBetweenBodyChecks == 0) UpdateBody(collider);
        }
        Solid? lastMoved = null;
        foreach (var solid in Solids)
        {
            // Sleepers are colliders that were disabled together with their body. All enabled colliders have been attached above, so the remaining sleepers are
            // still disabled.
            if (solid.Sleepers.Count > 0) solid.ForgetSleepers();
            bool wasMoved = solid.FollowNode();
            if (wasMoved) lastMoved = solid;
        }
        foreach (var collider in colliders) UpdateShapes(collider);
        Outdated.Clear();
        // The physics library must look for new contacts. One call is enough for all objects that were moved.
        lastMoved?.Announce();
    }

    /// <summary>Attaches a collider anew if it belongs to another body than before.</summary>
    void UpdateBody(Collider collider)
    {
        // A collider without a body is an object of its own.
        var currentBody = collider.Solid!.HasBody ? collider.Solid : null;
        if (BodyOf(collider) == currentBody) return;
        Detach(collider);
        Attach(collider);
    }

    static Solid? BodyOf(Collider collider)
    {
        for (var node = collider.Node; node != null; node = node.Parent)
            if (node.Get<Body>()?.Solid is { } solid) return solid;
        return null;
    }

    void Attach(Collider collider)
    {
        var solid = BodyOf(collider);
        if (solid == null)
        {
            solid = new Solid(this, collider.Node, body: null);
            Solids.Add(solid);
        }
        else
        {
            solid.FollowNode(); // The game may have moved the body since the last step.
        }
        var placement = PlacementOf(collider, solid);
        solid.Colliders.Add(collider);
        collider.Solid = solid;
        // If the collider was disabled together with this body, the body still has its shapes.
        bool canKeepShapes = collider.SleepsWith == solid && !collider.Stale && placement.IsLike(collider.Placed);
        if (canKeepShapes)
        {
            solid.Sleepers.Remove(collider);
            collider.SleepsWith = null;
        }
        else
        {
            // The old shapes may belong to another body, which must remove them itself.
            collider.LeaveDisabledBody();
            BuildShapes(collider, placement);
        }
    }

    void UpdateShapes(Collider collider)
    {
        int version = collider.Node.WorldVersion;
        bool isUnchanged = !collider.Stale && version == collider.SeenVersion && collider.Node.Layer == collider.Placed.Layer;
        if (isUnchanged) return;
        collider.SeenVersion = version;
        var placement = PlacementOf(collider, collider.Solid!);
        if (collider.Stale || !placement.IsLike(collider.Placed)) BuildShapes(collider, placement);
    }

    static Placement PlacementOf(Collider collider, Solid solid)
    {
        var node = collider.Node;
        return node == solid.Node
            ? new(Origin: Vector2.Zero, Angle: 0, node.WorldScale, node.Layer)
            : new(solid.FromWorld(node.WorldPosition), solid.AngleFromWorld(node.WorldAngle), node.WorldScale, node.Layer);
    }

    void BuildShapes(Collider collider, Placement placement)
    {
        var solid = collider.Solid!;
        foreach (var fixture in collider.Fixtures) solid.Detach(fixture);
        collider.Fixtures.Clear();
        collider.Placed = placement;
        int layer = Layers.BitOf(placement.Layer);
        // A circle stays round if its node is stretched, and grows with the larger scale.
        float radiusScale = MathF.Max(MathF.Abs(placement.Scale.X), MathF.Abs(placement.Scale.Y)) / Unit;
        collider.MarkUpToDate();
        foreach (var shape in collider.CreateShapes(point => solid.FromWorld(collider.Node.ToWorld(point)), radiusScale))
        {
            var fixture = solid.Attach(shape);
            fixture.Tag = collider;
            fixture.Friction = fixture.Restitution = 0;
            fixture.IsSensor = collider.Trigger || OnlyTouches;
            fixture.CollisionCategories = (Category)layer;
            fixture.CollidesWith = (Category)TouchedBy(placement.Layer);
            collider.Fixtures.Add(fixture);
        }
    }

    static int TouchedBy(string layer)
    {
        if (layer == "") layer = "Default";
        int apart = 0;
        foreach (var pair in Layers.Apart)
        {
            if (pair[0] == layer) apart |= Layers.BitOf(pair[1]);
            if (pair[1] == layer) apart |= Layers.BitOf(pair[0]);
        }
        return ~apart;
    }
}
