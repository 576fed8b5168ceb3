using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>One shot. A bot never runs out of ordinary ammunition: his pauses are his reloading.</summary>
public sealed class NodeShoot : TreeTask
{
    const int kPlenty = 99;

    public SharedCharacterHandleWeapon sharedCharacterHandleWeapon = new();
    public SharedPwInputController sharedPwInputController = new();

    public override void OnStart()
    {
        var (hand, me) = (sharedCharacterHandleWeapon.Value, sharedPwInputController.Value!);
        if (hand.CurrentWeapon is not { } gun || me.Actor.IsDown()) return;
        if ((me.PlayerController.loadout?.GetEquippedItemSlot() ?? 0) == (int)WeaponSlotType.PRIMARY) gun.AmmoLoaded = gun.AmmoAvailable = kPlenty;
        gun.IsOwner = hand.Permitted = true;
        hand.ShootStart();
    }
}
