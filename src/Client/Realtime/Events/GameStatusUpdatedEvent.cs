using Protocol.Rooms;

namespace Client;

/// <summary>The status of the classic room has changed.</summary>
public sealed class GameStatusUpdatedEvent : CoreEvent
{
    public GameStatus LastStatus;
    public long CurrentServerTime;
}
