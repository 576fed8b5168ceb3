namespace Client;

/// <summary>The number of spectators has changed.</summary>
public sealed class SpectatorCountUpdatedEvent : CoreEvent;
