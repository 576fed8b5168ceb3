using Protocol;

namespace Server;

/// <summary>Stores the scores of all players by leaderboard and season, so that a rank can be looked up without reading whole accounts.</summary>
public static class Standings
{
    /// <summary>Name of the leaderboard of all trophies, which has no seasons.</summary>
    public const string kTrophies = "";

    public static void Keep(StoreTransaction store, Account account)
    {
        if (account.Game is not { } game)
            return;
        Keep(store, kTrophies, season: 0, account.Id, game.Statistic(PlayerStatistics.TROPHIES));
        foreach (var (board, won) in game.TrophiesWon)
        {
            if (won.Before > 0)
                Keep(store, board, won.Season - 1, account.Id, won.Before);
            var hasNewScore = Keep(store, board, won.Season, account.Id, won.Now);
            if (hasNewScore)
                DeleteOldRounds(store, board, won, account.Id);
        }
    }

    /// <summary>Deletes the player's scores of all rounds that can't be shown any more.</summary>
    static void DeleteOldRounds(StoreTransaction store, string board, TrophiesWon won, string player)
    {
        var latest = won.Season;
        var previous = latest - 1;
        // If the server's date was wrong and is corrected, the player goes on scoring in the earlier round, so its score is kept, too. If there is no earlier
        // round, the query contains the latest one twice, which does no harm.
        var mayContinue = won.Earlier?.Season ?? latest;
        store.Execute("DELETE FROM standings WHERE account = $1 AND board = $2 AND season NOT IN ($3, $4, $5)", player, board, latest, previous, mayContinue);
    }

    /// <summary>Entries of the leaderboard, as if the player `leftOut` weren't on it.</summary>
    public static List<Standing> Range(StoreTransaction store, string board, int season, string leftOut, long skip, int count) => store.Query(
        "SELECT account, score FROM standings WHERE board = $1 AND season = $2 AND account <> $3 ORDER BY score DESC, account LIMIT $4 OFFSET $5",
        row => new Standing(row.GetString(0), row.GetInt32(1)), board, season, leftOut, count, skip);

    /// <summary>
    /// Number of players who rank before this one: those with a higher score, and those with the same score whose id comes first. The player's own stored
    /// entry isn't counted, since it may be outdated.
    /// </summary>
    public static int CountBefore(StoreTransaction store, string board, int season, Standing standing) => store.Query("""
        SELECT (SELECT COUNT(*) FROM standings WHERE board = $1 AND season = $2 AND score > $3 AND account <> $4)
             + (SELECT COUNT(*) FROM standings WHERE board = $1 AND season = $2 AND score = $3 AND account < $4)
        """, row => row.GetInt32(0), board, season, standing.Score, standing.Player)[0];

    /// <summary>Stores a score. Returns false if it is the same as before.</summary>
    static bool Keep(StoreTransaction store, string board, int season, string player, int score) => store.Execute("""
        INSERT INTO standings (board, season, account, score) VALUES ($1, $2, $3, $4)
        ON CONFLICT (account, board, season) DO UPDATE SET score = excluded.score WHERE score <> excluded.score
        """, board, season, player, score) > 0;
}
