using Protocol.Rooms;

namespace Client;

/// <summary>The local player or a squad mate has sent a ping, which may mark a position on the map.</summary>
public sealed class PingMsgEvent : CoreEvent
{
    public PingMessage? PingMessage;
}
