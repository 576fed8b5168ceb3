using System.Collections;

namespace Client;

/// <summary>An item on the map that gives a hero their own super weapon.</summary>
public sealed class SecondaryWeaponPicker : PickableItem
{
    const int kSlot = (int)WeaponSlotType.SECONDARY;

    public override bool CheckIfPickable()
    {
        if (!Pickable || Colliding?.Get<PWInputController>()?.PlayerConfigurator is not { } configurator) return false;
        bool hasSuperWeapon = configurator.PlayerConfig?.WeaponConfigs?.Count > kSlot;
        return hasSuperWeapon && configurator.CurrentWeaponIndex != kSlot;
    }

    public override void Pick(Node picker)
    {
        if (picker.Get<PWInputController>() is not { } controls) return;
        Equip(controls, kSlot);
        Pickable = false;
        Model?.Active = false;
        Run(ReturnPrimaryWhenEmpty(controls));
    }

    static IEnumerator ReturnPrimaryWhenEmpty(PWInputController controls)
    {
        yield return Wait.Until(() => !controls.IsAlive() || IsEmpty(controls.Weapon.Gun));
        if (controls.IsAlive()) Equip(controls, (int)WeaponSlotType.PRIMARY);
    }

    /// <summary>Whether the weapon has fired its last round. During the last burst, the magazine is already empty.</summary>
    static bool IsEmpty(ShooterWeapon? gun) =>
        gun is { AmmoLoaded: 0, AmmoAvailable: 0, State: WeaponState.Idle or WeaponState.OutOfAmmo or WeaponState.ReloadNeeded };

    static void Equip(PWInputController controls, int slot)
    {
        if (controls.IsOffline) controls.SetWeaponOffline(slot);
        else controls.SetWeapon(slot);
    }
}
