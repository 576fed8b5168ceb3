namespace Client;

/// <summary>Draws the path between two points of a map, and lets a figure walk between them.</summary>
public sealed class NavMeshPathCalculatorTest : Component
{
    [Field] MapView mMap = null!;
    [Field] float sampleDist = 10;
    [Field] Node startPoint = null!;
    [Field] Node targetPoint = null!;
    [Field] Line mLine = null!;
    /// <summary>Marker for each corner of the path except the last.</summary>
    [Field] Template mCorner = null!;
    [Field] BehaviorTree mWalker = null!;

    readonly List<Vector2> mPath = [];
    readonly List<Node> mCorners = [];

    /// <summary>The points for which the path was last drawn.</summary>
    (Vector2 Start, Vector2 Target) mDrawnPoints;

    protected override void OnFrame()
    {
        Vector2 start = startPoint.WorldPosition;
        Vector2 target = targetPoint.WorldPosition;
        if ((start, target) == mDrawnPoints || mMap.Layout is not { } map) return;
        bool isFirstPath = mDrawnPoints == default;
        if (isFirstPath) mWalker.Node.WorldPosition = start;
        mDrawnPoints = (start, target);
        mWalker.Set("from", start);
        mWalker.Set("to", target);
        mWalker.Enabled = true;
        map.CalculatePath(start, target, mPath, sampleDist);
        mLine.Points = [.. mPath.Select(mLine.Node.ToLocal)];
        while (mCorners.Count < mPath.Count) mCorners.Add(mCorner.Make(Node));
        for (int i = 0; i < mCorners.Count; i++)
        {
            // The last point is the target. Markers after it are left from a longer path.
            mCorners[i].Active = i < mPath.Count - 1;
            if (i < mPath.Count) mCorners[i].WorldPosition = mPath[i];
        }
    }
}
