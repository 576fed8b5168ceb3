/*
 * Loops a demonstration in a routine: the dummy match slides along, the striker lights its flame,
 * then it vanishes. OnEnabled starts the loop. CLMatch stops it when the player picks up the real
 * match and restarts it on release. The loop ends once the striker reports a struck match.
 */
using System.Collections;

namespace QZ_MiniTasks.Candles;

/// <summary>Shows with a pale match how to strike the real one, until the player has struck it.</summary>
public sealed class CLDummyMatchStickAnimator : Component
{
    const float kFirstPause = 2, kPause = 1, kSlideDelay = 1, kSlideTime = 0.5f, kBurnTime = 0.6f, kEndX = 400;

    [Field] Node mDummyMatchStick = null!;
    [Field] Skeleton mFlameAnim = null!;
    [Field] CLMatchStickManager mStriker = null!;

    Vector2 mMatchStickInitialPos;
    Routine? mShowing;

    protected override void OnCreated() => mMatchStickInitialPos = mDummyMatchStick.Position;

    protected override void OnEnabled()
    {
        // The panel may have been closed during the animation.
        mDummyMatchStick.Active = false;
        mShowing = Run(ShowLightUpAnim(kFirstPause));
    }

    public void StartLitUpAnimation()
    {
        StopFirstLitUpAnim();
        mShowing = Run(ShowLightUpAnim(kPause));
    }

    public void StopFirstLitUpAnim()
    {
        Stop(mShowing);
        // The slide is a tween of its own, so it is stopped separately from the routine that waits
        // for it.
        Tween.StopAll(mDummyMatchStick);
        mDummyMatchStick.Active = false;
    }

    /// <param name="pause">Seconds before each demonstration begins.</param>
    IEnumerator ShowLightUpAnim(float pause)
    {
        yield return Wait.Seconds(pause);
        while (!mStriker.mHasTriedMatchingStick)
        {
            // The flame is still on from the previous round, and would otherwise burn before the
            // match is struck.
            mFlameAnim.Node.Active = false;
            mDummyMatchStick.Position = mMatchStickInitialPos;
            yield return Wait.Seconds(kSlideDelay);
            mDummyMatchStick.Active = true;
            yield return mDummyMatchStick.MoveTo(kEndX, y: null, kSlideTime);
            mStriker.ShowFlameIgniteAnim(mFlameAnim);
            yield return Wait.Seconds(kBurnTime);
            mDummyMatchStick.Active = false;
            yield return Wait.Seconds(pause);
        }
    }
}
