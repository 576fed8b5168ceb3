namespace PowerUpSlotSystem;

/// <summary>How a box looks and opens.</summary>
public sealed class LootBox : Component
{
    const string initLootboxParameter = "init_lootbox", openLootboxParameter = "open_lootbox";

    [Field] Animator mAnimator = null!;
    [Field] Collider mSolid = null!;
    Action? openedAction;

    public void Initialise(LootBoxZone.LootBoxTier tier, Action openedAction)
    {
        this.openedAction = openedAction;
        mAnimator.Set(initLootboxParameter, (int)tier);
    }

    public void OpenLootBox() => mAnimator.Trigger(openLootboxParameter);

    /// <summary>Its animation calls this when the lid is up.</summary>
    public void Opened()
    {
        openedAction?.Invoke();
        mSolid.Enabled = false;
    }
}
