using Protocol.Rooms;

namespace Client;

/// <summary>A timer of the room has run out.</summary>
public sealed class GameTimerDoneEvent : CoreEvent
{
    public TimerType TimerType;
}
