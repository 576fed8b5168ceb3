using Protocol.Rooms;

namespace Client;

/// <summary>The status of the classic room has changed, or the status that comes next.</summary>
public sealed class GameStatusUpdatedEvent : CoreEvent
{
    public GameStatus LastStatus;
    public long CurrentServerTime;
}
