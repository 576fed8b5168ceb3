using System.Numerics;
using nkast.Aether.Physics2D.Collision;
using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Common;
using nkast.Aether.Physics2D.Dynamics;
using Vector2 = System.Numerics.Vector2;

namespace Engine;

/// <summary>Queries for colliders in the world. They keep no references to the results, which would keep the whole scene in memory.</summary>
public static class Physics
{
    static readonly CircleShape circleShape = new(radius: 1, density: 1);
    static readonly PolygonShape boxShape = new(new Vertices { new(-1, -1), new(1, -1), new(1, 1), new(-1, 1) }, density: 0);
    static readonly BroadPhaseQueryCallback addOverlap = AddOverlap;
    static readonly BroadPhaseRayCastCallback addRayHit = AddRayHit;

    // Arguments and results of the current query, for the callbacks of the physics library.
    static Shape probe = circleShape;
    static Transform probeAt = Transform.Identity;
    static int mask, count;
    static Collider[] colliders = [];
    static Hit[] hits = [];
    static readonly Hit[] nearest = new Hit[1];
    static readonly Collider[] swept = new Collider[64];
    static Vector2 start;
    static float length;

    /// <summary>Fills an array with colliders that overlap a circle, and returns how many it has put there.</summary>
    public static int Overlap(Vector2 center, float radius, Collider[] found, Layers layers)
    {
        circleShape.Radius = MathF.Max(radius, Outlines.Smallest);
        return Overlap(circleShape, center, new Vector2(radius), found, layers);
    }

    /// <summary>Fills an array with colliders that overlap a box, and returns how many it has put there.</summary>
    public static int Overlap(Box box, Collider[] found, Layers layers)
    {
        var half = new Vector2(box.Width, box.Height) / 2;
        Stretch(half);
        return Overlap(boxShape, new Vector2(box.X, box.Y) + half, half, found, layers);
    }

    public static Found Find(Vector2 center, float radius, Collider[] found, Layers layers) => new(found, Overlap(center, radius, found, layers));

    public static Found Find(Box box, Collider[] found, Layers layers) => new(found, Overlap(box, found, layers));

    public static Hit? Ray(Vector2 from, Vector2 way, Layers layers)
    {
        if (RayAll(from, way, nearest, layers) == 0) return null;
        var hit = nearest[0];
        nearest[0] = default;
        return hit;
    }

    /// <summary>Fills an array with the hits of a ray, one for each collider and the nearest first, and returns their number. Triggers don't count.</summary>
    public static int RayAll(Vector2 from, Vector2 way, Hit[] found, Layers layers)
    {
        hits = found;
        mask = layers.Bits;
        count = 0;
        start = from;
        length = way.Length();
        if (length < Outlines.Smallest || found.Length == 0) return 0;
        PhysicsWorld.World.Settle();
        var ray = new RayCastInput { Point1 = from.ToPhysics(), Point2 = (from + way).ToPhysics(), MaxFraction = 1 };
        BroadPhase.RayCast(addRayHit, ref ray);
        hits = [];
        return count;
    }

    /// <summary>Returns the first collider that a moving box hits; null if there is none. Triggers don't count.</summary>
    public static Hit? Sweep(Box box, Vector2 way, Layers layers)
    {
        var half = new Vector2(box.Width, box.Height) / 2;
        var from = new Vector2(box.X, box.Y) + half;
        Vector2 low = Vector2.Min(from, from + way) - half, high = Vector2.Max(from, from + way) + half;
        int candidates = Overlap(Box.Between(low, high), swept, layers);
        // The query has given the shape the size of the whole area.
        Stretch(half);
        Hit? first = null;
        for (int i = 0; i < candidates; i++)
        {
            if (swept[i].Trigger) continue;
            foreach (var fixture in swept[i].Fixtures)
            {
                float share = FractionUntilHit(fixture, from, way);
                bool isHit = share <= 1;
                if (!isHit) continue;
                float distance = share * way.Length();
                if (first == null || distance < first.Value.Distance) first = new Hit(swept[i], from + way * share, distance);
            }
        }
        Array.Clear(swept, 0, candidates);
        return first;
    }

    /// <summary>Gives <see cref="boxShape"/> a size.</summary>
    static void Stretch(Vector2 half)
    {
        half = Vector2.Max(half, new Vector2(Outlines.Smallest));
        // Each corner stays in its quadrant, so the normals that the shape has stored for its sides remain valid.
        var corners = boxShape.Vertices;
        for (int i = 0; i < corners.Count; i++) corners[i] = new(MathF.CopySign(half.X, corners[i].X), MathF.CopySign(half.Y, corners[i].Y));
    }

