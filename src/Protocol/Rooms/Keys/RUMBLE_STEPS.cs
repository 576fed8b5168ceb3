/*
 * Numbers the steps of the rumble introduction from 0 to 7; an unset field means R_SPAWN_PLAYER,
 * not NONE.
 */
namespace Protocol.Rooms;

/// <summary>The steps of the rumble introduction.</summary>
public enum RUMBLE_STEPS
{
    NONE = -1,
    R_SPAWN_PLAYER = 0,
    R_SPAWN_ENEMIES = 1,
    R_TEACH_MANUAL_SHOOTING = 2,
    R_PICKUP_GRENADE = 3,
    R_HOLD_DRAG_GRENADE_BUTTON = 4,
    R_RELEASE_TO_THROW_GRENADE = 5,
    R_GOOD_JOB = 6,
    R_COMPLETE_TUTORIAL = 7,
}
