using Client;

namespace Quorrels.AI;

/// <summary>Finds the hand that throws.</summary>
public sealed class NodeSetCharacterHandleThrowableWeapon : NodeSetPart<CharacterHandleThrowableProjectileWeapon>
{
    public SharedCharacterHandleThrowableWeapon characterHandleThrowableWeapon = new();

    protected override CharacterHandleThrowableProjectileWeapon Part { set => characterHandleThrowableWeapon.Value = value; }
}
