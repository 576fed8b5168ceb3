using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>Mirrors the weapons that the room says a player has; only the first weapon's rounds are counted here.</summary>
public sealed class GunLoadout : IGunLoadout, IDisposable
{
    readonly Dictionary<int, Ammo> ammoHoldersDictionary = [];
    readonly Dictionary<int, SuperWeaponProgress> powerHoldersDictionary = [];
    readonly NetworkPlayerInfo playerActor;
    readonly IPlayerHero? playerHero;
    readonly string playerId;
    readonly IEquipment? primaryWeapon;
    CurrentWeapon? currentWeapon;
    PWInputController? inputController;
    WeaponHandler? mHandler;
    bool isDirty;

    public GunLoadout(Actor playerActor, IPlayerHero? playerHero, GameModeSettingConfig? modeSettingConfig, PWInputController? inputController)
    {
        (this.playerActor, this.playerHero, ModeSettingConfig) = (new(playerActor), playerHero, modeSettingConfig);
        playerId = this.playerActor.PlayerId;
        currentWeapon = playerActor.GetCurrentWeapon();
        primaryWeapon = GetWeaponData(0);
        if (playerActor.FindOne<SuperWeaponProgress>(Types.SUPER_WEAPON_PROGRESS) is { } power) powerHoldersDictionary[1] = power;
        if (playerActor.GetAmmo(1) is { } super) ammoHoldersDictionary[1] = super;
        EventManager.AddEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
        if (inputController is not null) SetInputController(inputController);
    }

    public bool HasModifiedChanges => isDirty;
    public CurrentWeapon? EquippedWeapon => currentWeapon;
    public GameModeSettingConfig? ModeSettingConfig { get; }

    /// <summary>Its character is gone; the event bus would keep it for ever.</summary>
    public void Dispose()
    {
        EventManager.RemoveEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
        Listen(null);
    }

    public void SetInputController(PWInputController inputController)
    {
        this.inputController = inputController;
        Listen(inputController.PlayerWeapon);
    }

    /// <summary>Only asks: the weapon changes when the room says so.</summary>
    public void SwitchWeapon(int slot)
    {
        if (slot != GetEquippedItemSlot()) inputController?.SwitchWeapon(slot);
    }

    public bool IsEquipped(int slot) => GetEquippedItemSlot() == slot;
    public bool CanLoadAdditionalAmmo(string weaponId) => GetWeaponData(weaponId)?.Slot == 0;
    public Ammo? GetAmmoData(int slot) => ammoHoldersDictionary.GetValueOrDefault(slot);
    public Ammo? GetAmmoData(string weaponID) => GetWeaponData(weaponID) is { Slot: >= 0 } weapon ? GetAmmoData(weapon.Slot) : null;
    public IEquipment? GetWeaponData(string weaponId) => playerHero?.Equipments?.Values.FirstOrDefault(weapon => weapon.Id == weaponId);
    public IEquipment? GetWeaponData(int slot) => playerHero?.GetWeaponEquipment(slot);
    public HeroWeapon? GetHeroWeapon(int slot) => playerActor.GetHeroWeapon(slot);
    public SuperWeaponProgress? GetWeaponPowerProgress(int slot) => powerHoldersDictionary.GetValueOrDefault(slot);
    public int GetEquippedItemSlot() => currentWeapon?.Slot ?? 0;
    public bool IsAmmoUnlimited(int slot) => slot == 0 && (ModeSettingConfig?.IsPrimaryWeaponAmmoUnlimited ?? false);
    public void MarkAsRead() => isDirty = false;

    public bool CanEquip(int slot) => slot switch
    {
        0 => GetEquippedItemSlot() != 0 || currentWeapon is null,
        1 => GetWeaponPowerProgress(1) is { PowerFillPercent: >= 1 } && currentWeapon is { Slot: not 1 },
        _ => currentWeapon is not null && currentWeapon.Slot != slot,
    };

    void Listen(WeaponHandler? handler)
    {
        if (mHandler == handler) return;
        if (mHandler is not null)
        {
            mHandler.WeaponChanged -= OnWeaponChanged;
            mHandler.AmmoUpdated -= OnAmmoUpdated;
        }
        mHandler = handler;
        if (mHandler is null) return;
        mHandler.WeaponChanged += OnWeaponChanged;
        mHandler.AmmoUpdated += OnAmmoUpdated;
    }

    void OnWeaponChanged()
    {
        if (currentWeapon is not { Slot: 0 } || ammoHoldersDictionary.ContainsKey(0)) return;
        ammoHoldersDictionary[0] = new Ammo(GetHeroWeapon(0)?.Ammo ?? 0, MostOfPrimary);
        isDirty = true;
    }

    void OnAmmoUpdated(string weaponId, int ammo)
    {
        if (weaponId != primaryWeapon?.Id) return;
        if (ammoHoldersDictionary.TryGetValue(0, out var held)) held.CurrentAmmo = Math.Min(ammo, held.MaxAmmo);
        else ammoHoldersDictionary[0] = new Ammo(ammo, MostOfPrimary);
        isDirty = true;
    }

    void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.actorId != playerId) return;
        switch (e.CompUpdated.Data)
        {
            case Ammo ammo when e.CompUpdated.Id == "1":
                ammoHoldersDictionary[int.Parse(e.CompUpdated.Id, CultureInfo.InvariantCulture)] = ammo;
                break;
            case CurrentWeapon weapon:
                bool isOther = weapon.Slot != GetEquippedItemSlot();
                currentWeapon = weapon;
                if (isOther) inputController?.SetWeapon(weapon.Slot);
                break;
            case SuperWeaponProgress power:
                powerHoldersDictionary[1] = power;
                break;
            default:
                return;
        }
        isDirty = true;
    }

    int MostOfPrimary => (int)MathF.Round(primaryWeapon?.WeaponStats?.GetStat(StatId.MAX_AMMO).Value ?? 0, MidpointRounding.ToEven);
}
