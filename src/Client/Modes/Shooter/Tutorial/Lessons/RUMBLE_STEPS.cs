namespace Client;

/// <summary>The steps of the Team Rumble tutorial.</summary>
public enum RUMBLE_STEPS
{
    NONE = -1,
    R_SPAWN_PLAYER,
    R_SPAWN_ENEMIES,
    R_TEACH_MANUAL_SHOOTING,
    R_PICKUP_GRENADE,
    R_HOLD_DRAG_GRENADE_BUTTON,
    R_RELEASE_TO_THROW_GRENADE,
    R_GOOD_JOB,
    R_COMPLETE_TUTORIAL,
}
