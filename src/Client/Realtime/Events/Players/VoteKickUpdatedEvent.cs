namespace Client;

/// <summary>The votes on kicking a player have changed.</summary>
public sealed class VoteKickUpdatedEvent : CoreEvent;
