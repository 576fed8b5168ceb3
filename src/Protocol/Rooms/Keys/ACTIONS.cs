/*
 * Numbers what a tutorial step can show; 0 and 1 have no name, so an unset field equals no member,
 * not even NONE.
 */
namespace Protocol.Rooms;

/// <summary>What a tutorial step shows.</summary>
public enum ACTIONS
{
    NONE = -1,
    YELLOW_ARROW = 2,
    FEEDBACK = 3,
    TEACH_MANUAL_SHOOTING = 4,
    AMMO_BARS = 5,
    AMMO_BARS_A = 6,
    MORE_ZOMBIES = 7,
    TEACH_AUTO_AIM = 8,
    TAP_ON_POWERUP_BUTTON = 9,
    POWER_PICK_UP = 10,
    POWER_INFO = 11,
    COMPLETE_TUTORIAL = 12,
    TUTORIAL_DONE_POPUP = 13,
}
