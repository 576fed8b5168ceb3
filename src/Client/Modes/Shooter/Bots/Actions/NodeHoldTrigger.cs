using Client;

namespace Quorrels.AI;

/// <summary>After a shot: a weapon that squirts or sprays keeps firing for a moment, as it does in a person's hand. Others have had their say.</summary>
public sealed class NodeHoldTrigger : TreeTask
{
    public SharedCharacterHandleWeapon sharedCharacterHandleWeapon = new();
    /// <summary>A further shot is fired only if its pause ends within this time too.</summary>
    public float seconds;

    float mEndsAt;

    public override void OnStart() => mEndsAt = Clock.Now + seconds;

    public override TreeStatus OnUpdate()
    {
        var hand = sharedCharacterHandleWeapon.Value;
        if (hand.CurrentWeapon is not { } gun || 2 * gun.TimeBetweenUses > seconds || Clock.Now + gun.TimeBetweenUses > mEndsAt) return TreeStatus.Success;
        hand.ShootStart();
        return TreeStatus.Running;
    }
}
