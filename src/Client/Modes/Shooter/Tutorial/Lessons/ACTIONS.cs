namespace Client;

/// <summary>What follows when a message of the short tutorial is done.</summary>
public enum ACTIONS
{
    NONE = -1,
    YELLOW_ARROW = 2,
    FEEDBACK,
    TEACH_MANUAL_SHOOTING,
    AMMO_BARS,
    AMMO_BARS_A,
    MORE_ZOMBIES,
    TEACH_AUTO_AIM,
    TAP_ON_POWERUP_BUTTON,
    POWER_PICK_UP,
    POWER_INFO,
    COMPLETE_TUTORIAL,
    TUTORIAL_DONE_POPUP,
}
