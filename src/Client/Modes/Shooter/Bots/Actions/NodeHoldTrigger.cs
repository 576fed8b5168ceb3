using Client;

namespace Quorrels.AI;

/// <summary>A weapon that squirts or sprays and has just been fired goes on for a moment, as it does in a person's hand.</summary>
public sealed class NodeHoldTrigger : TreeTask
{
    public SharedCharacterHandleWeapon sharedCharacterHandleWeapon = new();
    /// <summary>A further shot is fired only if its pause ends within this time too.</summary>
    public float seconds;

    double mEndsAt;

    WeaponHandler Hand => sharedCharacterHandleWeapon.Value;

    public override void OnStart() =>
        mEndsAt = Hand.CurrentWeapon is { IsBusy: true } gun && 2 * gun.TimeBetweenUses <= seconds ? Clock.Now + seconds : 0;

    // It lasts until the last pause is over, or its next start would take that pause for a new shot.
    public override TreeStatus OnUpdate()
    {
        if (Hand.CurrentWeapon is not { } gun || mEndsAt == 0) return TreeStatus.Success;
        if (Clock.Now + gun.TimeBetweenUses < mEndsAt) Hand.ShootStart();
        else if (!gun.IsBusy) return TreeStatus.Success;
        return TreeStatus.Running;
    }
}
