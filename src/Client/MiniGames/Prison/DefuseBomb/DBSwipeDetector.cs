namespace JB_MiniTasks.DefuseBomb;

/// <summary>The blade at the player's finger. A swipe cuts only one wire, and must be quick.</summary>
public sealed class DBSwipeDetector : Component
{
    const float kMaxSwipeTime = 0.35f, kStepDistance = 15;

    [Field] Node mSwipeMarkPrefab = null!;

    Vector2 mPreviousPosition;
    float mSwipeDuration;
    bool mCanCutWireInThisSwipe;

    /// <summary>Called with each position of the blade. Returns true if it has cut a wire there.</summary>
    public Func<Vector2, bool>? TryCut { get; set; }

    protected override void OnEnabled() => StopCutting();

    protected override void OnFrame()
    {
        if (!mCanCutWireInThisSwipe) return;
        mSwipeDuration += Clock.Delta;
        if (mSwipeDuration > kMaxSwipeTime) StopCutting();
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
        // A quick finger moves far within a frame, so the positions in between are checked as well.
        var steps = Math.Max(1, (int)(Vector2.Distance(mPreviousPosition, finger) / kStepDistance));
        for (var i = 1; i <= steps; i++)
        {
            var point = Vector2.Lerp(mPreviousPosition, finger, i / (float)steps);
            if (TryCut?.Invoke(point) != true) continue;
            StopCutting();
            break;
        }
        mPreviousPosition = finger;
    }

    void StopCutting()
    {
        mCanCutWireInThisSwipe = false;
        mSwipeMarkPrefab.Active = false;
    }
}
