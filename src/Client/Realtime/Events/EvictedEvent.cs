using Protocol.Rooms;

namespace Client;

/// <summary>The player was evicted from the room.</summary>
public sealed class EvictedEvent : CoreEvent
{
    public LeaveGameReason Reason;
}