    static int Overlap(Shape shape, Vector2 center, Vector2 half, Collider[] found, Layers layers)
    {
        probe = shape;
        probeAt = new Transform(center.ToPhysics(), angle: 0);
        colliders = found;
        mask = layers.Bits;
        count = 0;
        PhysicsWorld.World.Settle();
        var area = new AABB((center - half).ToPhysics(), (center + half).ToPhysics());
        BroadPhase.Query(addOverlap, ref area);
        colliders = [];
        return count;
    }

    static IBroadPhase BroadPhase => PhysicsWorld.World.Physics.ContactManager.BroadPhase;

    /// <summary>Called for each shape that may overlap the probe. Returns true, since the search always goes on.</summary>
    static bool AddOverlap(int proxy)
    {
        var fixture = BroadPhase.GetProxy(proxy).Fixture;
        if (((int)fixture.CollisionCategories & mask) == 0 || fixture.Tag is not Collider collider) return true;
        if (Array.IndexOf(colliders, collider, 0, count) >= 0) return true;
        var at = fixture.Body.GetTransform();
        if (ShapeDistance.Overlap(probe, ref probeAt, fixture.Shape, ref at)) Insert(collider);
        return true;
    }

    /// <summary>Adds a collider to the results, in the order of creation. A full array keeps those that were created first.</summary>
    static void Insert(Collider collider)
    {
        int place = count;
        while (place > 0 && colliders[place - 1].Serial > collider.Serial) place--;
        InsertAt(place, collider, colliders);
    }

    /// <summary>Puts a result at a place among the others. If the array is full, the last result drops out, which may be the new one.</summary>
    static void InsertAt<T>(int place, T result, T[] results)
    {
        if (place == results.Length) return;
        if (count < results.Length) count++;
        Array.Copy(results, place, results, place + 1, count - place - 1);
        results[place] = result;
    }

    /// <summary>Called for each shape that the ray may hit. Returns the fraction of the ray at which the search ends.</summary>
    static float AddRayHit(ref RayCastInput ray, int proxy)
    {
        var fixture = BroadPhase.GetProxy(proxy).Fixture;
        if (((int)fixture.CollisionCategories & mask) == 0 || fixture.Tag is not Collider { Trigger: false } collider) return ray.MaxFraction;
        if (!fixture.RayCast(out var met, ref ray, childIndex: 0)) return ray.MaxFraction;
        // A collider of several shapes has edges inside, which must not stop a ray that starts within it.
        bool hasEdgesInside = collider.Fixtures.Count > 1 && collider is not PolygonCollider { Open: true };
        if (hasEdgesInside && collider.Holds(start)) return ray.MaxFraction;
        var way = new Vector2(ray.Point2.X - ray.Point1.X, ray.Point2.Y - ray.Point1.Y);
        Insert(new Hit(collider, start + way * met.Fraction, met.Fraction * length));
        // Once the array is full, only nearer hits matter.
        return count == hits.Length ? hits[count - 1].Distance / length : ray.MaxFraction;
    }

    /// <summary>Adds a hit to the results, nearest first. Only the nearest hit of each collider counts.</summary>
    static void Insert(Hit hit)
    {
        int earlier = IndexOfHit(hit.Collider);
        if (earlier >= 0)
        {
            if (hits[earlier].Distance <= hit.Distance) return;
            // The new hit replaces the earlier one, which is farther away.
            count--;
            Array.Copy(hits, earlier + 1, hits, earlier, count - earlier);
        }
        int place = count;
        while (place > 0 && hits[place - 1].Distance > hit.Distance) place--;
        InsertAt(place, hit, hits);
    }

    /// <summary>Index of the hit on a collider among the results; -1 if there is none yet.</summary>
    static int IndexOfHit(Collider collider)
    {
        for (int i = 0; i < count; i++)
            if (hits[i].Collider == collider) return i;
        return -1;
    }

    /// <summary>Fraction of the way at which the moving box hits a shape; more than 1 if it never does.</summary>
    static float FractionUntilHit(Fixture fixture, Vector2 from, Vector2 way)
    {
        var body = fixture.Body;
        var input = new TOIInput
        {
            ProxyA = new DistanceProxy(boxShape, index: 0),
            ProxyB = new DistanceProxy(fixture.Shape, index: 0),
            // C0 and C are the centres before and after the movement, A0 and A the angles. Only the box moves.
            SweepA = new Sweep { C0 = from.ToPhysics(), C = (from + way).ToPhysics() },
            SweepB = new Sweep { C0 = body.Position, C = body.Position, A0 = body.Rotation, A = body.Rotation },
            TMax = 1,
        };
        TimeOfImpact.CalculateTimeOfImpact(out var output, ref input);
        return output.State switch
        {
            TOIOutputState.Touching => output.T,
            TOIOutputState.Overlapped => 0,
            _ => float.MaxValue,
        };
    }
}
