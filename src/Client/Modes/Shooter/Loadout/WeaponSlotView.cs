using Protocol.Rooms;

namespace Client;

/// <summary>Shows one of the local player's weapons: its name, its ammunition, and whether the player can switch to it.</summary>
public sealed class WeaponSlotView : Component
{
    [Field] Button mSlotButton = null!;
    [Field] FadeGroup mCanvasGroup = null!;
    [Field] Graphic? mBackground;
    [Field] Node? mSelectionOutline;
    [Field] Image? mWeaponIcon;
    [Field] Label? mWeaponName;
    [Field] Label? mAmmoCount;
    [Field] Label? mMaxAmmo;
    [Field] Node? mAmmoIcon;
    [Field] Node? mInfinityIcon;
    [Field] Node? mLockIcon;
    [Field] Label? mStatus;
    [Field] Image? mPowerBar;
    [Field] Node? mPowerHolder;
    [Field] Node? mPowerGlow;
    [Field] Node? mWeaponEffect;
    [Field] Color readyHexaColor = Util.GetColor("00d829");
    [Field] Color greenHexaColor = Util.GetColor("00ff00");
    [Field] Color whiteHexaColor = Color.White;
    [Field] float cgActiveValue = 1, cgDisableValue = 0.8f;
    [Field] float bgActiveValue = 0.5f, bgDisableValue = 0.45f;
    [Field] float weaponAlphaActiveValue = 1, weaponAlphaDisableValue = 0.5f;
    IGunLoadout? mLoadout;
    IEquipment? mConfig;
    HeroWeapon? mHeroWeapon;
    SuperWeaponProgress? mProgress;
    int slot;
    bool isEquipped;
    /// <summary>True if the effect for the present charge has already been shown.</summary>
    bool isActivated;

    public bool IsEquipped => mHeroWeapon is not null && isEquipped;
    public bool IsLocked => mHeroWeapon is null;
    public SlotState State { get; private set; }

    public int GetSlot() => slot;

    public void Show(bool shown) => Node.Active = shown;

    public void Setup(int slot, IEquipment? configuration, HeroWeapon? heroWeapon, IGunLoadout loadout)
    {
        this.slot = slot;
        mLoadout = loadout;
        isEquipped = loadout.IsEquipped(slot);
        SetWeapon(configuration, heroWeapon);
        SetAmmo(loadout.GetAmmoData(slot));
        // Comes last, since it also chooses the look of the slot, which depends on all of the above.
        SetPowerProgress(loadout.GetWeaponPowerProgress(slot));
    }

    public void SetWeapon(IEquipment? configuration, HeroWeapon? heroWeapon)
    {
        bool isOther = !Equals(configuration, mConfig);
        mConfig = configuration;
        mHeroWeapon = heroWeapon;
        if (isOther) SetWeaponDisplay();
    }

    public void SetWeaponDisplay()
    {
        SetWeaponIcon(mConfig?.Image ?? "");
        SetWeaponText(mConfig?.Name ?? "");
    }

    public void SetWeaponIcon(string spriteName)
    {
        mWeaponIcon?.Node.Active = spriteName.Length > 0;
        if (spriteName.Length > 0 && Content.Get<Sprite>(spriteName) is { } icon) mWeaponIcon?.Sprite = icon;
    }

    public void SetWeaponText(string text) => mWeaponName?.Text = text.ToUpperInvariant();

    public void SetAmmo(Ammo? ammo)
    {
        int max = ammo?.MaxAmmo ?? mHeroWeapon?.Ammo ?? ConfiguredAmmo();
        SetAmmoDisplay(ammo?.CurrentAmmo ?? 0, max);
    }

    int ConfiguredAmmo() => (int)MathF.Round(mConfig?.WeaponStats?.GetStat(StatId.AMMO).Value ?? 0);

    public void SetAmmoDisplay(int current, int max)
    {
        mAmmoCount?.Text = $"{current}/";
        mMaxAmmo?.Text = $"{max}";
    }

