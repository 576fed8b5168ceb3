using Protocol.Rooms;

namespace Client;

/// <summary>The room can't be played again.</summary>
public sealed class ReplayFailedEvent : CoreEvent
{
    public ErrorCode ErrorCode;
}
