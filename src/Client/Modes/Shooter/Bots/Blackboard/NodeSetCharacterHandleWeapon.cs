using Client;

namespace Quorrels.AI;

/// <summary>Finds the hand with his gun.</summary>
public sealed class NodeSetCharacterHandleWeapon : NodeSetPart<WeaponHandler>
{
    public SharedCharacterHandleWeapon characterHandleWeapon = new();

    protected override WeaponHandler Part { set => characterHandleWeapon.Value = value; }
}
