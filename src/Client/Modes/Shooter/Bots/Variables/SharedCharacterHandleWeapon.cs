using Client;

namespace Quorrels.AI;

/// <summary>The hand with his gun.</summary>
public sealed class SharedCharacterHandleWeapon : SharedVariable<WeaponHandler>
{
    public static implicit operator SharedCharacterHandleWeapon(WeaponHandler value) => new() { Value = value };
}
