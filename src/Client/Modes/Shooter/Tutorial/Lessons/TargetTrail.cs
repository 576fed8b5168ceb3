namespace Client;

/// <summary>A trail of marks on the ground that shows the player the way to a target.</summary>
public sealed class TargetTrail : Component
{
    const float kSpacing = 1.6f, kSpeed = 2.4f, kStartGap = 1.3f, kEndGap = 1.2f, kPathInterval = 0.3f;
    const int kMaxMarks = 18;

    static readonly Color sArrowColor = Color.Parse("#FFDF00")!.Value;

    [Field] Sprite sprtArrow = null!;
    [Field] Sprite sprtLine = null!;
    [Field] MapView mMap = null!;

    readonly List<Image> mMarks = [];
    readonly List<Vector2> mCorners = [];
    Node? mFrom;

    /// <summary>True while there is a trail.</summary>
    bool isTargetArrowUpdate;

    /// <summary>Where the trail leads.</summary>
    Vector2 v3TargetArrow;
    double mNextPathTime;

    /// <summary>Where the trail leads; null while there is none.</summary>
    public Vector2? Goal => isTargetArrowUpdate ? v3TargetArrow : null;

    /// <summary>Vector from the player to the next corner of the trail. Means nothing while <see cref="Goal"/> is null.</summary>
    public Vector2 FirstWay
    {
        get
        {
            if (mCorners.Count < 2 || !mFrom.IsAlive()) return Vector2.Zero;
            return mCorners[1] - mFrom.WorldPosition;
        }
    }

    /// <param name="isWay">True for arrows to follow, false for dots that only show where to look.</param>
    public void Lead(Node? from, Node to, bool isWay)
    {
        mFrom = from;
        v3TargetArrow = to.WorldPosition;
        isTargetArrowUpdate = true;
        mNextPathTime = 0;
        foreach (var mark in mMarks)
        {
            mark.Sprite = isWay ? sprtArrow : sprtLine;
            mark.Color = isWay ? sArrowColor : Color.White;
            mark.Node.Scale = isWay ? new(1.7f, 1.3f) : new(1.4f);
        }
    }

    public void Stop()
    {
        isTargetArrowUpdate = false;
        foreach (var mark in mMarks) mark.Node.Active = false;
    }

    protected override void OnCreated()
    {
        for (int i = 0; i < kMaxMarks; i++)
        {
            var mark = new Node("Mark", Node).Add<Image>();
            mark.SortLayer = "Marks";
            mark.Node.Active = false;
            mMarks.Add(mark);
        }
    }

    protected override void OnFrame()
    {
        if (!mFrom.IsAlive() || !isTargetArrowUpdate) return;
        if (Clock.Now >= mNextPathTime) FindPath(mFrom.WorldPosition, v3TargetArrow);
        float length = 0;
        for (int i = 1; i < mCorners.Count; i++) length += Vector2.Distance(mCorners[i - 1], mCorners[i]);
        // The marks move towards the target. When they have come as far as the next mark, they start again.
        float movedBy = (float)(Clock.Now * kSpeed % kSpacing);
        float distance = kStartGap + movedBy;
        foreach (var mark in mMarks)
        {
            mark.Node.Active = distance < length - kEndGap;
            if (mark.Node.Active) Place(mark, distance, length);
            distance += kSpacing;
        }
    }

    void FindPath(Vector2 from, Vector2 to)
    {
        mNextPathTime = Clock.Now + kPathInterval;
        bool hasPath = mMap.Layout is { } map && map.Walk.Find(from, to, mCorners) != Maps.PathKind.None;
        if (hasPath) return;
        // Without a path, the trail leads straight to the target.
        mCorners.Clear();
        mCorners.Add(from);
        mCorners.Add(to);
    }

    /// <param name="distance">Distance of the mark from the start of the trail.</param>
    void Place(Image mark, float distance, float length)
    {
        // Marks fade in over the first unit of the trail, and out over the last one.
        float fromStart = distance - kStartGap;
        float toEnd = length - kEndGap - distance;
        mark.Alpha = Math.Clamp(MathF.Min(fromStart, toEnd), 0, 1);
        // Finds the corner after which the mark lies, and the distance of the mark from there.
        int lastStart = mCorners.Count - 2;
        int corner = 0;
        float fromCorner = distance;
        while (corner < lastStart && fromCorner > SectionAfter(corner).Length())
        {
            fromCorner -= SectionAfter(corner).Length();
            corner++;
        }
        var section = SectionAfter(corner);
        float sectionLength = section.Length();
        if (sectionLength <= 0) return;
        mark.Node.WorldPosition = mCorners[corner] + section / sectionLength * fromCorner;
        mark.Node.Angle = MathF.Atan2(section.Y, section.X) * 180 / MathF.PI;
    }

    /// <summary>Vector from a corner of the trail to the next one.</summary>
    Vector2 SectionAfter(int corner) => mCorners[corner + 1] - mCorners[corner];
}
