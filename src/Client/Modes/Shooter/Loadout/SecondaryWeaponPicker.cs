using System.Collections;

namespace Client;

/// <summary>An item on the map that gives a hero their own super weapon.</summary>
public sealed class SecondaryWeaponPicker : PickableItem
{
    const int kSlot = (int)WeaponSlotType.SECONDARY;

    public override bool CheckIfPickable() =>
        Pickable && Colliding?.Get<PWInputController>()?.PlayerConfigurator is { CurrentWeaponIndex: not kSlot, PlayerConfig.WeaponConfigs.Count: > kSlot };

    public override void Pick(Node picker)
    {
        if (picker.Get<PWInputController>() is not { } controls) return;
        Equip(controls, kSlot);
        Pickable = false;
        Model?.Active = false;
        Run(ReturnPrimaryWhenEmpty(controls));
    }

    /// <summary>Returns the primary weapon when the super weapon is empty. No loadout knows of this weapon, so nothing else would.</summary>
    static IEnumerator ReturnPrimaryWhenEmpty(PWInputController controls)
    {
        yield return Wait.Until(() => !controls.IsAlive()
            || controls.Weapon.Gun is { AmmoLoaded: 0, AmmoAvailable: 0, State: WeaponState.Idle or WeaponState.OutOfAmmo or WeaponState.ReloadNeeded });
        if (controls.IsAlive()) Equip(controls, (int)WeaponSlotType.PRIMARY);
    }

    static void Equip(PWInputController controls, int slot)
    {
        if (controls.IsOffline) controls.SetWeaponOffline(slot);
        else controls.SetWeapon(slot);
    }
}
