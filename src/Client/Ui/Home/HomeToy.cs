using QZ_MiniTasks;

namespace Client;

/// <summary>An object on the home screen that leads to another screen. It grows and moves a little under the mouse.</summary>
public sealed class HomeToy : Component
{
    const float kHoverScale = 1.06f, kScaleTime = 0.15f, kWheelStep = 45, kTurnTime = 0.25f, kHopHeight = 22, kHopTime = 0.3f;

    [Field] HomePet? mPet;

    /// <summary>A wheel that turns a step further when the mouse enters.</summary>
    [Field] Node? mWheel;

    /// <summary>A part that hops when the mouse enters.</summary>
    [Field] Node? mHopper;

    float mRestingY;

    protected override void OnPointerEnter(Pointer p)
    {
        Node.ScaleTo(kHoverScale, kHoverScale, kScaleTime);
        mPet?.PlayHappy();
        if (mWheel != null)
        {
            QZ_SoundManager.Instance.PlayAudioClip("Wheel_Tick");
            mWheel.TurnTo(mWheel.Angle - kWheelStep, kTurnTime).With(Ease.OutBack);
        }
        bool isHopping = mHopper?.Position.Y > mRestingY;
        if (mHopper != null && !isHopping) mHopper.JumpTo(mHopper.Position, kHopHeight, jumps: 1, kHopTime);
    }

    protected override void OnPointerExit(Pointer p) => Node.ScaleTo(1, 1, kScaleTime);

    protected override void OnFirstFrame() => mRestingY = mHopper?.Position.Y ?? 0;
}
