namespace Arena;

/// <summary>Result of a task after a tick.</summary>
public enum TreeStatus { Success, Failure, Running }
