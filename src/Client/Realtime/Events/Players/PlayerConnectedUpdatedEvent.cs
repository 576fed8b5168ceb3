namespace Client;

/// <summary>A player's connection was lost or is back.</summary>
public sealed class PlayerConnectedUpdatedEvent : CoreEvent
{
    public string Id = "";
}
