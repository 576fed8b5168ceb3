using Protocol.Rooms;

namespace Client;

/// <summary>The connection to the realtime server has ended, or couldn't be opened.</summary>
public sealed class DisconnectedEvent : CoreEvent
{
    public DisconnectionReason Reason;
    public ErrorCode ErrorCode;
}
