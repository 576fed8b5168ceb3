namespace SR_MiniTasks.CookieCarve;

/// <summary>Cubic Bezier curves, from p0 to p3 with the control points p1 and p2.</summary>
public static class Bezier
{
    public static Vector2 GetPoint(Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3, float t)
    {
        t = Math.Clamp(t, 0, 1);
        float rest = 1 - t;
        return rest * rest * rest * p0
            + 3 * rest * rest * t * p1
            + 3 * rest * t * t * p2
            + t * t * t * p3;
    }

    public static Vector2 GetFirstDerivative(Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3, float t)
    {
        t = Math.Clamp(t, 0, 1);
        float rest = 1 - t;
        return 3 * rest * rest * (p1 - p0)
            + 6 * rest * t * (p2 - p1)
            + 3 * t * t * (p3 - p2);
    }
}

/// <summary>A path of several curves, each of which begins where the previous one ends.</summary>
public sealed class BezierSpline : Component
{
    /// <summary>The start point, then two control points and the end point of each curve, in the node's own coordinates.</summary>
    [Field] List<Vector2> points = [];

    public int CurveCount => (points.Count - 1) / 3;

    /// <param name="t">Position on the path, from 0 to 1.</param>
    public Vector2 GetPoint(float t)
    {
        var (first, part) = CurveAt(t);
        return Node.ToWorld(Bezier.GetPoint(points[first], points[first + 1], points[first + 2], points[first + 3], part));
    }

    public Vector2 GetVelocity(float t)
    {
        var (first, part) = CurveAt(t);
        var velocity = Bezier.GetFirstDerivative(points[first], points[first + 1], points[first + 2], points[first + 3], part);
        // Unlike a position, a velocity doesn't depend on where the node is.
        return Node.ToWorld(velocity) - Node.WorldPosition;
    }

    public Vector2 GetDirection(float t) => Vector2.Normalize(GetVelocity(t));

    /// <summary>Makes the path a closed curve through all corners.</summary>
    public void SetClosedPath(IReadOnlyList<Vector2> corners)
    {
        points = [corners[0]];
        for (int i = 0; i < corners.Count; i++)
        {
            var before = corners[(i + corners.Count - 1) % corners.Count];
            var from = corners[i];
            var to = corners[(i + 1) % corners.Count];
            var after = corners[(i + 2) % corners.Count];
            // As in a Catmull-Rom spline, the tangent at each corner is half the way from the previous corner to the next one.
            // The control points of a Bezier curve lie a third of the tangents away from its ends.
            points.AddRange([from + (to - before) / 6, to - (after - from) / 6, to]);
        }
    }

    /// <summary>Finds the curve for a position on the path. Returns the index of the curve's first point, and the position on the curve, from 0 to 1.</summary>
    (int First, float Part) CurveAt(float t)
    {
        if (t >= 1) return (points.Count - 4, 1);
        float along = Math.Clamp(t, 0, 1) * CurveCount;
        int curve = (int)along;
        return (curve * 3, along - curve);
    }
}
