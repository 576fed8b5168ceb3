namespace Client;

/// <summary>What advances a task.</summary>
public enum PlayerTaskHandlerType { AdCounter, GenericCounter, AdSpeedup }
