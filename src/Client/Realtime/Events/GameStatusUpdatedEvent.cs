using Protocol.Rooms;

namespace Client;

/// <summary>A classic room went on to its next status.</summary>
public sealed class GameStatusUpdatedEvent : CoreEvent
{
    public GameStatus LastStatus;
    public long CurrentServerTime;
}
