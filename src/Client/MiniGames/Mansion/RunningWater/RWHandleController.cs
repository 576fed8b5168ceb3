using System.Collections;

namespace QZ_MiniTasks.RunningWater;

/// <summary>The wheel of the tap: one whole turn fills the tank.</summary>
public sealed class RWHandleController : Component
{
    const float kDeadZone = 20, kHoldTime = 1, kFadeTime = 1;

    [Field] RWGamePlayController mController = null!;
    [Field] Node mHandleTransform = null!;
    [Field] Image mWaterLevelFiller = null!, mArrow_1 = null!, mArrow_2 = null!;
    [Field] Sound mWaterRunningClip = null!, mRotarTurnClip = null!;

    Winding mWinding;
    bool isFirstTimeRotation, mIsDone;
    /// <summary>Degrees by which the wheel has been turned clockwise, up to a whole turn.</summary>
    float wheelAngle;
    Routine? mTimer;

    protected override void OnEnabled()
    {
        wheelAngle = 0;
        mWaterLevelFiller.Fill = 0;
        mHandleTransform.Angle = 0;
        mArrow_1.Alpha = mArrow_2.Alpha = 1;
        isFirstTimeRotation = true;
        mIsDone = false;
        mTimer = null;
    }

    protected override void OnDisabled() => QZ_SoundManager.Instance.StopAudioClip(mWaterRunningClip);

    protected override void OnPointerDown(Pointer p) => mWinding.Begin(Node.WorldPosition, p.Position);

    protected override void OnDragStart(Pointer p) => QZ_SoundManager.Instance.PlayAudioClip(mRotarTurnClip);

    protected override void OnDrag(Pointer p)
    {
        // The player may still be turning the wheel after the win.
        if (mIsDone) return;
        if (isFirstTimeRotation) FadeOutTheArrows();
        wheelAngle = Math.Clamp(wheelAngle + mWinding.Turn(Node.WorldPosition, p.Position, kDeadZone), 0, 360);
        mWaterLevelFiller.Fill = wheelAngle / 360;
        mHandleTransform.Angle = -wheelAngle;
        float current = MathF.Round(wheelAngle / 360, 2);
        float required = MathF.Round(mController.RequiredWaterLevel, 2);
        mController.ApplyColorToWater(current, required);
        // The countdown continues as long as the rounded level is right, so that a trembling hand doesn't matter.
        if (current == required) mTimer ??= Run(StartCountdown());
        else
        {
            Stop(mTimer);
            mTimer = null;
        }
    }

    void FadeOutTheArrows()
    {
        isFirstTimeRotation = false;
        mArrow_1.FadeTo(0, kFadeTime);
        mArrow_2.FadeTo(0, kFadeTime);
    }

    IEnumerator StartCountdown()
    {
        yield return Wait.Seconds(kHoldTime);
        mIsDone = true;
        QZ_SoundManager.Instance.PlayAudioClip(mWaterRunningClip, shouldUseSecondAudioSource: false, shouldLoop: true);
        // Only stops the sound of dripping water.
        mController.SetTapToDefaultState();
        mController.Complete();
    }
}
