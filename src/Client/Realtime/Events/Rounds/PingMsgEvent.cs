using Protocol.Rooms;

namespace Client;

/// <summary>Another player pointed at something.</summary>
public sealed class PingMsgEvent : CoreEvent
{
    public PingMessage? PingMessage;
}
