namespace Server;

/// <summary>When they ask players to be friends.</summary>
public sealed record RequestRules(int AfterMatches, int Every, int Most);
