namespace Server;

/// <summary>Who is a player's friend, and who has blocked him or was blocked by him.</summary>
public sealed record ChatTies(IReadOnlySet<string> Friends, IReadOnlySet<string> Blocked);
