namespace Client;

/// <summary>What a handler needs for one step of a task.</summary>
public abstract record PlayerTaskHandlerData;
