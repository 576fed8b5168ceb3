namespace Client;

/// <summary>The state of the maze has changed.</summary>
public sealed class MazeStateUpdatedEvent : CoreEvent;
