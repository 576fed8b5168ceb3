using Protocol.Rooms;

namespace Client;

/// <summary>A timer of a player ran out.</summary>
public sealed class PlayerTimerDoneEvent : CoreEvent
{
    public string Id = "";
    public TimerType TimerType;
}
