namespace Server;

/// <summary>A player's score on a leaderboard, in the present round and the one before.</summary>
public sealed class TrophiesWon
{
    public int Season { get; init; }
    public int Now { get; set; }
    public int Before { get; set; }

    /// <summary>The last earlier round in which the player scored. It continues if the present round came from a wrong date.</summary>
    public TrophiesWon? Earlier { get; set; }
}
