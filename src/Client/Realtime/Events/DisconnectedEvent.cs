using Protocol.Rooms;

namespace Client;

/// <summary>The connection to the realtime server has ended. Raised only once for each connection.</summary>
public sealed class DisconnectedEvent : CoreEvent
{
    public DisconnectionReason Reason;
    public ErrorCode ErrorCode;
}
