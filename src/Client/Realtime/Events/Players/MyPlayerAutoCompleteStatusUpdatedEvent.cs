namespace Client;

/// <summary>The automatic completion of the player's tasks has been switched on or off.</summary>
public sealed class MyPlayerAutoCompleteStatusUpdatedEvent : CoreEvent;
