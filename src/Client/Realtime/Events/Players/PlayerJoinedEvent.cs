namespace Client;

/// <summary>A player came into a classic room.</summary>
public sealed class PlayerJoinedEvent : CoreEvent
{
    public string Id = "";
    public bool IsReplay;
}
