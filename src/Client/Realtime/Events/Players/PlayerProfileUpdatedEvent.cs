namespace Client;

/// <summary>A player's wallet, statistics or lobby decoration may have changed.</summary>
public sealed class PlayerProfileUpdatedEvent : CoreEvent
{
    public string Id = "";
}
