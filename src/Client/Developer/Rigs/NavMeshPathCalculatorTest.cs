namespace Client;

/// <summary>Draws the path between two points of a map, and lets a figure walk along it.</summary>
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
    (Vector2, Vector2) mDrawn;

    protected override void OnFrame()
    {
        var ends = (startPoint.WorldPosition, targetPoint.WorldPosition);
        if (ends == mDrawn || mMap.Layout is not { } map) return;
        if (mDrawn == default) mWalker.Node.WorldPosition = ends.Item1;
        mDrawn = ends;
        mWalker.Set("from", ends.Item1);
        mWalker.Set("to", ends.Item2);
        mWalker.Enabled = true;
        map.CalculatePath(ends.Item1, ends.Item2, mPath, sampleDist);
        mLine.Points = [.. mPath.Select(mLine.Node.ToLocal)];
        while (mCorners.Count < mPath.Count) mCorners.Add(mCorner.Make(Node));
        for (int i = 0; i < mCorners.Count; i++)
        {
            mCorners[i].Active = i < mPath.Count - 1;
            if (i < mPath.Count) mCorners[i].WorldPosition = mPath[i];
        }
    }
}
