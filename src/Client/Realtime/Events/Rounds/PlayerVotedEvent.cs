namespace Client;

/// <summary>A player has cast his vote.</summary>
public sealed class PlayerVotedEvent : CoreEvent
{
    public string Id = "";
}
