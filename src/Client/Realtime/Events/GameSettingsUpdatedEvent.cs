namespace Client;

/// <summary>The settings of the classic room have changed.</summary>
public sealed class GameSettingsUpdatedEvent : CoreEvent;
