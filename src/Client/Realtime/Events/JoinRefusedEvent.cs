using Protocol.Rooms;

namespace Client;

/// <summary>Another room has not let me in: I stay where I am.</summary>
public sealed class JoinRefusedEvent : CoreEvent
{
    public ErrorCode ErrorCode;
}
