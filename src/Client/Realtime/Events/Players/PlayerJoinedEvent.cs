namespace Client;

/// <summary>A player has joined the classic room, has come back from the results, or has changed between playing and watching.</summary>
public sealed class PlayerJoinedEvent : CoreEvent
{
    public string Id = "";
    public bool IsReplay;
}
