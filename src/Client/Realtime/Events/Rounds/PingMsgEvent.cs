using Protocol.Rooms;

namespace Client;

/// <summary>Another player has sent a ping, which may mark a position on the map.</summary>
public sealed class PingMsgEvent : CoreEvent
{
    public PingMessage? PingMessage;
}
