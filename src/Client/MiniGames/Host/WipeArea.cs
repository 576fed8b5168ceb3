namespace QZ_MiniTasks;

/// <summary>A layer that the finger takes off, or covers with paint: all the same to the mask.</summary>
public abstract class WipeArea : Component
{
    const float kLayerFades = 0.5f, kHeard = 0.2f;

    [Field] float ScratchRadius = 42, ThreshholdValue = 0.75f;
    [Field] Image SplashImage = null!;

    /// <summary>What carries the mask.</summary>
    [Field] Image mLayer = null!;

    WipeMask? mMask;
    Pointer? mFinger;
    Vector2? mLast;
    double mHeardUntil;
    bool isFilled;

    public Action? OnTouch { get; set; }
    public Action? CompletedCallback { get; set; }

    public void Initialize()
    {
        mMask ??= new WipeMask(mLayer.Sprite!.Size);
        mMask.Reset();
        mLayer.Cover = mMask.Texture;
        mLayer.Color = Color.White;
        SplashImage.Alpha = 0;
        isFilled = false;
        MouseReleased();
    }

    protected override void OnDisabled()
    {
        mFinger = null;
        MouseReleased();
    }

    protected override void OnPointerDown(Pointer p) => mFinger = p;

    protected override void OnFrame()
    {
        if (mMask is null || isFilled) return;
        if (mFinger is not { IsDown: true })
        {
            if (mLast is not null) MouseReleased();
            return;
        }
        var at = OnLayer(mFinger.Position);
        var isWiped = mMask.Scratch(mLast ?? at, at, ScratchRadius);
        mLast = at;
        Safely.Call(OnTouch);
        if (isWiped) mHeardUntil = Clock.Now + kHeard;
        Stroke(mFinger.Position, Clock.Now < mHeardUntil);
        if (isWiped) Follow(mMask.Share);
    }

    void MouseReleased()
    {
        mLast = null;
        Stroke(null, false);
    }

    /// <summary>From its lower left corner, in units of its picture.</summary>
    Vector2 OnLayer(Vector2 point)
    {
        var seen = mLayer.Bounds;
        return (point - new Vector2(seen.X, seen.Y)) / new Vector2(seen.Width, seen.Height) * mLayer.Sprite!.Size;
    }

    /// <summary>Where the finger is, on the canvas; null: lifted. <paramref name="isWiping"/>: something came off just now.</summary>
    protected abstract void Stroke(Vector2? at, bool isWiping);

    void Follow(float share)
    {
        // in the second half it comes up with the work: whole it would look as if all were done
        float far = Math.Clamp(2 * share / ThreshholdValue - 1, 0, 1);
        SplashImage.Alpha = far * far;
        if (share <= ThreshholdValue) return;
        isFilled = true;
        MouseReleased();
        mLayer.FadeTo(0, kLayerFades);
        Safely.Call(CompletedCallback);
    }
}
