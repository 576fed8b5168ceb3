using Protocol.Rooms;

namespace Client;

/// <summary>The weapons of a player in an offline scene, where the client itself counts ammo and switches weapons.</summary>
public sealed class FtueGunLoadout : HeroGuns, IGunLoadout
{
    /// <summary>Pass this instead of a percentage to add the charge for one hit.</summary>
    public const float kOneHit = -1;

    const int kPrimarySlot = (int)WeaponSlotType.PRIMARY, kSuperSlot = (int)WeaponSlotType.SECONDARY;
    /// <summary>Seconds between the last shot of the super weapon and the switch back to the primary weapon.</summary>
    const float kLastShotTime = 0.8f;

    readonly Dictionary<int, HeroWeapon> weaponDictionary = [];
    readonly GameModeSettingConfig modeSettingConfig =
        new(IsPowerupVisibleInMinimap: false, IsWeaponSwitchAllowed: true, IsPrimaryWeaponAmmoUnlimited: true);
    readonly IPlayerHero playerHero;
    readonly SuperWeaponProgress? superWeaponProgress;
    int currentWeaponSlot;
    bool isLoadOutActive;

    public FtueGunLoadout(IPlayerHero playerHero, PWInputController inputController) : base(playerHero)
    {
        this.playerHero = playerHero;
        superWeaponProgress = SetupSuperWeaponProgress();
        SetCurrentWeapon();
        SetInputController(inputController);
        OnWeaponChanged();
    }

    /// <summary>The weapon with which the player has started. <see cref="GetEquippedItemSlot"/> tells which one is in hand.</summary>
    public CurrentWeapon? EquippedWeapon { get; private set; }
    public GameModeSettingConfig? ModeSettingConfig => modeSettingConfig;
    public bool IsLoadoutActive => isLoadOutActive;
    /// <summary>True once the super weapon was fully charged, which continues the tutorial.</summary>
    public bool IsSecondaryPowerFull { get; private set; }
    public bool IsSuperWeaponButtonTapped { get; private set; }
    /// <summary>Hits charge the super weapon only as long as it stays below this percentage. At 100 or more there is no limit.</summary>
    public float MaxUpdateSuperWeaponProgress { get; private set; } = 75;

    public void Activate()
    {
        isLoadOutActive = true;
        isDirty = true;
    }

    public void SwitchWeapon(int slot)
    {
        if (slot == kSuperSlot && !IsSuperWeaponButtonTapped)
        {
            IsSuperWeaponButtonTapped = true;
            GameActionManager.OnBoardingAction.NextOnboarding?.Invoke();
        }
        if (slot != currentWeaponSlot) SetWeapon(slot);
    }

    public void SetWeapon(int slot)
    {
        currentWeaponSlot = slot;
        // The super weapon always starts with a full magazine.
        if (slot == kSuperSlot && GetHeroWeapon(kSuperSlot) is { } super) ammoHoldersDictionary[kSuperSlot] = new Ammo(super.MagSize, super.MagSize);
        if (inputController.IsAlive()) inputController.SetWeaponOffline(slot);
        isDirty = true;
    }

    /// <summary>Updates <see cref="EquippedWeapon"/>. Only called at the start, not when the player switches weapons.</summary>
    public void SetCurrentWeapon()
    {
        if (EquippedWeapon?.Slot != currentWeaponSlot)
            EquippedWeapon = new CurrentWeapon { Id = GetHeroWeapon(currentWeaponSlot)?.Id ?? "", Slot = currentWeaponSlot };
    }

    public override int GetEquippedItemSlot() => currentWeaponSlot;
    public bool IsAmmoUnlimited(int slot) => slot == kPrimarySlot;
    public HeroWeapon? GetHeroWeapon(int slot) => GetHeroWeaponFromWeaponData(slot);

    public bool CanEquip(int slot) => slot switch
    {
        // Despite its name, PowerFillPercent is a share: 1 is a full charge.
        kSuperSlot => GetWeaponPowerProgress(kSuperSlot) is { PowerFillPercent: >= 1 } && currentWeaponSlot != kSuperSlot,
        _ => slot != currentWeaponSlot,
    };

    public SuperWeaponProgress? SetupSuperWeaponProgress() =>
        GetHeroWeapon(kSuperSlot) is { } super ? new SuperWeaponProgress(super.Id, super.RequiredPowerPoints) : null;

