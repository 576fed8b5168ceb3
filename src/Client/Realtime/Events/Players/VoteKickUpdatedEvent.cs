namespace Client;

/// <summary>A vote on removing a player came in.</summary>
public sealed class VoteKickUpdatedEvent : CoreEvent;
