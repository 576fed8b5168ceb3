using Protocol.Rooms;

namespace Client;

/// <summary>A timer of a player has run out.</summary>
public sealed class PlayerTimerDoneEvent : CoreEvent
{
    public string Id = "";
    public TimerType TimerType;
}
