namespace Client;

/// <summary>A player has left the classic room.</summary>
public sealed class PlayerLeftEvent : CoreEvent
{
    public string Id = "";
}
