namespace Client;

/// <summary>A player's record has changed.</summary>
public sealed class PlayerProfileUpdatedEvent : CoreEvent
{
    public string Id = "";
}
