namespace Client;

/// <summary>Base class for what a handler needs to process a step of a task.</summary>
public abstract record PlayerTaskHandlerData;
