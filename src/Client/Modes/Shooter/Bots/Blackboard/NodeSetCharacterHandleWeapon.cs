/*
 * Puts the WeaponHandler assigned to Part into a shared variable, the type that aiming and
 * shooting tasks read.
 */
using Client;

namespace Quorrels.AI;

public sealed class NodeSetCharacterHandleWeapon : NodeSetPart<WeaponHandler>
{
    public SharedCharacterHandleWeapon characterHandleWeapon = new();

    protected override WeaponHandler Part { set => characterHandleWeapon.Value = value; }
}
