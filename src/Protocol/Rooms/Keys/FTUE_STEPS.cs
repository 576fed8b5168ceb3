/*
 * Numbers the steps of the first tutorial from 0 to 11. An unset field means SPAWN_PLAYER, because
 * NONE is -1.
 */
namespace Protocol.Rooms;

/// <summary>The steps of the first tutorial.</summary>
public enum FTUE_STEPS
{
    NONE = -1,
    SPAWN_PLAYER = 0,
    TEACH_MOVEMENT = 1,
    PLAYER_REACHES_LOCATION_FEEDBACK = 2,
    TEACH_MANUAL_SHOOTING = 3,
    TALK_ABOUT_AMMO_BARS = 4,
    TALK_ABOUT_AMMO_BARS_A = 5,
    SPAWN_MORE_ZOMBIES = 6,
    /// <summary>
    /// ACTIONS has a member of the same name with the value 8, so a cast between the two enums
    /// gives the wrong entry.
    /// </summary>
    TEACH_AUTO_AIM = 7,
    PROMPT_POWERUP_PICKUP = 8,
    TAP_ON_POWERUP_BUTTON = 9,
    INFO_POWERUP = 10,
    COMPLETE_TUTORIAL = 11,
}
