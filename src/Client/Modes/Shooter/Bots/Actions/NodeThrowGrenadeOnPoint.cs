using Client;

namespace Quorrels.AI;

/// <summary>Throws a grenade. In a battle royale it is taken from the bot's slot.</summary>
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
