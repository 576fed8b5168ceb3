using Arena;

namespace PowerUpSlotSystem;

/// <summary>How a box looks and opens.</summary>
public sealed class LootBox : Component
{
    const string initLootboxParameter = "init_lootbox", openLootboxParameter = "open_lootbox";
    const float kSeeThrough = 0.45f, kFades = 0.1f;

    [Field] Animator mAnimator = null!;
    [Field] Collider mSolid = null!;
    [Field] Image mPicture = null!;
    Action? openedAction;
    MapView? mMap;
    bool mHidesMe;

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

    protected override void OnFirstFrame() => mMap = Node.GetAbove<MapView>();

    /// <summary>I see myself through it, as through all that the map has put there.</summary>
    protected override void OnLateFrame()
    {
        bool hidesMe = mMap?.Me is { } me && me.IsAlive() && IsBefore(me.WorldPosition);
        if (hidesMe == mHidesMe) return;
        mHidesMe = hidesMe;
        mPicture.FadeTo(hidesMe ? kSeeThrough : 1, kFades);
    }

    bool IsBefore(Vector2 feet) => feet.Y > Node.WorldPosition.Y && mPicture.Bounds.Contains(feet);
}
