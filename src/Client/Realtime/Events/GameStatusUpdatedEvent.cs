using Protocol.Rooms;

namespace Client;

/// <summary>The status of the classic room has changed, or the status that comes next.</summary>
public sealed class GameStatusUpdatedEvent : CoreEvent
{
    /// <summary>The status before this event. The new one is already in the room's data.</summary>
    public GameStatus LastStatus;
    public long CurrentServerTime;
}
