namespace Client;

/// <summary>A player has voted.</summary>
public sealed class PlayerVotedEvent : CoreEvent
{
    public string Id = "";
}
