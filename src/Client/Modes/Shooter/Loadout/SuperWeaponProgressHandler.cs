using Protocol.Rooms;

namespace Client;

/// <summary>The round button that fills up while the player hits others. When it is full, a tap takes the super weapon.</summary>
public sealed class SuperWeaponProgressHandler : Component
{
    const int kSuperSlot = (int)WeaponSlotType.SECONDARY;

    [Field] Button m_activateBtn = null!;
    [Field] Image m_powerProgressBar = null!;
    [Field] Label m_ammoText = null!;
    [Field] Image mIcon = null!;
    [Field] Node mReady = null!;
    [Field] Node mLocked = null!;
    [Field] Node mKey = null!;
    /// <summary>
    /// What the button shows at present. While the super weapon is in hand, `Share` is the part of its ammunition that is left, otherwise its charge; both go
    /// from 0 to 1. `Loadout` is null before anything is shown.
    /// </summary>
    (IGunLoadout? Loadout, bool IsInHand, float Share) mShown;
    bool mHasExplained;

    static SuperWeaponProgressHandler? sInstance;

    static IGunLoadout? Loadout => MyPumbleWarsManager.Loadout;

    /// <summary>Shows the charge of the super weapon. From 1 on, marks the button as ready and shows the ammunition instead of a percentage.</summary>
    public void SetProgress(float amt)
    {
        m_powerProgressBar.Fill = Math.Clamp(amt, 0, 1);
        EnableActivateButton(amt >= 1);
        if (amt >= 1) SetInitialAmmo();
        else m_ammoText.Text = $"{(int)(amt * 100)}%";
    }

    public void SetAmmoText(int ammo) => m_ammoText.Text = $"{ammo}";

    public void EnableActivateButton(bool value) => mReady.Active = value;

    public void SetInitialAmmo()
    {
        // InitAmmonInMag is the number of spare magazines, without the one in the weapon.
        int ammo = Loadout?.GetHeroWeapon(kSuperSlot) is { } weapon ? weapon.MagSize * (weapon.InitAmmonInMag + 1) : 0;
        SetAmmoText(ammo);
    }

    public void OnProgressFillDone()
    {
        m_powerProgressBar.Node.Parent!.Punch(new(0.2f, 0.2f), time: 0.5f);
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Super_Charged");
    }

    /// <summary>Makes the padlock of a locked super weapon bounce. The first time in a match, also explains why the weapon is locked.</summary>
    public static void TellWhyLocked()
    {
        if (sInstance is not { } mine) return;
        mine.mLocked.Punch(new(0.4f, 0.4f), time: 0.4f);
        if (mine.mHasExplained) return;
        mine.mHasExplained = true;
        PWConsoleMessageScript.Refuse(ScriptLocalization.Get("SUPER_WEAPON_LOCKED"));
    }

    public void OnActivateBtnTap() => MyPumbleWarsManager.Instance?.SwitchWeapon();

    protected override void OnCreated() => sInstance = this;

    protected override void OnDestroyed()
    {
        if (sInstance == this) sInstance = null;
    }

    protected override void OnEnabled() => m_activateBtn.Tapped += OnActivateBtnTap;

    protected override void OnDisabled() => m_activateBtn.Tapped -= OnActivateBtnTap;

    // Reads the loadout instead of listening to the room, since tutorials have no room.
    protected override void OnFrame()
    {
        if (Loadout is not { } loadout) return;
        // Heroes of a low level have only one weapon.
        bool isLocked = loadout.GetHeroWeapon(kSuperSlot) is null;
        mLocked.Active = isLocked;
        mKey.Active = !isLocked;
        bool isInHand = loadout.IsEquipped(kSuperSlot);
        float share = isLocked ? 0 : ShareToShow(loadout, isInHand);
        var toShow = (loadout, isInHand, share);
        if (toShow == mShown) return;
        if (loadout != mShown.Loadout && loadout.GetWeaponData(kSuperSlot)?.Image is { Length: > 0 } icon) mIcon.Sprite = Content.Get<Sprite>(icon);
        bool wasCharging = mShown is { Loadout: not null, IsInHand: false, Share: < 1 };
        bool isCharged = !isInHand && share >= 1;
        if (wasCharging && isCharged) OnProgressFillDone();
        mShown = toShow;
        if (isInHand) ShowInHand(share, rounds: loadout.GetAmmoData(kSuperSlot)?.CurrentAmmo ?? 0);
        else if (isLocked) ShowLocked();
        else SetProgress(share);
    }

    static float ShareToShow(IGunLoadout loadout, bool isInHand)
    {
        if (isInHand) return loadout.GetAmmoData(kSuperSlot)?.AmmoPercent ?? 1;
        return loadout.GetWeaponPowerProgress(kSuperSlot)?.PowerFillPercent ?? 0;
    }

    /// <summary>Shows how many rounds are left while the super weapon is in hand. The button isn't marked as ready then.</summary>
    void ShowInHand(float shareLeft, int rounds)
    {
        m_powerProgressBar.Fill = Math.Clamp(shareLeft, 0, 1);
        EnableActivateButton(false);
        SetAmmoText(rounds);
    }

    void ShowLocked()
    {
        m_powerProgressBar.Fill = 0;
        EnableActivateButton(false);
        m_ammoText.Text = "";
    }
}
