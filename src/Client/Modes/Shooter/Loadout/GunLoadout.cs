using Protocol.Rooms;

namespace Client;

/// <summary>The weapons that a player has according to the room. Only the ammunition of the primary weapon is counted by the client.</summary>
public sealed class GunLoadout : HeroGuns, IGunLoadout
{
    const int kPrimarySlot = (int)WeaponSlotType.PRIMARY, kSuperSlot = (int)WeaponSlotType.SECONDARY;

    readonly NetworkPlayerInfo playerActor;
    readonly string playerId;
    CurrentWeapon? currentWeapon;

    public GunLoadout(Actor playerActor, IPlayerHero? playerHero,
        GameModeSettingConfig? modeSettingConfig, PWInputController? inputController) : base(playerHero)
    {
        this.playerActor = new(playerActor);
        ModeSettingConfig = modeSettingConfig;
        playerId = this.playerActor.PlayerId;
        currentWeapon = playerActor.GetCurrentWeapon();
        if (playerActor.FindOne<SuperWeaponProgress>(Types.SUPER_WEAPON_PROGRESS) is { } power) powerHoldersDictionary[kSuperSlot] = power;
        if (playerActor.GetAmmo(kSuperSlot) is { } super) ammoHoldersDictionary[kSuperSlot] = super;
        EventManager.AddEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
        if (inputController is not null) SetInputController(inputController);
    }

    public CurrentWeapon? EquippedWeapon => currentWeapon;
    public GameModeSettingConfig? ModeSettingConfig { get; }

    /// <summary>Removes the listener, which would keep this object in memory after its character is gone.</summary>
    public override void Dispose()
    {
        EventManager.RemoveEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
        base.Dispose();
    }

    /// <summary>Asks the room for another weapon. The weapon in hand changes when the room agrees.</summary>
    public void SwitchWeapon(int slot)
    {
        if (slot != GetEquippedItemSlot()) inputController?.SwitchWeapon(slot);
    }

    public HeroWeapon? GetHeroWeapon(int slot) => playerActor.GetHeroWeapon(slot);
    public override int GetEquippedItemSlot() => currentWeapon?.Slot ?? kPrimarySlot;
    public bool IsAmmoUnlimited(int slot) => slot == kPrimarySlot && (ModeSettingConfig?.IsPrimaryWeaponAmmoUnlimited ?? false);

    /// <summary>Whether the player can switch to the weapon in a slot.</summary>
    public bool CanEquip(int slot)
    {
        // Without a weapon in hand, only the primary one can be taken.
        if (currentWeapon is null) return slot == kPrimarySlot;
        if (currentWeapon.Slot == slot) return false;
        if (slot != kSuperSlot) return true;
        // Despite its name, PowerFillPercent is a share: 1 is a full charge.
        return GetWeaponPowerProgress(kSuperSlot) is { PowerFillPercent: >= 1 };
    }

    protected override void OnWeaponChanged()
    {
        if (currentWeapon is not { Slot: kPrimarySlot } || ammoHoldersDictionary.ContainsKey(kPrimarySlot)) return;
        ammoHoldersDictionary[kPrimarySlot] = new Ammo(GetHeroWeapon(kPrimarySlot)?.Ammo ?? 0, MaxAmmoOf(primaryWeapon));
        isDirty = true;
    }

    protected override void OnAmmoUpdated(string weaponId, int ammo)
    {
        if (weaponId != primaryWeapon?.Id) return;
        if (ammoHoldersDictionary.TryGetValue(kPrimarySlot, out var held)) held.CurrentAmmo = Math.Min(ammo, held.MaxAmmo);
        else ammoHoldersDictionary[kPrimarySlot] = new Ammo(ammo, MaxAmmoOf(primaryWeapon));
        isDirty = true;
    }

    void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.actorId != playerId) return;
        switch (e.CompUpdated.Data)
        {
            case Ammo ammo when e.CompUpdated.Id == $"{kSuperSlot}":
                ammoHoldersDictionary[kSuperSlot] = ammo;
                break;
            case CurrentWeapon weapon:
                bool isOther = weapon.Slot != GetEquippedItemSlot();
                currentWeapon = weapon;
                if (isOther) inputController?.SetWeapon(weapon.Slot);
                break;
            case SuperWeaponProgress power:
                powerHoldersDictionary[kSuperSlot] = power;
                break;
            default:
                return;
        }
        isDirty = true;
    }
}
