namespace Client;

/// <summary>Marks on the ground that run from me to where I am to go, round every wall.</summary>
public sealed class TargetTrail : Component
{
    const float kPitch = 1.6f, kPace = 2.4f, kBegins = 1.3f, kEnds = 1.2f, kReplan = 0.3f;
    const int kMarks = 18;

    static readonly Color sWay = Color.Parse("#FFDF00")!.Value;

    [Field] Sprite sprtArrow = null!;
    [Field] Sprite sprtLine = null!;
    [Field] MapView mMap = null!;

    readonly List<Image> mMarks = [];
    readonly List<Vector2> mCorners = [];
    Node? mFrom;
    bool isTargetArrowUpdate;
    Vector2 v3TargetArrow;
    double mNextPlan;

    /// <summary>Where it leads, if anywhere, and how one sets off.</summary>
    public Vector2? Goal => isTargetArrowUpdate ? v3TargetArrow : null;
    public Vector2 FirstWay => mCorners.Count > 1 && mFrom.IsAlive() ? mCorners[1] - mFrom.WorldPosition : Vector2.Zero;

    /// <param name="isWay">Arrows say "go there", dots only "look there".</param>
    public void Lead(Node? from, Node to, bool isWay)
    {
        mFrom = from;
        v3TargetArrow = to.WorldPosition;
        isTargetArrowUpdate = true;
        mNextPlan = 0;
        foreach (var mark in mMarks)
            (mark.Sprite, mark.Color, mark.Node.Scale) = isWay ? (sprtArrow, sWay, new Vector2(1.7f, 1.3f)) : (sprtLine, Color.White, new Vector2(1.4f));
    }

    public void Stop()
    {
        isTargetArrowUpdate = false;
        foreach (var mark in mMarks) mark.Node.Active = false;
    }

    protected override void OnCreated()
    {
        for (int i = 0; i < kMarks; i++)
        {
            var mark = new Node("Mark", Node).Add<Image>();
            (mark.SortLayer, mark.Node.Active) = ("Marks", false);
            mMarks.Add(mark);
        }
    }

    protected override void OnFrame()
    {
        if (!mFrom.IsAlive() || !isTargetArrowUpdate) return;
        if (Clock.Now >= mNextPlan) Plan(mFrom.WorldPosition, v3TargetArrow);
        float length = 0;
        for (int i = 1; i < mCorners.Count; i++) length += Vector2.Distance(mCorners[i - 1], mCorners[i]);
        float at = kBegins + (float)(Clock.Now * kPace % kPitch);
        foreach (var mark in mMarks)
        {
            mark.Node.Active = at < length - kEnds;
            if (mark.Node.Active) Place(mark, at, length);
            at += kPitch;
        }
    }

    void Plan(Vector2 from, Vector2 to)
    {
        mNextPlan = Clock.Now + kReplan;
        if (mMap.Layout is { } map && map.Walk.Find(from, to, mCorners) != Maps.PathKind.None) return;
        mCorners.Clear();
        mCorners.Add(from);
        mCorners.Add(to);
    }

    void Place(Image mark, float at, float length)
    {
        mark.Alpha = Math.Clamp(MathF.Min(at - kBegins, length - kEnds - at), 0, 1);
        for (int i = 1; i < mCorners.Count; i++)
        {
            var way = mCorners[i] - mCorners[i - 1];
            float part = way.Length();
            if (at > part && i < mCorners.Count - 1)
            {
                at -= part;
                continue;
            }
            if (part <= 0) return;
            mark.Node.WorldPosition = mCorners[i - 1] + way / part * at;
            mark.Node.Angle = MathF.Atan2(way.Y, way.X) * 180 / MathF.PI;
            return;
        }
    }
}
