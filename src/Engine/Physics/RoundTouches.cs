using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Controllers;
using nkast.Aether.Physics2D.Dynamics;

namespace Engine;

/// <summary>Measures which round triggers touch: the physics would make garbage for every pair that comes near, in every step.</summary>
sealed class RoundTouches : Controller
{
    readonly List<(Fixture A, Fixture B)> near = [];
    readonly HashSet<(Fixture, Fixture)> known = [];
    readonly Predicate<(Fixture A, Fixture B)> hasParted;

    public RoundTouches(World physics)
    {
        hasParted = HasParted;
        physics.ContactManager.ContactFilter = IsForPhysics;
        physics.Add(this);
    }

    public List<(Collider A, Collider B)> Touching { get; } = [];

    /// <summary>Runs in each step when the physics measures its own pairs.</summary>
    public override void Update(float dt)
    {
        Touching.Clear();
        near.RemoveAll(hasParted);
        foreach (var (a, b) in near)
        {
            var (atA, atB) = (a.Body.GetTransform(), b.Body.GetTransform());
            if (a.Tag is Collider one && b.Tag is Collider other && ShapeDistance.Overlap(a.Shape, ref atA, b.Shape, ref atB)) Touching.Add((one, other));
        }
    }

    /// <summary>Asked whenever two come near each other, also if they were near before.</summary>
    bool IsForPhysics(Fixture a, Fixture b)
    {
        if (!a.IsSensor && !b.IsSensor || a.Shape is not CircleShape && b.Shape is not CircleShape) return true;
        if (!known.Contains((b, a)) && known.Add((a, b))) near.Add((a, b));
        return false;
    }

    bool HasParted((Fixture A, Fixture B) pair)
    {
        var (a, b) = pair;
        // what was taken out of the world, or sleeps, has no proxy
        if (a.ProxyCount > 0 && b.ProxyCount > 0 && !(IsStatic(a) && IsStatic(b))
            && World.ContactManager.BroadPhase.TestOverlap(a.Proxies[0].ProxyId, b.Proxies[0].ProxyId)) return false;
        known.Remove(pair);
        return true;
    }

    static bool IsStatic(Fixture fixture) => fixture.Body.BodyType == nkast.Aether.Physics2D.Dynamics.BodyType.Static;
}
