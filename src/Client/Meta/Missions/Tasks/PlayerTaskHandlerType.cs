namespace Client;

/// <summary>By what a task moves on.</summary>
public enum PlayerTaskHandlerType { AdCounter, GenericCounter, AdSpeedup }
