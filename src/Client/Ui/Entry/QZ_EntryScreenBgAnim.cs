using System.Collections;

namespace Client;

/// <summary>The haunted wall behind the first menus: now and then light falls in through the windows, and the treasure box opens.</summary>
public sealed class QZ_EntryScreenBgAnim : Component
{
    // each window lights up to the side where the other one is
    const string kLeftWindowAnimKey = "window_light_right", kRightWindowAnimKey = "window_light_left", kTreasureBoxAnimKey = "box_open";
    const int kShortest = 2, kLongest = 7, kShortestAfterBox = 5, kLongestAfterBox = 11;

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
        var player = GameManager.GetInstance().GameAnimatorController;
        while (true)
        {
            yield return Wait.Seconds(Util.GetRandomNumber(kShortest, kLongest + 1));
            player.Animate(mLeftWindowAnim, 0, kLeftWindowAnimKey, false);
            player.Animate(mRightWindowAnim, 0, kRightWindowAnimKey, false);
            yield return Wait.Seconds(Util.GetRandomNumber(kShortest, kLongest + 1));
            player.Animate(mTreasuretBoxAnim, 0, kTreasureBoxAnimKey, false);
            yield return Wait.Seconds(Util.GetRandomNumber(kShortestAfterBox, kLongestAfterBox + 1));
        }
    }
}
