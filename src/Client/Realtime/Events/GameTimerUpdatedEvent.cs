using Protocol.Rooms;

namespace Client;

/// <summary>A timer of the room was set.</summary>
public sealed class GameTimerUpdatedEvent : CoreEvent
{
    public TimerType TimerType;
}
