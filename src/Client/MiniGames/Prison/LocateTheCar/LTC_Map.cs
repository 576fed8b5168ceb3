namespace JB_MiniTasks.LocateTheCar;

/// <summary>Lets the player move the ground below the crosshair, as far as the outermost cars or players.</summary>
public sealed class LTC_Map : Component
{
    const float kMoveTime = 0.35f;

    [Field] Node mGround = null!;

    Vector2 mMinPosition, mMaxPosition, mGripOffset;

    public bool CanScroll { get; set; }
    public Action? Touched { get; set; }

    public void Initialize(IEnumerable<Vector2> places)
    {
        mGround.Position = default;
        CanScroll = true;
        mMinPosition = new(float.MaxValue);
        mMaxPosition = new(float.MinValue);
        foreach (var place in places)
        {
            // Position of the ground at which the place lies below the crosshair.
            var groundPosition = -place;
            mMinPosition = Vector2.Min(mMinPosition, groundPosition);
            mMaxPosition = Vector2.Max(mMaxPosition, groundPosition);
        }
    }

    protected override void OnPointerDown(Pointer p)
    {
        Tween.StopAll(mGround);
        mGripOffset = mGround.Position - p.Position;
        Safely.Call(Touched);
    }

    /// <summary>Moves the ground so that the clicked position is below the crosshair, but no further than to the outermost cars or players.</summary>
    protected override void OnPointerClick(Pointer p)
    {
        if (!CanScroll) return;
        var crosshair = Node.WorldPosition;
        var to = Vector2.Clamp(mGround.Position + crosshair - p.Position, mMinPosition, mMaxPosition);
        mGround.MoveTo(to.X, to.Y, kMoveTime);
    }

    protected override void OnDrag(Pointer p)
    {
        if (!CanScroll) return;
        mGround.Position = Vector2.Clamp(p.Position + mGripOffset, mMinPosition, mMaxPosition);
        Safely.Call(Touched);
    }
}
