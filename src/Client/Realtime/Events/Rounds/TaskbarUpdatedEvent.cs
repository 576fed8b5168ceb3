namespace Client;

/// <summary>The common progress of all tasks has changed.</summary>
public sealed class TaskbarUpdatedEvent : CoreEvent;
