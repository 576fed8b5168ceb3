namespace Server;

/// <summary>When bots send friend requests to players: after how many matches, how many seconds apart, and how many in total.</summary>
public sealed record RequestRules(int AfterMatches, int Every, int Most);
