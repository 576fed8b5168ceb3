namespace Client;

/// <summary>The shared data of a classic round has changed.</summary>
public sealed class GameCustomDataUpdatedEvent : CoreEvent;
