using Client;

namespace Quorrels.AI;

/// <summary>Whether the weapon in hand is loaded, even if it is the primary one.</summary>
public sealed class ConditionalIsSecondaryAmmoAvailable : Conditional
{
    public SharedCharacterHandleWeapon weaponHandler = new();

    protected override bool Holds => weaponHandler.Value.CurrentWeapon is { AmmoLoaded: >= 1 };
}
