namespace Server;

/// <summary>A player's score on a leaderboard.</summary>
public readonly record struct Standing(string Player, int Score);
