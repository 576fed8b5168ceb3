using Protocol.Rooms;

namespace Client;

/// <summary>The weapons of a player: which one is in hand, what is loaded, and how far the super weapon is charged.</summary>
public interface IGunLoadout
{
    void SwitchWeapon(int slot);
    bool IsEquipped(int slot);
    bool CanLoadAdditionalAmmo(string weaponId);
    Ammo? GetAmmoData(int slot);
    IEquipment? GetWeaponData(string weaponId);
    IEquipment? GetWeaponData(int slot);
    HeroWeapon? GetHeroWeapon(int slot);
    void MarkAsRead();

    /// <summary>True if the loadout has changed since the last call of <see cref="MarkAsRead"/>.</summary>
    bool HasModifiedChanges { get; }
    CurrentWeapon? EquippedWeapon { get; }
    GameModeSettingConfig? ModeSettingConfig { get; }
    Ammo? GetAmmoData(string weaponID);
    SuperWeaponProgress? GetWeaponPowerProgress(int slot);
    bool CanEquip(int slot);
    void SetInputController(PWInputController inputController);
    bool IsAmmoUnlimited(int slot);
    int GetEquippedItemSlot();
}
