namespace Server;

/// <summary>A player's score on a leaderboard, in one round and the round before.</summary>
public sealed class TrophiesWon
{
    /// <summary>Number of the latest round in which the player took part. A round is a week, a season or one run of an event.</summary>
    public int Season { get; init; }

    /// <summary>Score in that round.</summary>
    public int Now { get; set; }

    /// <summary>Score in the round before <see cref="Season"/>.</summary>
    public int Before { get; set; }

    /// <summary>
    /// The last earlier round in which the player took part. If the server's date was wrong and is corrected, the player goes on scoring in that round.
    /// </summary>
    public TrophiesWon? Earlier { get; set; }
}
