using System.Collections;

namespace QZ_MiniTasks.Candles;

/// <summary>Shows with a pale match how to strike one.</summary>
public sealed class CLDummyMatchStickAnimator : Component
{
    const float kFirstWait = 2, kWait = 1, kSlideDelay = 1, kSlide = 0.5f, kBurns = 0.6f, kEnd = 400;

    [Field] Node mDummyMatchStick = null!;
    [Field] Skeleton mFlameAnim = null!;
    [Field] CLMatchStickManager mStriker = null!;

    Vector2 mMatchStickInitialPos;
    Routine? mShowing;

    protected override void OnCreated() => mMatchStickInitialPos = mDummyMatchStick.Position;

    protected override void OnEnabled()
    {
        // the panel may have been shut in the middle of it
        mDummyMatchStick.Active = false;
        mShowing = Run(ShowLightUpAnim(kFirstWait));
    }

    public void StartLitUpAnimation()
    {
        StopFirstLitUpAnim();
        mShowing = Run(ShowLightUpAnim(kWait));
    }

    public void StopFirstLitUpAnim()
    {
        Stop(mShowing);
        Tween.StopAll(mDummyMatchStick);
        mDummyMatchStick.Active = false;
    }

    IEnumerator ShowLightUpAnim(float wait)
    {
        yield return Wait.Seconds(wait);
        while (!mStriker.mHasTriedMatchingStick)
        {
            mFlameAnim.Node.Active = false;
            mDummyMatchStick.Position = mMatchStickInitialPos;
            yield return Wait.Seconds(kSlideDelay);
            mDummyMatchStick.Active = true;
            yield return mDummyMatchStick.MoveTo(kEnd, null, kSlide);
            mStriker.ShowFlameIgniteAnim(mFlameAnim);
            yield return Wait.Seconds(kBurns);
            mDummyMatchStick.Active = false;
            yield return Wait.Seconds(wait);
        }
    }
}
