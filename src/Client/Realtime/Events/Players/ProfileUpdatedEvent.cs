namespace Client;

/// <summary>The player's own realtime profile has changed.</summary>
public sealed class ProfileUpdatedEvent : CoreEvent;
