namespace JB_MiniTasks.DefuseBomb;

/// <summary>The blade at the finger: a swipe cuts once, and only while it is quick.</summary>
public sealed class DBSwipeDetector : Component
{
    const float kLongest = 0.35f, kPace = 15;

    [Field] Node mSwipeMarkPrefab = null!;

    Vector2 mPreviousPosition;
    float mSwipeDuration;
    bool mCanCutWireInThisSwipe;

    /// <summary>The blade is there; true: it has cut something.</summary>
    public Func<Vector2, bool>? Cuts { get; set; }

    protected override void OnEnabled() => StopCutting();

    protected override void OnFrame()
    {
        if (!mCanCutWireInThisSwipe) return;
        mSwipeDuration += Clock.Delta;
        if (mSwipeDuration > kLongest) StopCutting();
    }

    protected override void OnDragStart(Pointer p)
    {
        mSwipeDuration = 0;
        mPreviousPosition = p.Start;
        mCanCutWireInThisSwipe = true;
        mSwipeMarkPrefab.Active = true;
    }

    protected override void OnDrag(Pointer p)
    {
        if (!mCanCutWireInThisSwipe) return;
        mSwipeMarkPrefab.WorldPosition = p.Position;
        // a quick finger is far from where it was a frame ago
        var steps = Math.Max(1, (int)(Vector2.Distance(mPreviousPosition, p.Position) / kPace));
        for (var i = 1; i <= steps && mCanCutWireInThisSwipe; i++)
            if (Cuts?.Invoke(Vector2.Lerp(mPreviousPosition, p.Position, i / (float)steps)) == true) StopCutting();
        mPreviousPosition = p.Position;
    }

    protected override void OnDragEnd(Pointer p) => StopCutting();

    void StopCutting()
    {
        mCanCutWireInThisSwipe = false;
        mSwipeMarkPrefab.Active = false;
    }
}
