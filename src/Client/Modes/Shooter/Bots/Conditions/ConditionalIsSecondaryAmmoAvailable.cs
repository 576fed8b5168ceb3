using Client;

namespace Quorrels.AI;

/// <summary>Is anything loaded in the weapon that he holds?</summary>
public sealed class ConditionalIsSecondaryAmmoAvailable : Conditional
{
    public SharedCharacterHandleWeapon weaponHandler = new();

    protected override bool Holds => weaponHandler.Value.CurrentWeapon is { AmmoLoaded: >= 1 };
}
