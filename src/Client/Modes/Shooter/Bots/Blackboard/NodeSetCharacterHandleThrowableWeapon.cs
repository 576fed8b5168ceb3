/*
 * Passes the throwable weapon handler assigned to Part on to a shared variable, the type through
 * which NodeThrowGrenadeOnPoint throws.
 */
using Client;

namespace Quorrels.AI;

public sealed class NodeSetCharacterHandleThrowableWeapon : NodeSetPart<CharacterHandleThrowableProjectileWeapon>
{
    public SharedCharacterHandleThrowableWeapon characterHandleThrowableWeapon = new();

    protected override CharacterHandleThrowableProjectileWeapon Part { set => characterHandleThrowableWeapon.Value = value; }
}
