namespace Server;

/// <summary>
/// A leaderboard by trophies. If it resets, it only counts trophies won since the last reset. With `PreviousOf`, it shows another leaderboard's last round.
/// </summary>
/// <param name="Resets">Seconds after which it starts anew; 0 if it never does.</param>
public sealed record BoardRules(string Id, int Resets, string? PreviousOf);
