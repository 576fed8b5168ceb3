namespace Client;

/// <summary>A timer of a player was set.</summary>
public sealed class PlayerTimerUpdatedEvent : CoreEvent
{
    public string Id = "";
}
