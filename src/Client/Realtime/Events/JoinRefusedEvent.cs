using Protocol.Rooms;

namespace Client;

/// <summary>Another room has refused the player or hasn't responded. The player stays in the current room.</summary>
public sealed class JoinRefusedEvent : CoreEvent
{
    public ErrorCode ErrorCode;
}
