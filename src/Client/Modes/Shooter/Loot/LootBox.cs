using Arena;

namespace PowerUpSlotSystem;

/// <summary>The appearance of a loot box, and how it opens.</summary>
public sealed class LootBox : Component
{
    const string initLootboxParameter = "init_lootbox", openLootboxParameter = "open_lootbox";
    const float kTransparentAlpha = 0.45f, kFadeTime = 0.1f;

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

    /// <summary>Called by the animation when the lid is open.</summary>
    public void Opened()
    {
        openedAction?.Invoke();
        mSolid.Enabled = false;
    }

    protected override void OnFirstFrame() => mMap = Node.GetAbove<MapView>();

    /// <summary>Makes the box transparent while it hides the character that the camera follows.</summary>
    protected override void OnLateFrame()
    {
        bool hidesMe = mMap?.Me is { } me && me.IsAlive() && IsInFrontOf(me.WorldPosition);
        if (hidesMe == mHidesMe) return;
        mHidesMe = hidesMe;
        mPicture.FadeTo(hidesMe ? kTransparentAlpha : 1, kFadeTime);
    }

    bool IsInFrontOf(Vector2 feet) => feet.Y > Node.WorldPosition.Y && mPicture.Bounds.Contains(feet);
}
