namespace Server;

/// <summary>
/// A leaderboard by trophies. If it resets, it only counts the trophies won since then. With `PreviousOf`, it shows the last round of another leaderboard.
/// </summary>
/// <param name="Resets">Seconds after which it starts anew; 0 if it never does.</param>
public sealed record BoardRules(string Id, int Resets, string? PreviousOf);
