namespace Client;

/// <summary>The maze opened or closed.</summary>
public sealed class MazeStateUpdatedEvent : CoreEvent;
