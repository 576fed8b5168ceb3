using Protocol.Rooms;

namespace Client;

/// <summary>The classic room has changed its status or its planned next status.</summary>
public sealed class GameStatusUpdatedEvent : CoreEvent
{
    /// <summary>The status before this event. The new one is already in the room's data.</summary>
    public GameStatus LastStatus;
    public long CurrentServerTime;
}
