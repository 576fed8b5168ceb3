/*
 * Shares the handler of thrown weapons between tree tasks; a plain handler converts to a new
 * variable.
 */
using Client;

namespace Quorrels.AI;

public sealed class SharedCharacterHandleThrowableWeapon : SharedVariable<CharacterHandleThrowableProjectileWeapon>
{
    public static implicit operator SharedCharacterHandleThrowableWeapon(CharacterHandleThrowableProjectileWeapon value) => new() { Value = value };
}
