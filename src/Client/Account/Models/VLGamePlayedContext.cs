namespace Client;

/// <summary>A game that two players played together, and when.</summary>
public readonly record struct VLGamePlayedContext(int Type, string GameId, long PlayedAt);
