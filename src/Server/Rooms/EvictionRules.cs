using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>Decides when a player is evicted for a slow connection, or for doing nothing while the match waits for them.</summary>
static class EvictionRules
{
    /// <summary>Notes since when the player's connection has been slow.</summary>
    /// <param name="latency">Round trip in milliseconds.</param>
    public static void NoteLatency(this IRoomGuest guest, RoomWorld world, int latency)
    {
        if (latency <= world.Lobby.Latency.OutAbove) guest.SlowSince = null;
        else guest.SlowSince ??= world.Now;
    }

    /// <summary>Resets the slow and idle times of a player who has reconnected.</summary>
    public static void ResetEvictionTimes(this IRoomGuest guest, RoomWorld world)
    {
        guest.SlowSince = null;
        guest.LastSign = world.Now;
    }

    /// <summary>Why the player must be evicted; null while they may stay.</summary>
    public static LeaveGameReason? ReasonToGo(this IRoomGuest guest, RoomWorld world, bool mustAct)
    {
        // These rules don't concern bots and disconnected players.
        if (guest.Visitor is null) return null;
        if (world.Now - guest.SlowSince > TimeSpan.FromSeconds(world.Lobby.Latency.ForSeconds)) return LeaveGameReason.EVICT_HIGH_LATENCY;
        bool isIdle = (world.Now - guest.LastSign).TotalSeconds > world.Lobby.Idle.OutAfter;
        return mustAct && isIdle ? LeaveGameReason.EVICT_INACTIVE_FOR_LONG : null;
    }
}
