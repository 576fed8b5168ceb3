namespace Client;

/// <summary>A player's own round data has changed.</summary>
public sealed class PlayerCustomDataUpdatedEvent : CoreEvent
{
    public string Id = "";
}
