namespace Client;

/// <summary>The automatic completion of the player's tasks has been switched on or off, or has begun the next task.</summary>
public sealed class MyPlayerAutoCompleteStatusUpdatedEvent : CoreEvent;
