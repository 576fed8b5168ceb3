using Maps;

namespace Client;

/// <summary>What I see from where I stand: up to a distance, and not through walls.</summary>
public sealed class FieldOfView : Component
{
    const int kRays = 180;
    /// <summary>A wall's top is still seen.</summary>
    const float kIntoWall = 0.3f, kChange = 5, kEverything = 60;
    static readonly Vector2 sEyes = new(0, 1);

    [Field] Sight mSight = null!;
    [Field] MapView mMap = null!;

    readonly Vector2[] mPoints = new Vector2[kRays];
    readonly Vector2[] mWays = [.. Enumerable.Range(0, kRays).Select(ray => WayOf(ray * MathF.Tau / kRays))];
    float viewDistance, viewDistanceTo;
    bool bRangeInc, bRangeDec, mSeesAll;

    /// <summary>With whose eyes.</summary>
    public Node? Origin { get; set; }

    /// <summary>Of another map in which I am for a while.</summary>
    public Obstacles? Walls { get; set; }

    protected override void OnFirstFrame() => viewDistance = viewDistanceTo = GameManager.GetInstance().PlayerVision;

    /// <summary>Through a camera that hangs there.</summary>
    public Vector2? Place { get; set; }

    /// <summary>Slowly where the change is allowed, else at once.</summary>
    public void SetViewDistance(float distance, bool rangeInc, bool rangeDec) => (viewDistanceTo, bRangeInc, bRangeDec) = (distance, rangeInc, rangeDec);

    /// <summary>Ghosts look through walls, and there is no dark for them.</summary>
    public void SetLayerNothing()
    {
        mSeesAll = true;
        mMap.Darkness = 0;
        mSight.Points = [];
        mSight.Hides = default;
    }

    public bool Sees(Vector2 place) => mSeesAll || Origin is null
        || (Vector2.Distance(place, Eyes) <= viewDistance && ((Walls ?? mMap.Layout?.Obstacles)?.CanSee(Eyes, place) ?? true));

    static Vector2 WayOf(float angle) => new(MathF.Cos(angle), MathF.Sin(angle));

    Vector2 Eyes => Place ?? Origin!.WorldPosition + sEyes;

    protected override void OnFrame()
    {
        if (viewDistanceTo == viewDistance) return;
        float step = kChange * Clock.Delta;
        if (viewDistanceTo > viewDistance && bRangeInc) viewDistance = MathF.Min(viewDistanceTo, viewDistance + step);
        else if (viewDistanceTo < viewDistance && bRangeDec) viewDistance = MathF.Max(viewDistanceTo, viewDistance - step);
        else viewDistance = viewDistanceTo;
    }

    protected override void OnLateFrame()
    {
        if (mSeesAll || !Origin.IsAlive() || (Walls ?? mMap.Layout?.Obstacles) is not { } walls) return;
        var eyes = Eyes;
        float reach = MathF.Min(viewDistance, kEverything);
        for (int ray = 0; ray < kRays; ray++)
        {
            var end = eyes + mWays[ray] * reach;
            var hit = PrisonDoor.Cut(eyes, walls.Reach(eyes, end));
            mPoints[ray] = hit == end ? end : hit + mWays[ray] * kIntoWall;
        }
        mSight.Points = mPoints;
    }
}
