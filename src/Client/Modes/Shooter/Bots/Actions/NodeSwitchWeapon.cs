using Client;

namespace Quorrels.AI;

public sealed class NodeSwitchWeapon : TreeTask
{
    public SharedPwInputController currController = new();
    public SharedCharacterHandleWeapon sharedCharacterHandle = new();
    public WeaponSlotType weaponSlotType;

    public override void OnStart()
    {
        currController.Value!.PlayerController.loadout?.SwitchWeapon((int)weaponSlotType);
        currController.Value.Weapon.Aim?.Recompute();
        sharedCharacterHandle.Value.CurrentWeapon?.IsOwner = true;
    }
}
