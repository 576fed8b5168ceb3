using QZ_MiniTasks;

namespace JB_MiniTasks.CollectTheCash;

/// <summary>Something from the locker.</summary>
public sealed class CCCashBundle : DraggableItem
{
    [Field] LockerItems mBundleType;
    [Field] Node mCashBundleHighlight = null!;
    [Field] Sound mCashPickUpClip = null!;

    public LockerItems BundleType => mBundleType;

    protected override bool CanDrag => Game.mCanDragItems;
    CCGameManager Game => Node.GetAbove<CCGameManager>()!;

    protected override void PickedUp()
    {
        mCashBundleHighlight.Active = true;
        // over the other rack
        Node.Parent!.Index = int.MaxValue;
        Sounds.PlayAudioClip(mCashPickUpClip);
        Game.StopTutorial();
    }

    protected override void Released(Pointer p)
    {
        mCashBundleHighlight.Active = false;
        GoBack();
    }
}
