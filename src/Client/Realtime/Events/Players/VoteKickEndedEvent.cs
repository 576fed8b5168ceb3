namespace Client;

/// <summary>The vote on removing a player is over.</summary>
public sealed class VoteKickEndedEvent : CoreEvent
{
    public string KickedPlayerId = "";
}
