namespace Server;

/// <summary>A ranking in one of its rounds; that of all trophies has none.</summary>
public readonly record struct Board(string Name, Season Season, bool IsOfEvent);
