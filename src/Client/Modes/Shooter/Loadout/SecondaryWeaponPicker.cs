namespace Client;

/// <summary>Lies on the map and puts his own super weapon into the hand of the hero who touches it.</summary>
public sealed class SecondaryWeaponPicker : PickableItem
{
    const int kSlot = (int)WeaponSlotType.SECONDARY;

    public override bool CheckIfPickable() =>
        Pickable && Colliding?.Get<PWInputController>()?.PlayerController.loadout is { } loadout && loadout.GetHeroWeapon(kSlot) is not null && !loadout.IsEquipped(kSlot);

    public override void Pick(Node picker)
    {
        if (picker.Get<PWInputController>() is not { } controls) return;
        // without a room the loadout counts its rounds and gives the first weapon back
        if (controls.IsOffline) controls.PlayerController.SetSecondary();
        else controls.SetWeapon(kSlot);
        Node.Active = Pickable = false;
    }
}
