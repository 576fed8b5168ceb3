using Client;

namespace Quorrels.AI;

/// <summary>Keeps firing for a moment if the weapon has just been fired, like a player who holds the trigger. Does nothing with slow weapons.</summary>
public sealed class NodeHoldTrigger : TreeTask
{
    public SharedCharacterHandleWeapon sharedCharacterHandleWeapon = new();
    /// <summary>Seconds for which the trigger is held. A shot is only fired if the pause after it ends within this time too.</summary>
    public float seconds;

    /// <summary>When the trigger is released; 0 if it isn't held.</summary>
    double mEndsAt;

    WeaponHandler Hand => sharedCharacterHandleWeapon.Value;

    public override void OnStart()
    {
        // There must be time for two pauses: the one that has just begun, and the one after the next shot.
        bool canFireAgain = Hand.CurrentWeapon is { IsBusy: true } gun && 2 * gun.TimeBetweenUses <= seconds;
        mEndsAt = canFireAgain ? Clock.Now + seconds : 0;
    }

    // Runs until the last pause is over. Otherwise the next OnStart would mistake that pause for a new shot.
    public override TreeStatus OnUpdate()
    {
        if (Hand.CurrentWeapon is not { } gun || mEndsAt == 0) return TreeStatus.Success;
        bool hasTimeForShot = Clock.Now + gun.TimeBetweenUses < mEndsAt;
        if (hasTimeForShot) Hand.ShootStart();
        else if (!gun.IsBusy) return TreeStatus.Success;
        return TreeStatus.Running;
    }
}
