namespace Server;

/// <summary>
/// A leaderboard by trophies. If it resets, it only counts those won since. With `PreviousOf`, it shows the last round of another leaderboard.
/// </summary>
public sealed record BoardRules(string Id, int Resets, string? PreviousOf);
