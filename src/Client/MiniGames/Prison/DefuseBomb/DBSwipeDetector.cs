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

    protected override void OnDragStart(Pointer p) => StartCutting(p.Start);

    protected override void OnDrag(Pointer p)
    {
        if (mCanCutWireInThisSwipe) UpdateCut(p.Position);
    }

    protected override void OnDragEnd(Pointer p) => StopCutting();

    void StartCutting(Vector2 finger)
    {
        mSwipeDuration = 0;
        mPreviousPosition = finger;
        mCanCutWireInThisSwipe = true;
        mSwipeMarkPrefab.Active = true;
    }

    void UpdateCut(Vector2 finger)
    {
        mSwipeMarkPrefab.WorldPosition = finger;
        // a quick finger is far from where it was a frame ago
        var steps = Math.Max(1, (int)(Vector2.Distance(mPreviousPosition, finger) / kPace));
        for (var i = 1; i <= steps && mCanCutWireInThisSwipe; i++)
            if (Cuts?.Invoke(Vector2.Lerp(mPreviousPosition, finger, i / (float)steps)) == true) StopCutting();
        mPreviousPosition = finger;
    }

    void StopCutting()
    {
        mCanCutWireInThisSwipe = false;
        mSwipeMarkPrefab.Active = false;
    }
}
