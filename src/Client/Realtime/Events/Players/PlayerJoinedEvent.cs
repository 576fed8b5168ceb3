namespace Client;

/// <summary>A player has joined the classic room, or has changed between playing and watching.</summary>
public sealed class PlayerJoinedEvent : CoreEvent
{
    public string Id = "";
    public bool IsReplay;
}