    /// <summary>Shows how far the super weapon is charged, and chooses the look of the slot: whether it can be tapped, is locked, and so on.</summary>
    /// <param name="progress">Null for the primary weapon.</param>
    public void SetPowerProgress(SuperWeaponProgress? progress)
    {
        mProgress = progress;
        float share = progress?.PowerFillPercent ?? 0;
        if (share < 1) isActivated = false;
        mPowerBar?.Fill = Math.Min(1, share);
        mPowerBar?.Color = share >= 1 ? greenHexaColor : whiteHexaColor;
        mPowerGlow?.Active = share >= 1 && !IsLocked;
        SetEquipDisplay(slot);
    }

    public void SetEquipDisplay(int slot) => ChangeState(StateOf(slot));

    public void ChangeState(SlotState state)
    {
        State = state;
        bool hasWeapon = state is not (SlotState.Empty or SlotState.Locked);
        bool isLit = isEquipped && state != SlotState.Locked;
        bool isReady = state == SlotState.Equip;
        // The progress is the charge of the super weapon; null for the primary one.
        bool isCharging = state == SlotState.Disabled && mProgress is not null;
        bool isWaiting = state == SlotState.Disabled && mProgress is null;
        SetSlotButton(isReady);
        mLockIcon?.Active = state == SlotState.Locked;
        bool isAmmoShown = hasWeapon && isEquipped && CanShowAmmo();
        mAmmoCount?.Node.Active = isAmmoShown;
        mMaxAmmo?.Node.Active = isAmmoShown;
        mInfinityIcon?.Active = hasWeapon && !CanShowAmmo();
        mAmmoIcon?.Active = state != SlotState.Locked;
        mSelectionOutline?.Active = isLit;
        mPowerHolder?.Active = isCharging;
        mCanvasGroup.Alpha = isLit ? cgActiveValue : cgDisableValue;
        mBackground?.Alpha = isLit ? bgActiveValue : bgDisableValue;
        mWeaponIcon?.Alpha = isLit || isReady ? weaponAlphaActiveValue : weaponAlphaDisableValue;
        ShowStatus(isReady, isWaiting);
        ShowReadyEffect(isReady);
    }

    public bool IsAmmoUnlimited(int slot) => mLoadout?.IsAmmoUnlimited(slot) ?? false;
    public bool CanShowAmmo() => !IsAmmoUnlimited(slot);
    public void OnButtonTap() => mLoadout?.SwitchWeapon(slot);
    public void SimulateOnButtonTap() => OnButtonTap();
    public void SetSlotButton(bool enabled) => mSlotButton.Enabled = enabled;

    protected override void OnEnabled() => mSlotButton.Tapped += OnButtonTap;
    protected override void OnDisabled() => mSlotButton.Tapped -= OnButtonTap;

    SlotState StateOf(int slot)
    {
        if (IsLocked) return mConfig is null ? SlotState.Empty : SlotState.Locked;
        if (mLoadout?.CanEquip(slot) == true) return SlotState.Equip;
        return isEquipped ? SlotState.Equipped : SlotState.Disabled;
    }

    void ShowStatus(bool isReady, bool isWaiting)
    {
        if (mStatus is null) return;
        mStatus.Node.Active = isReady || isWaiting;
        // Two dashes mean that the player can't switch to this weapon now.
        mStatus.Term = isReady ? "READY" : "_ _";
        mStatus.Color = isReady ? readyHexaColor : whiteHexaColor with { A = 0.8f };
    }

    /// <summary>Shows an effect while the super weapon is ready to be taken in hand. The primary weapon has no such effect.</summary>
    void ShowReadyEffect(bool isReady)
    {
        if (!isReady)
        {
            mWeaponEffect?.Active = false;
            return;
        }
        if (isActivated) return;
        isActivated = true;
        mWeaponEffect?.Active = slot == (int)WeaponSlotType.SECONDARY;
    }
}
