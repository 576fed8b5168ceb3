using System.Collections;
using QZ_MiniTasks;

namespace JB_MiniTasks.CollectTheCash;

/// <summary>An item in the locker: a bundle of cash or explosives.</summary>
public sealed class CCCashBundle : DraggableItem
{
    const float kBlinkDelay = 1, kBlinkTime = 0.5f;

    [Field] LockerItems mBundleType;
    [Field] Node mCashBundleHighlight = null!;
    [Field] Sound mCashPickUpClip = null!;

    public LockerItems BundleType => mBundleType;

    protected override bool CanDrag => Game.mCanDragItems;
    CCGameManager Game => Node.GetAbove<CCGameManager>()!;

    /// <summary>Lets the item blink while a hand shows where it belongs.</summary>
    public IEnumerator ShowCashHighlightForTuto()
    {
        while (true)
        {
            yield return Wait.Seconds(kBlinkDelay);
            mCashBundleHighlight.Active = true;
            yield return Wait.Seconds(kBlinkTime);
            HideHighlight();
            yield return Wait.Seconds(kBlinkTime);
        }
    }

    public void HideHighlight() => mCashBundleHighlight.Active = false;

    protected override void PickedUp()
    {
        Game.StopTutorial();
        mCashBundleHighlight.Active = true;
        // Draws the item above the other shelf and the bag.
        Node.Parent!.Index = int.MaxValue;
        Sounds.PlayAudioClip(mCashPickUpClip);
    }

    protected override void Released(Pointer p)
    {
        HideHighlight();
        GoBack();
    }
}
