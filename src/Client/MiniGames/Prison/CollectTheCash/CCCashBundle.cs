using System.Collections;
using QZ_MiniTasks;

namespace JB_MiniTasks.CollectTheCash;

/// <summary>Something from the locker.</summary>
public sealed class CCCashBundle : DraggableItem
{
    const float kBlinkAfter = 1, kBlink = 0.5f;

    [Field] LockerItems mBundleType;
    [Field] Node mCashBundleHighlight = null!;
    [Field] Sound mCashPickUpClip = null!;

    public LockerItems BundleType => mBundleType;

    protected override bool CanDrag => Game.mCanDragItems;
    CCGameManager Game => Node.GetAbove<CCGameManager>()!;

    /// <summary>Blinks while the hand shows where it goes.</summary>
    public IEnumerator ShowCashHighlightForTuto()
    {
        while (true)
        {
            yield return Wait.Seconds(kBlinkAfter);
            mCashBundleHighlight.Active = true;
            yield return Wait.Seconds(kBlink);
            HideHighlight();
            yield return Wait.Seconds(kBlink);
        }
    }

    public void HideHighlight() => mCashBundleHighlight.Active = false;

    protected override void PickedUp()
    {
        Game.StopTutorial();
        mCashBundleHighlight.Active = true;
        // over the other rack
        Node.Parent!.Index = int.MaxValue;
        Sounds.PlayAudioClip(mCashPickUpClip);
    }

    protected override void Released(Pointer p)
    {
        HideHighlight();
        GoBack();
    }
}
