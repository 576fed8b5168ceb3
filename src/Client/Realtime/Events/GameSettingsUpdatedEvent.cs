namespace Client;

/// <summary>The settings or the host of the classic room have changed.</summary>
public sealed class GameSettingsUpdatedEvent : CoreEvent;
