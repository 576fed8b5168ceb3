/*
 * Tests two placed shapes for overlap without keeping any state. If one is a circle, its centre is
 * brought into the other shape's coordinates and its distance from there is compared with the
 * radius. Pairs without a circle go to the library's own test.
 */
using nkast.Aether.Physics2D.Collision;
using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Common;

namespace Engine;

/// <summary>Checks whether two shapes overlap. Circles are measured here, since the physics library would create garbage for them.</summary>
static class ShapeDistance
{
    public static bool Overlap(Shape a, ref Transform atA, Shape b, ref Transform atB)
    {
        if (a is CircleShape circleA) return OverlapsCircle(circleA, ref atA, b, ref atB);
        // Overlap is symmetric, so the two shapes can swap roles.
        if (b is CircleShape circleB) return OverlapsCircle(circleB, ref atB, a, ref atA);
        return Collision.TestOverlap(a, indexA: 0, b, indexB: 0, ref atA, ref atB);
    }

    static bool OverlapsCircle(CircleShape circle, ref Transform at, Shape shape, ref Transform atShape)
    {
        var center = Transform.Multiply(circle.Position, ref at);
        // Transforms only turn and shift, so the radius holds unchanged in these coordinates.
        var local = Transform.Divide(ref center, ref atShape);
        return shape switch
        {
            CircleShape other => (local - other.Position).Length() <= circle.Radius + other.Radius,
            EdgeShape edge => DistanceToLine(local, edge.Vertex1, edge.Vertex2) <= circle.Radius,
            PolygonShape polygon => DistanceToPolygon(local, polygon) <= circle.Radius,
            _ => Collision.TestOverlap(circle, indexA: 0, shape, indexB: 0, ref at, ref atShape),
        };
    }

    static float DistanceToPolygon(Vector2 point, PolygonShape polygon)
    {
        float nearest = float.MaxValue;
        bool inside = true;
        int count = polygon.Vertices.Count;
        for (int i = 0; i < count; i++)
        {
            var corner = polygon.Vertices[i];
            var normal = polygon.Normals[i];
            // Normals point outwards and the polygon is convex, so being beyond a single side puts
            // the point outside.
            bool isBeyondSide = (point.X - corner.X) * normal.X + (point.Y - corner.Y) * normal.Y > 0;
            if (isBeyondSide) inside = false;
            int next = i + 1 == count ? 0 : i + 1;
            nearest = MathF.Min(nearest, DistanceToLine(point, corner, polygon.Vertices[next]));
        }
        // Without the zero, a small circle deep inside would be missed: the middle of a 2 by 2 box
        // is 1 away from each side.
        return inside ? 0 : nearest;
    }

    /// <summary>
    /// Measures to the segment, not the endless line: from (0, 0) to (4, 0), the point (7, 4) gives
    /// 28 / 16, clamped to 1, so the distance is 5. If both ends coincide, the tiny divisor avoids
    /// 0 / 0 and the share is 0.
    /// </summary>
    static float DistanceToLine(Vector2 point, Vector2 from, Vector2 to)
    {
        var way = to - from;
        var toPoint = point - from;
        // The nearest point of the line lies at this share of it.
        float share = Math.Clamp((toPoint.X * way.X + toPoint.Y * way.Y) / MathF.Max(way.LengthSquared(), float.Epsilon), 0, 1);
        return (toPoint - way * share).Length();
    }
}
