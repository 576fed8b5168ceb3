namespace Client;

/// <summary>Why the realtime connection has ended. Screens show the reason to the player.</summary>
public enum DisconnectionReason
{
    UNKNOWN,
    CONNECTION_FAILED,
    USER_REQUESTED_LEAVE,
    APP_BACKGROUNDED,
    EVICT_INACTIVE_FOR_LONG,
    EVICT_HIGH_LATENCY,
    EVICT_KICKED,
    APP_UPDATE_NEEDED,
    GAME_NO_LONGER_EXISTS,
    CONNECTION_TIMED_OUT,
}
