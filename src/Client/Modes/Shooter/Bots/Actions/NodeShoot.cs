using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Fires one shot. The primary weapon is filled up each time: bots pause between shots instead of reloading.</summary>
public sealed class NodeShoot : TreeTask
{
    const int kFullAmmo = 99;

    public SharedCharacterHandleWeapon sharedCharacterHandleWeapon = new();
    public SharedPwInputController sharedPwInputController = new();

    public override void OnStart()
    {
        var hand = sharedCharacterHandleWeapon.Value;
        var me = sharedPwInputController.Value!;
        if (hand.CurrentWeapon is not { } gun || me.Actor.IsDown()) return;
        int slot = me.PlayerController.loadout?.GetEquippedItemSlot() ?? 0;
        if (slot == (int)WeaponSlotType.PRIMARY) gun.AmmoLoaded = gun.AmmoAvailable = kFullAmmo;
        // Both are usually true already, so this only makes sure of it.
        hand.Permitted = true;
        gun.IsOwner = true;
        hand.ShootStart();
    }
}
