using System.Collections;

namespace Client;

/// <summary>Background for menus: at random intervals the windows light up and a treasure chest opens.</summary>
public sealed class QZ_EntryScreenBgAnim : Component
{
    // The animations are named after the side that the light falls to, not after the window.
    const string kLeftWindowAnimKey = "window_light_right", kRightWindowAnimKey = "window_light_left", kTreasureBoxAnimKey = "box_open";
    const int kMinPause = 2, kMaxPause = 7, kMinPauseAfterBox = 5, kMaxPauseAfterBox = 11;

    [Field] Skeleton mLeftWindowAnim = null!;
    [Field] Skeleton mRightWindowAnim = null!;
    [Field] Skeleton mTreasuretBoxAnim = null!;

    protected override void OnEnabled() => StartBgAnimations();

    public void StartBgAnimations()
    {
        StopRoutines();
        Run(Animate());
    }

    IEnumerator Animate()
    {
        var animator = GameManager.GetInstance().GameAnimatorController;
        while (true)
        {
            yield return Wait.Seconds(Util.GetRandomNumber(kMinPause, kMaxPause + 1));
            animator.Animate(mLeftWindowAnim, trackIndex: 0, kLeftWindowAnimKey, loop: false);
            animator.Animate(mRightWindowAnim, trackIndex: 0, kRightWindowAnimKey, loop: false);
            yield return Wait.Seconds(Util.GetRandomNumber(kMinPause, kMaxPause + 1));
            animator.Animate(mTreasuretBoxAnim, trackIndex: 0, kTreasureBoxAnimKey, loop: false);
            yield return Wait.Seconds(Util.GetRandomNumber(kMinPauseAfterBox, kMaxPauseAfterBox + 1));
        }
    }
}
