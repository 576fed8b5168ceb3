namespace Client;

/// <summary>The vote on kicking a player has ended.</summary>
public sealed class VoteKickEndedEvent : CoreEvent
{
    public string KickedPlayerId = "";
}
