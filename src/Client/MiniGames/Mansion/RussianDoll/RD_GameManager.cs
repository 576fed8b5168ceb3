using System.Collections;

namespace QZ_MiniTasks.RussianDoll;

/// <summary>Mini-game in which the player puts six nesting dolls into each other, the smallest first.</summary>
public sealed class RD_GameManager : QZMiniTaskBaseDetails
{
    const float kHintDelay = 5, kRepeatedHintDelay = 1, kCloseTime = 0.6f, kPauseTime = 1, kSettleTime = 1;

    [Field] RD_DollManager dollManager = null!;

    Routine? mInitialHintAnimCO;

    protected override void OnEnabled()
    {
        dollManager.Initialize(this);
        CheckAndShowFirstDollHighLightAnim(kHintDelay);
    }

    public void HintAgain() => CheckAndShowFirstDollHighLightAnim(kRepeatedHintDelay);

    void CheckAndShowFirstDollHighLightAnim(float waitTime)
    {
        Stop(mInitialHintAnimCO);
        mInitialHintAnimCO = this.After(waitTime, dollManager.HighlightFirstDoll);
    }

    public void Finish(RD_DollBehaviour last)
    {
        Run(FinishGame(last));
        Host.EndMiniTask(delay: kCloseTime + kPauseTime + kSettleTime);
    }

    IEnumerator FinishGame(RD_DollBehaviour last)
    {
        // In this animation, the last doll opens and closes around the smaller ones.
        last.SetDollAnimation(RD_DollManager.OpenAnimation, loop: false);
        yield return Wait.Seconds(kCloseTime);
        dollManager.HideAllBut(last);
        yield return Wait.Seconds(kPauseTime);
        dollManager.PlayFinal();
        last.SetDollAnimation(RD_DollManager.EvilToGoodAnimation, loop: false);
    }
}
