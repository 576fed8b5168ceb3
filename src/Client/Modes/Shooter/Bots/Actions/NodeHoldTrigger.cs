using Client;

namespace Quorrels.AI;

/// <summary>Keeps firing for a moment if the weapon has just been fired, like a player who holds the trigger. Does nothing with slow weapons.</summary>
public sealed class NodeHoldTrigger : TreeTask
{
    public SharedCharacterHandleWeapon sharedCharacterHandleWeapon = new();
    /// <summary>Seconds for which the trigger is held. A shot is only fired if the pause after it ends within this time too.</summary>
    public float seconds;

    /// <summary>When the pause after the last shot must be over; null if no more shots are fired.</summary>
    double? mEndsAt;

    WeaponHandler Hand => sharedCharacterHandleWeapon.Value;

    public override void OnStart()
    {
        mEndsAt = null;
        // A weapon is busy during a shot and the pause after it.
        if (Hand.CurrentWeapon is not { IsBusy: true } justFired) return;
        // There must be time for two pauses: the one that has just begun, and the one after the next shot.
        bool canFireAgain = 2 * justFired.TimeBetweenUses <= seconds;
        if (canFireAgain) mEndsAt = Clock.Now + seconds;
    }

    public override TreeStatus OnUpdate()
    {
        if (Hand.CurrentWeapon is not { } gun || mEndsAt is not { } end) return TreeStatus.Success;
        bool hasTimeForShot = Clock.Now + gun.TimeBetweenUses < end;
        if (hasTimeForShot)
        {
            // Does nothing until the weapon is ready again.
            Hand.ShootStart();
            return TreeStatus.Running;
        }
        // Waits for the end of the last pause. Otherwise the next OnStart would mistake that pause for a new shot.
        return gun.IsBusy ? TreeStatus.Running : TreeStatus.Success;
    }
}
