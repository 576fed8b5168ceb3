using Protocol.Rooms;

namespace Client;

/// <summary>Another room has refused the player, who stays in the current one.</summary>
public sealed class JoinRefusedEvent : CoreEvent
{
    public ErrorCode ErrorCode;
}
