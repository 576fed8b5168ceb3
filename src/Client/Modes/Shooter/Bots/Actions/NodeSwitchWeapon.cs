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
        // The bot keeps its old weapon until the room responds. These lines make sure that this weapon points where the bot aims, and that its shots are
        // reported to the room.
        currController.Value.Weapon.Aim?.Recompute();
        sharedCharacterHandle.Value.CurrentWeapon?.IsOwner = true;
    }
}
