using System.Collections;

namespace Client;

/// <summary>Lies on the map and puts his own super weapon into the hand of the hero who touches it.</summary>
public sealed class SecondaryWeaponPicker : PickableItem
{
    const int kSlot = (int)WeaponSlotType.SECONDARY;

    public override bool CheckIfPickable() =>
        Pickable && Colliding?.Get<PWInputController>()?.PlayerConfigurator is { CurrentWeaponIndex: not kSlot, PlayerConfig.WeaponConfigs.Count: > kSlot };

    public override void Pick(Node picker)
    {
        if (picker.Get<PWInputController>() is not { } controls) return;
        Hand(controls, kSlot);
        Pickable = false;
        Model?.Active = false;
        Run(TakeBackWhenEmpty(controls));
    }

    /// <summary>No loadout knows of this weapon, so nobody else would give him the first one back.</summary>
    static IEnumerator TakeBackWhenEmpty(PWInputController controls)
    {
        yield return Wait.Until(() => !controls.IsAlive()
            || controls.Weapon.Gun is { AmmoLoaded: 0, AmmoAvailable: 0, State: WeaponState.Idle or WeaponState.OutOfAmmo or WeaponState.ReloadNeeded });
        if (controls.IsAlive()) Hand(controls, (int)WeaponSlotType.PRIMARY);
    }

    static void Hand(PWInputController controls, int slot)
    {
        if (controls.IsOffline) controls.SetWeaponOffline(slot);
        else controls.SetWeapon(slot);
    }
}
