namespace Client;

/// <summary>A player's custom data has changed.</summary>
public sealed class PlayerCustomDataUpdatedEvent : CoreEvent
{
    public string Id = "";
}
