namespace Server;

/// <summary>A leaderboard in one of its rounds. The leaderboard of all trophies has no rounds.</summary>
public readonly record struct Board(string Name, Season Season, bool IsOfEvent);
