/*
 * Polls the loadout each frame and shows slot 1 on a button: its charge while another weapon is in
 * hand, its remaining ammunition once it is in hand itself. A tap only asks the manager to switch;
 * the display follows when the loadout reports the change.
 */
namespace Client;

/// <summary>Fills up as I hit others; when it is full the super weapon waits behind it.</summary>
public sealed class SuperWeaponButton : Component
{
    [Field] Button mButton = null!;
    [Field] Image mFill = null!;
    [Field] Image mIcon = null!;
    [Field] Label mText = null!;
    [Field] Node? mReady;
    [Field] Node? mLocked;

    IGunLoadout? mLoadout;
    /// <summary>
    /// Starts below any real share, so the first unlocked frame is drawn and doesn't count as a
    /// charge that has just filled.
    /// </summary>
    float mShown = -1;

    protected override void OnFirstFrame() => mButton.Tapped += () => MyPumbleWarsManager.Instance?.SwitchWeapon();

    protected override void OnFrame()
    {
        if (MyPumbleWarsManager.Loadout is not { } loadout) return;
        if (mLoadout != loadout)
        {
            mLoadout = loadout;
            if (loadout.GetWeaponData(1)?.Image is { Length: > 0 } icon) mIcon.Sprite = Content.Get<Sprite>(icon);
        }
        // a young hero has only one weapon
        bool isLocked = loadout.GetHeroWeapon(1) is null;
        if (mLocked is not null) mLocked.Active = isLocked;
        if (isLocked)
        {
            if (mText.Text.Length > 0) mText.Text = "";
            return;
        }
        bool inHand = loadout.GetEquippedItemSlot() == 1;
        var ammo = loadout.GetAmmoData(1);
        // Ammunition that isn't known counts as full, a missing charge as empty.
        float share = inHand ? ammo?.AmmoPercent ?? 1 : Math.Clamp(loadout.GetWeaponPowerProgress(1)?.PowerFillPercent ?? 0, 0, 1);
        if (share == mShown) return;
        bool isReady = !inHand && share >= 1;
        if (isReady && mShown is >= 0 and < 1)
        {
            Node.Punch(new(0.2f, 0.2f), 0.5f);
            QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Super_Charged");
        }
        mShown = share;
        mFill.Fill = share;
        // The cast cuts off decimals, so a share of 0.999 shows as 99%.
        mText.Text = inHand ? $"{ammo?.CurrentAmmo}" : isReady ? "" : $"{(int)(share * 100)}%";
        if (mReady is not null) mReady.Active = isReady;
    }
}
