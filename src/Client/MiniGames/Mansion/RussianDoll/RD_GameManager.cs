using System.Collections;

namespace QZ_MiniTasks.RussianDoll;

/// <summary>All in one: the six dolls go into each other, the smallest first.</summary>
public sealed class RD_GameManager : QZMiniTaskBaseDetails
{
    const float kHintAfter = 5, kHintAgain = 1, kCloses = 0.6f, kAlone = 1, kSettles = 1;

    [Field] RD_DollManager dollManager = null!;

    Routine? mInitialHintAnimCO;

    protected override void OnEnabled()
    {
        dollManager.Initialize(this);
        CheckAndShowFirstDollHighLightAnim(kHintAfter);
    }

    public void HintAgain() => CheckAndShowFirstDollHighLightAnim(kHintAgain);

    void CheckAndShowFirstDollHighLightAnim(float waitTime)
    {
        Stop(mInitialHintAnimCO);
        mInitialHintAnimCO = this.After(waitTime, dollManager.ShowFirstDoll);
    }

    public void Finish(RD_DollBehaviour last)
    {
        Run(FinishGame(last));
        Host.EndMiniTask(kCloses + kAlone + kSettles);
    }

    IEnumerator FinishGame(RD_DollBehaviour last)
    {
        last.SetDollAnimation(RD_DollManager.OpenAnimation, false);
        yield return Wait.Seconds(kCloses);
        dollManager.HideAllBut(last);
        yield return Wait.Seconds(kAlone);
        dollManager.PlayFinal();
        last.SetDollAnimation(RD_DollManager.EvilToGoodAnimation, false);
    }
}
