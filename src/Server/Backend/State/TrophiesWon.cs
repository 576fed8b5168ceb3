namespace Server;

/// <summary>A player's score on a leaderboard, in one round and the round before.</summary>
public sealed class TrophiesWon
{
    public int Season { get; init; }
    public int Now { get; set; }
    public int Before { get; set; }

    /// <summary>The last earlier round in which the player scored. It continues if this round came from a wrong date.</summary>
    public TrophiesWon? Earlier { get; set; }
}
