namespace Protocol.Rooms;

/// <summary>Why a player has left a room or was evicted from it.</summary>
public enum LeaveGameReason : byte
{
    NONE = 0,
    CONNECTION_TIMED_OUT = 9,
    CLIENT_REQUESTED_LEAVE = 10,
    DISCONNECTION = 11,
    GAME_NO_LONGER_EXISTS = 12,
    EVICT_INACTIVE_FOR_LONG = 15,
    EVICT_HIGH_LATENCY = 16,
    EVICT_KICKED = 17,
}
