using Protocol.Rooms;

namespace Client;

/// <summary>The room's timers have been received, as happens every second while one is running.</summary>
public sealed class GameTimerUpdatedEvent : CoreEvent
{
    public TimerType TimerType;
}
