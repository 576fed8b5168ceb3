using Client;

namespace Quorrels.AI;

/// <summary>The hand that throws.</summary>
public sealed class SharedCharacterHandleThrowableWeapon : SharedVariable<CharacterHandleThrowableProjectileWeapon>
{
    public static implicit operator SharedCharacterHandleThrowableWeapon(CharacterHandleThrowableProjectileWeapon value) => new() { Value = value };
}
