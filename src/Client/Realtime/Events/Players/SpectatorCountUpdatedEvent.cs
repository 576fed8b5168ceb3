namespace Client;

/// <summary>The number of spectators has changed, or the list of friends who are still at the results of the last match.</summary>
public sealed class SpectatorCountUpdatedEvent : CoreEvent;
