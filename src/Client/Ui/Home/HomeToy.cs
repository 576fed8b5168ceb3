using QZ_MiniTasks;

namespace Client;

/// <summary>A door that is a thing on the stage: it grows under the mouse and stirs a little.</summary>
public sealed class HomeToy : Component
{
    const float kGrown = 1.06f, kTime = 0.15f, kSlice = 45, kTurn = 0.25f, kHop = 22, kHopTime = 0.3f;

    [Field] HomePet? mPet;

    /// <summary>Turns on by a slice.</summary>
    [Field] Node? mWheel;
    [Field] Node? mHopper;

    protected override void OnPointerEnter(Pointer p)
    {
        Node.ScaleTo(kGrown, kGrown, kTime);
        mPet?.LookUp();
        if (mWheel != null)
        {
            QZ_SoundManager.Instance.PlayAudioClip("Wheel_Tick");
            mWheel.TurnTo(mWheel.Angle - kSlice, kTurn).With(Ease.OutBack);
        }
        if (mHopper != null && mHopper.Position.Y <= mPlace) mHopper.JumpTo(mHopper.Position, kHop, 1, kHopTime);
    }

    protected override void OnPointerExit(Pointer p) => Node.ScaleTo(1, 1, kTime);

    protected override void OnFirstFrame() => mPlace = mHopper?.Position.Y ?? 0;

    float mPlace;
}
