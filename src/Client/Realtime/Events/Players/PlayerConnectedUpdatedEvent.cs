namespace Client;

/// <summary>A player has lost the connection, has put the game in the background, or is back.</summary>
public sealed class PlayerConnectedUpdatedEvent : CoreEvent
{
    public string Id = "";
}
