namespace Server;

/// <summary>A player's score on a leaderboard.</summary>
public readonly record struct Standing(string Player, int Score)
{
    /// <summary>Whether this entry ranks before another. Among equal scores, the id decides.</summary>
    public bool IsBefore(Standing other) => Score == other.Score ? string.CompareOrdinal(Player, other.Player) < 0 : Score > other.Score;
}
