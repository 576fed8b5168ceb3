/*
 * Gives room and connection events a common base type, and turns error codes and disconnection
 * reasons into texts for the player. Both methods first choose a key, then look it up with
 * ScriptLocalization.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Base class for events about rooms and the realtime connection.</summary>
public abstract class CoreEvent
{
    /// <summary>
    /// Keys are spelled unevenly, such as "GAME FULL" but "SPECTATORS_FULL", so copy them exactly.
    /// A code without a case gets "UNKNOWN ERROR".
    /// </summary>
    public static string ErrorCodeLocalizedMsg(ErrorCode errorCode) => ScriptLocalization.Get(errorCode switch
    {
        ErrorCode.CODE_NOT_FOUND => "GAME NOT FOUND",
        ErrorCode.GAME_ALREADY_STARTED => "GAME ALREADY STARTED",
        ErrorCode.GAME_FULL => "GAME FULL",
        ErrorCode.WAITING_FOR_HOST => "WAITING FOR HOST",
        ErrorCode.SPECTATORS_FULL => "SPECTATORS_FULL",
        ErrorCode.GAME_ALREADY_ENDED => "GAME_ALREADY_ENDED",
        ErrorCode.KICKED_FROM_GAME => "KICKED",
        ErrorCode.NOT_ENOUGH_GOLD => "NOT ENOUGH GOLD",
        ErrorCode.EVENT_CLOSED => "EVENT_CLOSED",
        _ => "UNKNOWN ERROR",
    });

    /// <summary>
    /// UNKNOWN and CONNECTION_FAILED have no case and share the default, "CONNECTION FAILED", as
    /// would a newly added reason.
    /// </summary>
    public static string DisconnectionReasonLocalizedMsg(DisconnectionReason reason) => ScriptLocalization.Get(reason switch
    {
        DisconnectionReason.USER_REQUESTED_LEAVE => "USER REQUESTED LEAVE",
        DisconnectionReason.APP_BACKGROUNDED => "APP BACKGROUNDED",
        DisconnectionReason.EVICT_INACTIVE_FOR_LONG => "INACTIVE FOR LONG",
        DisconnectionReason.EVICT_HIGH_LATENCY => "HIGH LATENCY",
        DisconnectionReason.EVICT_KICKED => "KICKED",
        DisconnectionReason.APP_UPDATE_NEEDED => "UPDATE_NEEDED",
        DisconnectionReason.GAME_NO_LONGER_EXISTS => "GAME_NO_LONGER_EXISTS",
        DisconnectionReason.CONNECTION_TIMED_OUT => "CONNECTION TIMED OUT",
        _ => "CONNECTION FAILED",
    });
}
