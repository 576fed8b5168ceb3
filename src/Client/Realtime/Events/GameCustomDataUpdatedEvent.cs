namespace Client;

/// <summary>Panels of the glass bridge have changed.</summary>
public sealed class GameCustomDataUpdatedEvent : CoreEvent;
