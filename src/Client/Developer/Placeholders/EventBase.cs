namespace Client;

/// <summary>Marks the root of an event. It does nothing by itself.</summary>
public sealed class EventBase : Component;
