namespace QZ_MiniTasks;

/// <summary>
/// Base class for an area that the player wipes clean or sprays with paint. In both cases a mask removes the top layer wherever the finger has been.
/// </summary>
public abstract class WipeArea : Component
{
    const float kLayerFadeTime = 0.5f, kMinSoundTime = 0.2f;

    /// <summary>Distance from the finger up to which the layer is removed, in units of the layer's sprite.</summary>
    [Field] float ScratchRadius = 42;

    /// <summary>Share of the layer that the player must remove, from 0 to 1. The rest then fades out.</summary>
    [Field] float ThreshholdValue = 0.75f;
    [Field] Image SplashImage = null!;

    /// <summary>The layer that the player removes.</summary>
    [Field] Image mLayer = null!;

    WipeMask? mMask;
    Pointer? mFinger;
    Vector2? mLastPosition;
    double mSoundEnd;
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
            if (mLastPosition is not null) MouseReleased();
            return;
        }
        var at = OnLayer(mFinger.Position);
        var isWiped = mMask.Scratch(mLastPosition ?? at, at, ScratchRadius);
        mLastPosition = at;
        Safely.Call(OnTouch);
        if (isWiped) mSoundEnd = Clock.Now + kMinSoundTime;
        Stroke(mFinger.Position, isWiping: Clock.Now < mSoundEnd);
        if (!isWiped) return;
        ShowProgress(mMask.Share);
        if (mMask.Share > ThreshholdValue) Complete();
    }

    void MouseReleased()
    {
        mLastPosition = null;
        Stroke(at: null, isWiping: false);
    }

    /// <summary>Converts a position on the canvas to one on the layer, in units of its sprite from the lower left corner.</summary>
    Vector2 OnLayer(Vector2 point)
    {
        var bounds = mLayer.Bounds;
        var share = (point - new Vector2(bounds.X, bounds.Y)) / new Vector2(bounds.Width, bounds.Height);
        return share * mLayer.Sprite!.Size;
    }

    /// <summary>Updates the tool and its sound.</summary>
    /// <param name="at">Position of the finger on the canvas; null to hide the tool.</param>
    /// <param name="isWiping">True while the sound should play.</param>
    protected abstract void Stroke(Vector2? at, bool isWiping);

    void ShowProgress(float share)
    {
        // The splash belongs to the finished picture, so it fades in only during the second half of the work.
        float workDone = share / ThreshholdValue;
        float progress = Math.Clamp(2 * workDone - 1, 0, 1);
        SplashImage.Alpha = progress * progress;
    }

    /// <summary>Ends the work: the rest of the layer fades out.</summary>
    void Complete()
    {
        isFilled = true;
        MouseReleased();
        mLayer.FadeTo(0, kLayerFadeTime);
        Safely.Call(CompletedCallback);
    }
}
