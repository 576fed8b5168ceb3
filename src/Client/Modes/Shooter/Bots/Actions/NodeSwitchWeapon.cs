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
        // Until the room answers, the bot keeps its old weapon. That one points where the bot aims, and its shots are reported to the room.
        // Both are usually the case already, so this only makes sure of it.
        currController.Value.Weapon.Aim?.Recompute();
        sharedCharacterHandle.Value.CurrentWeapon?.IsOwner = true;
    }
}
