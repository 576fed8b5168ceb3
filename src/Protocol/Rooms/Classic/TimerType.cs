namespace Protocol.Rooms;

/// <summary>What a timer of a classic room counts.</summary>
public enum TimerType : byte
{
    STATUS_CHANGE_IN = 1,
    KILL_COOLDOWN,
    EMERGENCY_COOLDOWN,
    SABOTAGE_COOLDOWN,
    SABOTAGE_WIN_IN,
    KICK_VOTE_IN,
    AUTO_COMPLETE_TASK,
    MAZE_TIMER,
    INVINCIBLE_TIMER,
    TURN_TIMER,
    GAME_END_TIMER,
    GAP_MATCH_TIMER,
    PET_POWER_TIMER,
    PET_POWER_COOLDOWN_TIMER,
}
