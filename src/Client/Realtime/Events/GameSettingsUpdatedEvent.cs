namespace Client;

/// <summary>The host changed the rules of a classic room.</summary>
public sealed class GameSettingsUpdatedEvent : CoreEvent;
