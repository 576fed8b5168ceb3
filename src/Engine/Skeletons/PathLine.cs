using System.Numerics;

namespace Engine;

/// <summary>A smooth line through several points, along which positions are measured by distance.</summary>
sealed class PathLine
{
    const int kStepsPerSection = 12;

    readonly Vector2[] mPoints;
    readonly float[] mDistances;

    internal PathLine(Vector2[] through)
    {
        var points = new List<Vector2> { through[0] };
        for (int i = 0; i + 1 < through.Length; i++)
        {
            var before = through[Math.Max(0, i - 1)];
            var from = through[i];
            var to = through[i + 1];
            var after = through[Math.Min(through.Length - 1, i + 2)];
            for (int step = 1; step <= kStepsPerSection; step++) points.Add(Between(before, from, to, after, (float)step / kStepsPerSection));
        }
        mPoints = [.. points];
        mDistances = new float[mPoints.Length];
        for (int i = 1; i < mPoints.Length; i++) mDistances[i] = mDistances[i - 1] + Vector2.Distance(mPoints[i - 1], mPoints[i]);
    }

    internal float Length => mDistances[^1];

    /// <summary>Position and direction at a distance from the beginning. Beyond its ends the line goes on straight.</summary>
    internal (Vector2 Place, Vector2 Direction) At(float distance)
    {
        if (mPoints.Length < 2) return (mPoints[0], Vector2.UnitX);
        int next = 1;
        while (next < mPoints.Length - 1 && mDistances[next] < distance) next++;
        var step = mPoints[next] - mPoints[next - 1];
        if (step == Vector2.Zero) return (mPoints[next], Vector2.UnitX);
        var direction = Vector2.Normalize(step);
        return (mPoints[next - 1] + direction * (distance - mDistances[next - 1]), direction);
    }

    /// <summary>A point on the Catmull-Rom curve between two points.</summary>
    static Vector2 Between(Vector2 before, Vector2 from, Vector2 to, Vector2 after, float share)
    {
        float square = share * share, cube = square * share;
        return 0.5f * (2 * from + (to - before) * share + (2 * before - 5 * from + 4 * to - after) * square + (3 * from - before - 3 * to + after) * cube);
    }
}
