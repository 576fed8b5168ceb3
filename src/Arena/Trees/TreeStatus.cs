namespace Arena;

/// <summary>How a task of a tree goes.</summary>
public enum TreeStatus { Success, Failure, Running }
