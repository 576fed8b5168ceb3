namespace Client;

/// <summary>A player's statistics or wallet have changed.</summary>
public sealed class PlayerProfileUpdatedEvent : CoreEvent
{
    public string Id = "";
}
