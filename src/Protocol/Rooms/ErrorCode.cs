namespace Protocol.Rooms;

/// <summary>Why the realtime server refuses to let a player into a room or into another match.</summary>
public enum ErrorCode : byte
{
    NONE = 0,
    CODE_NOT_FOUND = 11,
    GAME_ALREADY_STARTED = 12,
    GAME_FULL = 13,
    CUSTOM_DATA_UPDATE_STALE = 14,
    WAITING_FOR_HOST = 15,
    SPECTATORS_FULL = 16,
    GAME_ALREADY_ENDED = 17,
    KICKED_FROM_GAME = 18,
    NOT_ENOUGH_GOLD = 19,
    EVENT_CLOSED = 20,
}
