/*
 * Follows a drag on one switch and turns it on when the finger is far enough above its starting
 * point, which calls the callback once per Initialize.
 */
namespace JB_MiniTasks.Blackout;

/// <summary>A switch that a swipe upwards turns on.</summary>
public sealed class BlackoutSwipeDetection : Component
{
    [Field] Image LightImage = null!;
    [Field] Node HandleImage = null!;
    [Field] float minDistanceForSwipe = 20;

    Sprite mGreenLight = null!;
    Action? OnSwipe;
    bool mIsOn;

    public void Initialize(Sprite redLight, Sprite greenLight, Action callback)
    {
        mGreenLight = greenLight;
        OnSwipe = callback;
        mIsOn = false;
        LightImage.Sprite = redLight;
        HandleImage.Scale = Vector2.One;
    }

    protected override void OnDrag(Pointer p)
    {
        // With a minimum of 20, a rise of 20 does nothing and 21 turns the switch on. The rest of
        // that drag is ignored, so the switch isn't counted twice.
        if (mIsOn || p.Position.Y - p.Start.Y <= minDistanceForSwipe) return;
        mIsOn = true;
        HandleImage.Scale = new(1, -1);
        SetLightGreen(mGreenLight);
        OnSwipe?.Invoke();
    }

    void SetLightGreen(Sprite lightSprite) => LightImage.Sprite = lightSprite;
}
