using Protocol.Rooms;

namespace Client;

/// <summary>The player was evicted from the room. Not in use: <see cref="DisconnectedEvent"/> reports evictions.</summary>
public sealed class EvictedEvent : CoreEvent
{
    public LeaveGameReason Reason;
}
