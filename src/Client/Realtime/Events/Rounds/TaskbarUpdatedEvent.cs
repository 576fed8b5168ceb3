namespace Client;

/// <summary>The progress of all players' tasks has changed.</summary>
public sealed class TaskbarUpdatedEvent : CoreEvent;
