namespace Client;

/// <summary>A player left a classic room.</summary>
public sealed class PlayerLeftEvent : CoreEvent
{
    public string Id = "";
}
