using Client;

namespace Quorrels.AI;

/// <summary>The hand that throws.</summary>
public sealed class SharedCharacterHandleThrowableWeapon : SharedVariable<CharacterHandleThrowableProjectileWeapon>;
