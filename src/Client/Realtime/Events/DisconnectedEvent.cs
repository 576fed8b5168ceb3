using Protocol.Rooms;

namespace Client;

/// <summary>The connection to the realtime server ended; told once a connection.</summary>
public sealed class DisconnectedEvent : CoreEvent
{
    public DisconnectionReason Reason;
    public ErrorCode ErrorCode;
}
