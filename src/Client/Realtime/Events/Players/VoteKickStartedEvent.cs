namespace Client;

/// <summary>Somebody asks to remove a player from the room.</summary>
public sealed class VoteKickStartedEvent : CoreEvent
{
    public string StartedByPlayerId = "";
}
