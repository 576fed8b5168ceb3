using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>How long a room puts up with a slow line, and with a player who does nothing while his match waits for him.</summary>
static class Patience
{
    /// <param name="latency">In milliseconds.</param>
    public static void JudgeLine(this IRoomGuest guest, RoomWorld world, int latency)
    {
        if (latency <= world.Lobby.Latency.OutAbove) guest.SlowSince = null;
        else guest.SlowSince ??= world.Now;
    }

    /// <summary>He is back, maybe by a better line.</summary>
    public static void JudgeAnew(this IRoomGuest guest, RoomWorld world)
    {
        guest.SlowSince = null;
        guest.LastSign = world.Now;
    }

    /// <summary>Why he is put out; null while he may stay.</summary>
    public static LeaveGameReason? ReasonToGo(this IRoomGuest guest, RoomWorld world, bool mustAct)
    {
        if (guest.Visitor is null) return null;
        if (world.Now - guest.SlowSince > TimeSpan.FromSeconds(world.Lobby.Latency.ForSeconds)) return LeaveGameReason.EVICT_HIGH_LATENCY;
        bool isIdle = (world.Now - guest.LastSign).TotalSeconds > world.Lobby.Idle.OutAfter;
        return mustAct && isIdle ? LeaveGameReason.EVICT_INACTIVE_FOR_LONG : null;
    }
}
