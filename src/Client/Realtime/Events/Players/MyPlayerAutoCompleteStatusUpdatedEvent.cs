namespace Client;

/// <summary>My tasks are done for me now, or no longer.</summary>
public sealed class MyPlayerAutoCompleteStatusUpdatedEvent : CoreEvent;
