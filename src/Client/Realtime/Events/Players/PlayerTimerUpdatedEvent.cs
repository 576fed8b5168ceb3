namespace Client;

/// <summary>A player's timers have been received, as happens every second while one is running.</summary>
public sealed class PlayerTimerUpdatedEvent : CoreEvent
{
    public string Id = "";
}
