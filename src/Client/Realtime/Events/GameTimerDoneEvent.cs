using Protocol.Rooms;

namespace Client;

/// <summary>A timer of the room ran out.</summary>
public sealed class GameTimerDoneEvent : CoreEvent
{
    public TimerType TimerType;
}
