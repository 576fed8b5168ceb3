/*
 * Turns corner points into solid polygons (Filled) or a chain of separate edges (Line). Both first
 * drop nearly coinciding neighbours through Distinct. If too few corners remain, the result is
 * empty.
 */
using System.Numerics;
using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Common;
using nkast.Aether.Physics2D.Common.Decomposition;
using Vector2 = System.Numerics.Vector2;

namespace Engine;

/// <summary>Creates physics shapes from corner points. An outline without extent has no shapes.</summary>
static class Outlines
{
    /// <summary>Lengths up to this one count as zero.</summary>
    public const float Smallest = 0.0001f;

    /// <summary>Most corners that a single shape can have in the physics library.</summary>
    const int MaxCorners = 8;

    public static IEnumerable<Shape> Filled(Vector2[] corners)
    {
        var outline = new Vertices(corners.Length);
        foreach (var corner in Distinct(corners, closed: true)) outline.Add(corner.ToPhysics());
        // The limit is an area, hence the square: 0.0001 * 0.0001 = 0.00000001. The sign only
        // tells the winding, so it is ignored.
        if (outline.Count < 3 || MathF.Abs(outline.GetSignedArea()) < Smallest * Smallest) return [];
        outline.ForceCounterClockWise();
        // A concave outline, or one with nine or more corners, doesn't fit one polygon and is
        // split into convex parts.
        if (outline.Count <= MaxCorners && outline.IsConvex()) return [new PolygonShape(outline, density: 1)];
        return Triangulate.ConvexPartition(outline, TriangulationAlgorithm.Bayazit).Select(part => new PolygonShape(part, density: 1));
    }

    public static IEnumerable<Shape> Line(Vector2[] corners)
    {
        var points = Distinct(corners, closed: false);
        for (int i = 1; i < points.Count; i++) yield return new EdgeShape(points[i - 1].ToPhysics(), points[i].ToPhysics());
    }

    static List<Vector2> Distinct(Vector2[] corners, bool closed)
    {
        var kept = new List<Vector2>();
        foreach (var corner in corners)
            if (kept.Count == 0 || Vector2.Distance(kept[^1], corner) > Smallest) kept.Add(corner);
        // Corners A, B, C, A become A, B, C, since closing the outline already joins the last to
        // the first.
        if (closed && kept.Count > 1 && Vector2.Distance(kept[0], kept[^1]) <= Smallest) kept.RemoveAt(kept.Count - 1);
        return kept;
    }
}
