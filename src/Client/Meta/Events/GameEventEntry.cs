namespace Client;

/// <summary>A game event as the backend lists it.</summary>
public sealed record GameEventEntry(string id);
