/*
 * Takes items dropped on the bag: cash is counted by the game manager and shown by the bag's
 * animation, while explosives empty the bag and restart the round.
 */
namespace JB_MiniTasks.CollectTheCash;

/// <summary>The bag for the cash.</summary>
public sealed class CCCashDropArea : Component
{
    [Field] Skeleton mBagSpine = null!;

    protected override void OnEnabled() => mBagSpine.Reset();

    protected override void OnDrop(Pointer p)
    {
        if (p.Dragged?.Get<CCCashBundle>() is not { isDragged: true } bundle) return;
        var game = Node.GetAbove<CCGameManager>()!;
        bundle.Node.Destroy();
        if (bundle.BundleType == LockerItems.eTNT)
        {
            mBagSpine.Reset();
            game.ShowInkSplash();
            return;
        }
        // Counts first, since the clip's name uses the new total: the first bundle plays "cash1".
        game.IncrementCashBundleInBag();
        mBagSpine.Play(track: 0, $"cash{game.TotalCashBundleInBag}", loop: false);
    }
}
