namespace Client;

/// <summary>A vote on kicking a player has started.</summary>
public sealed class VoteKickStartedEvent : CoreEvent
{
    public string StartedByPlayerId = "";
}
