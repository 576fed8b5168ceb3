namespace QZ_MiniTasks;

/// <summary>A layer that the finger takes off, or covers with paint: all the same to the mask.</summary>
public abstract class WipeArea : Component
{
    const float kSplash = 1, kLayerFades = 0.5f;

    [Field] float ScratchRadius = 42, ThreshholdValue = 0.75f;
    [Field] Image SplashImage = null!;

    /// <summary>What carries the mask.</summary>
    [Field] Image mLayer = null!;

    WipeMask? mMask;
    Vector2? mLast;
    bool isFilled, mIsSplashed;

    public Action? Touched { get; set; }
    public Action? CompletedCallback { get; set; }

    public void Initialize()
    {
        mMask ??= new WipeMask(mLayer.Sprite!.Size);
        mMask.Reset();
        mLayer.Cover = mMask.Texture;
        mLayer.Color = Color.White;
        SplashImage.Alpha = 0;
        isFilled = mIsSplashed = false;
        mLast = null;
        Stroke(null);
    }

    protected override void OnDisabled() => Stroke(null);

    protected override void OnFrame()
    {
        if (mMask is null || isFilled) return;
        if (!Pointer.Main.IsDown)
        {
            if (mLast is not null) Stroke(null);
            mLast = null;
            return;
        }
        var at = OnLayer(Pointer.Main.Position);
        var isWiped = mMask.Wipe(mLast ?? at, at, ScratchRadius);
        mLast = at;
        Safely.Call(Touched);
        Stroke(isWiped ? Pointer.Main.Position : null);
        if (isWiped) Follow(mMask.Share);
    }

    /// <summary>From its lower left corner, in units of its picture.</summary>
    Vector2 OnLayer(Vector2 point)
    {
        var seen = mLayer.Bounds;
        return (point - new Vector2(seen.X, seen.Y)) / new Vector2(seen.Width, seen.Height) * mLayer.Sprite!.Size;
    }

    /// <summary>The finger wipes there, on the canvas; null: it does not.</summary>
    protected abstract void Stroke(Vector2? at);

    void Follow(float share)
    {
        if (!mIsSplashed && share > ThreshholdValue / 2)
        {
            mIsSplashed = true;
            SplashImage.FadeTo(1, kSplash);
        }
        if (share <= ThreshholdValue) return;
        isFilled = true;
        Stroke(null);
        mLayer.FadeTo(0, kLayerFades);
        Safely.Call(CompletedCallback);
    }
}
