namespace Client;

/// <summary>A player has joined the classic room.</summary>
public sealed class PlayerJoinedEvent : CoreEvent
{
    public string Id = "";
    public bool IsReplay;
}
