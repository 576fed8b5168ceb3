namespace Client;

/// <summary>A player's statistics or lobby decoration may have changed.</summary>
public sealed class PlayerProfileUpdatedEvent : CoreEvent
{
    public string Id = "";
}
