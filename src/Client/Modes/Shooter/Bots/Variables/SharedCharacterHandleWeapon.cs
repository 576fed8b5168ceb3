/*
 * Shares a `WeaponHandler` between tree tasks; converting one creates a new variable.
 */
using Client;

namespace Quorrels.AI;

public sealed class SharedCharacterHandleWeapon : SharedVariable<WeaponHandler>
{
    public static implicit operator SharedCharacterHandleWeapon(WeaponHandler value) => new() { Value = value };
}
