namespace Client;

/// <summary>The progress of all players' tasks may have changed.</summary>
public sealed class TaskbarUpdatedEvent : CoreEvent;
