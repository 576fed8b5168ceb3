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
            // Only these rounds can still be shown: the latest one, the one before, and the one that continues if the date was wrong.
            // If none continues, the latest is passed twice.
            if (hasNewScore)
                store.Execute("DELETE FROM standings WHERE account = $1 AND board = $2 AND season NOT IN ($3 - 1, $3, $4)",
                    account.Id, board, won.Season, won.Earlier?.Season ?? won.Season);
        }
    }

    /// <summary>Entries of the leaderboard, as if the player `leftOut` weren't on it.</summary>
    public static List<Standing> Range(StoreTransaction store, string board, int season, string leftOut, long skip, int count) => store.Query(
        "SELECT account, score FROM standings WHERE board = $1 AND season = $2 AND account <> $3 ORDER BY score DESC, account LIMIT $4 OFFSET $5",
        row => new Standing(row.GetString(0), row.GetInt32(1)), board, season, leftOut, count, skip);

    /// <summary>
    /// Number of players who rank before this one. The player's own stored entry isn't counted, since it may be outdated: the third count takes it out of the
    /// first one.
    /// </summary>
    public static int CountBefore(StoreTransaction store, string board, int season, Standing standing) => store.Query("""
        SELECT (SELECT COUNT(*) FROM standings WHERE board = $1 AND season = $2 AND score > $3)
             + (SELECT COUNT(*) FROM standings WHERE board = $1 AND season = $2 AND score = $3 AND account < $4)
             - (SELECT COUNT(*) FROM standings WHERE board = $1 AND season = $2 AND score > $3 AND account = $4)
        """, row => row.GetInt32(0), board, season, standing.Score, standing.Player)[0];

    /// <summary>Stores a score. Returns false if it is the same as before.</summary>
    static bool Keep(StoreTransaction store, string board, int season, string player, int score) => store.Execute("""
        INSERT INTO standings (board, season, account, score) VALUES ($1, $2, $3, $4)
        ON CONFLICT (account, board, season) DO UPDATE SET score = excluded.score WHERE score <> excluded.score
        """, board, season, player, score) > 0;
}
