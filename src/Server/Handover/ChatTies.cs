namespace Server;

/// <summary>A player's friends, and the players whom they have blocked or who have blocked them.</summary>
public sealed record ChatTies(IReadOnlySet<string> Friends, IReadOnlySet<string> Blocked);
