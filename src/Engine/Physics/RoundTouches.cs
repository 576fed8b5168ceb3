using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Controllers;
using nkast.Aether.Physics2D.Dynamics;

namespace Engine;

/// <summary>
/// Finds the pairs of touching colliders that don't stop each other (triggers, and everything in the interface), if at least one of the two is a circle. The
/// physics library would create garbage for each such pair in each step.
/// </summary>
sealed class RoundTouches : Controller
{
    readonly List<(Fixture A, Fixture B)> near = [];

    /// <summary>The pairs in <see cref="near"/>, for fast look-ups.</summary>
    readonly HashSet<(Fixture, Fixture)> known = [];

    /// <summary>The method <see cref="ForgetIfParted"/>. It is stored, since a new delegate in each step would be garbage.</summary>
    readonly Predicate<(Fixture A, Fixture B)> forgetIfParted;

    public RoundTouches(World physics)
    {
        forgetIfParted = ForgetIfParted;
        physics.ContactManager.ContactFilter = LeaveToPhysicsOrRemember;
        physics.Add(this);
    }

    public List<(Collider A, Collider B)> Touching { get; } = [];

    /// <summary>Finds the pairs that touch each other now. Called by the physics library in each step.</summary>
    public override void Update(float dt)
    {
        Touching.Clear();
        near.RemoveAll(forgetIfParted);
        foreach (var (a, b) in near)
        {
            var atA = a.Body.GetTransform();
            var atB = b.Body.GetTransform();
            if (a.Tag is Collider one && b.Tag is Collider other && ShapeDistance.Overlap(a.Shape, ref atA, b.Shape, ref atB)) Touching.Add((one, other));
        }
    }

    /// <summary>
    /// Whether the physics library handles a pair of shapes. If not, this class remembers the pair and handles it. May be called many times for the same pair.
    /// </summary>
    bool LeaveToPhysicsOrRemember(Fixture a, Fixture b)
    {
        bool hasTrigger = a.IsSensor || b.IsSensor;
        bool hasCircle = a.Shape is CircleShape || b.Shape is CircleShape;
        if (!hasTrigger || !hasCircle) return true;
        if (known.Contains((a, b)) || known.Contains((b, a))) return false;
        known.Add((a, b));
        near.Add((a, b));
        return false;
    }

    /// <summary>Whether two shapes are no longer near each other. If so, also removes the pair from <see cref="known"/>.</summary>
    bool ForgetIfParted((Fixture A, Fixture B) pair)
    {
        var (a, b) = pair;
        // Shapes that were removed or disabled have no proxy. All others have one.
        bool areThere = a.ProxyCount > 0 && b.ProxyCount > 0;
        bool canMeet = areThere && !(IsStatic(a) && IsStatic(b));
        if (canMeet && World.ContactManager.BroadPhase.TestOverlap(a.Proxies[0].ProxyId, b.Proxies[0].ProxyId)) return false;
        known.Remove(pair);
        return true;
    }

    static bool IsStatic(Fixture fixture) => fixture.Body.BodyType == nkast.Aether.Physics2D.Dynamics.BodyType.Static;
}
