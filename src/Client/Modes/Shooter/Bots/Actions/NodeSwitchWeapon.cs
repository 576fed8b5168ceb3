using Client;

namespace Quorrels.AI;

/// <summary>Asks the room to give the bot its weapon of another slot.</summary>
public sealed class NodeSwitchWeapon : TreeTask
{
    public SharedPwInputController currController = new();
    public SharedCharacterHandleWeapon sharedCharacterHandle = new();
    public WeaponSlotType weaponSlotType;

    public override void OnStart()
    {
        currController.Value!.PlayerController.loadout?.SwitchWeapon((int)weaponSlotType);
        // The room answers later, so the next lines still act on the old weapon.
        currController.Value.Weapon.Aim?.Recompute();
        sharedCharacterHandle.Value.CurrentWeapon?.IsOwner = true;
    }
}
