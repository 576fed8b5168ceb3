using Client;

namespace Quorrels.AI;

/// <summary>Throws a grenade; in a royale it comes out of his pocket.</summary>
public sealed class NodeThrowGrenadeOnPoint : TreeTask
{
    public SharedCharacterHandleThrowableWeapon sharedCharacterHandleThrowableWeapon = new();
    public SharedVariable<Vector2> dropPoint = new();

    public override void OnStart()
    {
        sharedCharacterHandleThrowableWeapon.Value.ThrowOnPoint(dropPoint.Value);
        Node.GetAbove<PWInputController>()?.grenadePowerupSlot?.Activate();
    }
}
