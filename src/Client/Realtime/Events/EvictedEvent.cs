using Protocol.Rooms;

namespace Client;

/// <summary>The room put the player out.</summary>
public sealed class EvictedEvent : CoreEvent
{
    public LeaveGameReason Reason;
}
