namespace Client;

/// <summary>The vote on kicking a player has ended. <see cref="KickedPlayerId"/> is empty if the player stays.</summary>
public sealed class VoteKickEndedEvent : CoreEvent
{
    public string KickedPlayerId = "";
}
