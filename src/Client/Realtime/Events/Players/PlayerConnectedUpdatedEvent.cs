namespace Client;

/// <summary>A player has lost the connection or has reconnected.</summary>
public sealed class PlayerConnectedUpdatedEvent : CoreEvent
{
    public string Id = "";
}
