namespace JB_MiniTasks.LocateTheCar;

/// <summary>The ground, dragged about under the crosshair until any of its figures stands there.</summary>
public sealed class LTC_Map : Component
{
    const float kComes = 0.35f;

    [Field] Node mGround = null!;

    Vector2 mLow, mHigh, mGrip;

    public bool CanScroll { get; set; }
    public Action? Touched { get; set; }

    public void Initialize(IEnumerable<Vector2> places)
    {
        mGround.Position = default;
        CanScroll = true;
        (mLow, mHigh) = (new(float.MaxValue), new(float.MinValue));
        foreach (var place in places)
        {
            mLow = Vector2.Min(mLow, -place);
            mHigh = Vector2.Max(mHigh, -place);
        }
    }

    protected override void OnPointerDown(Pointer p)
    {
        Tween.StopAll(mGround);
        mGrip = mGround.Position - p.Position;
        Safely.Call(Touched);
    }

    /// <summary>What is clicked comes under the crosshair.</summary>
    protected override void OnPointerClick(Pointer p)
    {
        if (!CanScroll) return;
        var to = Vector2.Clamp(mGround.Position + Node.WorldPosition - p.Position, mLow, mHigh);
        mGround.MoveTo(to.X, to.Y, kComes);
    }

    protected override void OnDrag(Pointer p)
    {
        if (!CanScroll) return;
        mGround.Position = Vector2.Clamp(p.Position + mGrip, mLow, mHigh);
        Safely.Call(Touched);
    }
}
