using Protocol.Rooms;

namespace Client;

/// <summary>The player can't play again in this room.</summary>
public sealed class ReplayFailedEvent : CoreEvent
{
    public ErrorCode ErrorCode;
}