    public HeroWeapon? GetHeroWeaponFromWeaponData(int slot)
    {
        if (weaponDictionary.TryGetValue(slot, out var known)) return known;
        if (playerHero.GetEquipment(slot, PlayerHeroExtensions.kGun) is not { WeaponStats: { } stats } gun) return null;
        var weapon = new HeroWeapon(gun.Id, Whole(StatId.DAMAGE),
            stats.GetStat(StatId.POWER_GAIN_PER_DMG).Value, stats.GetStat(StatId.REQ_POWER_GAIN).Value,
            Whole(StatId.AMMO), Whole(StatId.INIT_AMMO_MAGS), Whole(StatId.MAG_SIZE));
        weaponDictionary[slot] = weapon;
        return weapon;
        int Whole(string id) => (int)stats.GetStat(id).Value;
    }

    /// <summary>Limits the charge that hits can give the super weapon, in percent. The present charge doesn't change.</summary>
    public void SetSuperWeaponProgressToPer(float percent) => MaxUpdateSuperWeaponProgress = percent;
    public void SetSuperWeaponProgressTo(float percent) => UpdateSuperWeaponProgress(percent);

    /// <param name="percent">The new charge in percent, or <see cref="kOneHit"/>.</param>
    public void UpdateSuperWeaponProgress(float percent)
    {
        if (superWeaponProgress is not { RequiredPower: > 0 } progress || !isLoadOutActive || currentWeaponSlot == kSuperSlot) return;
        progress.CurrentPower = percent == kOneHit ? PowerAfterHit(progress) : percent / 100 * progress.RequiredPower;
        SetWeaponActivationPowerData(kSuperSlot, progress);
        if (progress.CurrentPower < progress.RequiredPower || IsSecondaryPowerFull) return;
        IsSecondaryPowerFull = true;
        GameActionManager.OnBoardingAction.NextOnboarding?.Invoke();
    }

    public void SetWeaponActivationPowerData(int slot, SuperWeaponProgress? progress)
    {
        if (slot < 0 || progress is null) return;
        powerHoldersDictionary[slot] = progress;
        isDirty = true;
    }

    public void SetAmmoData(string id, Ammo ammo)
    {
        if (int.TryParse(id, out int slot)) ammoHoldersDictionary[slot] = ammo;
    }

    protected override void OnWeaponChanged()
    {
        // The next touch of the aim joystick switches auto-aim on again.
        MyPumbleWarsManager.Instance?.ToggleAutoAim(false);
        if (ammoHoldersDictionary.ContainsKey(currentWeaponSlot) || GetHeroWeapon(currentWeaponSlot) is not { } weapon) return;
        int maxAmmo = MaxAmmoOf(GetWeaponData(currentWeaponSlot));
        // A weapon starts full unless its stats name another amount.
        ammoHoldersDictionary[currentWeaponSlot] = new Ammo(weapon.Ammo < 1 ? maxAmmo : weapon.Ammo, maxAmmo);
        isDirty = true;
    }

    protected override void OnAmmoUpdated(string weaponId, int ammo)
    {
        if (weaponId != GetHeroWeapon(currentWeaponSlot)?.Id) return;
        if (ammoHoldersDictionary.TryGetValue(currentWeaponSlot, out var held)) held.CurrentAmmo = ammo;
        else ammoHoldersDictionary[currentWeaponSlot] = new Ammo(ammo, MaxAmmoOf(GetWeaponData(currentWeaponSlot)));
        isDirty = true;
        if (currentWeaponSlot == kSuperSlot && ammo < 1 && inputController is { Weapon.Gun.InfiniteAmmo: false })
            inputController.Schedule(BackToPrimary, kLastShotTime);
    }

    /// <summary>The charge after one more hit. A hit that would reach the limit adds nothing.</summary>
    float PowerAfterHit(SuperWeaponProgress progress)
    {
        float charged = progress.CurrentPower + (GetHeroWeapon(kPrimarySlot)?.PowerGained ?? 0);
        float chargedPercent = charged / progress.RequiredPower * 100;
        bool reachesLimit = MaxUpdateSuperWeaponProgress < 100 && chargedPercent >= MaxUpdateSuperWeaponProgress;
        return reachesLimit ? progress.CurrentPower : charged;
    }

    /// <summary>Switches back to the primary weapon if the player still holds the empty super weapon.</summary>
    void BackToPrimary()
    {
        if (currentWeaponSlot == kSuperSlot && GetAmmoData(kSuperSlot) is { CurrentAmmo: < 1 }) SetWeapon(kPrimarySlot);
    }
}
