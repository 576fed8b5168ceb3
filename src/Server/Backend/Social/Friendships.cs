namespace Server;

/// <summary>Who is whose friend, how they met, and who wants to hear nothing of whom.</summary>
public static class Friendships
{
    /// <summary>Whom one player has blocked: the list is told whole. The oldest makes room.</summary>
    const int kMostBlocked = 200;

    public static List<(string Id, string Source)> Of(StoreTransaction store, string playerId) =>
        store.Query("SELECT friend, source FROM friends WHERE account = $1 ORDER BY since, friend", row => (row.GetString(0), row.GetString(1)), playerId);

    /// <summary>Of more than 100 the lists only say so.</summary>
    public static List<string> Mutual(StoreTransaction store, string one, string other) =>
        store.Query("SELECT a.friend FROM friends a JOIN friends b ON a.friend = b.friend WHERE a.account = $1 AND b.account = $2 ORDER BY a.friend LIMIT 101",
            row => row.GetString(0), one, other);

    public static void Make(StoreTransaction store, string one, string other, long now, string sourceForOne = "", string sourceForOther = "")
    {
        const string sql = """
            INSERT INTO friends (account, friend, source, since) VALUES ($1, $2, $3, $4)
            ON CONFLICT (account, friend) DO UPDATE SET source = excluded.source WHERE excluded.source <> ''
            """;
        store.Execute(sql, one, other, sourceForOne, now);
        store.Execute(sql, other, one, sourceForOther, now);
        store.WithNewTies.UnionWith([one, other]);
    }

    /// <summary>Also ends what the friends still asked of each other, such as to join a match.</summary>
    public static void End(StoreTransaction store, string one, string other)
    {
        if (store.Execute("DELETE FROM friends WHERE (account = $1 AND friend = $2) OR (account = $2 AND friend = $1)", one, other) == 0)
            return;
        store.WithNewTies.UnionWith([one, other]);
        DropRequests(store, one, other);
    }

    public static ChatTies TiesOf(StoreTransaction store, string playerId) => new(Of(store, playerId).ConvertAll(friend => friend.Id).ToHashSet(),
        store.Query("SELECT blocked FROM blocks WHERE account = $1 UNION SELECT account FROM blocks WHERE blocked = $1", row => row.GetString(0), playerId)
            .ToHashSet());

    public static bool Are(StoreTransaction store, string one, string other) =>
        store.Query("SELECT 1 FROM friends WHERE account = $1 AND friend = $2", _ => true, one, other).Count > 0;

    public static List<string> BlockedBy(StoreTransaction store, string playerId) =>
        store.Query("SELECT blocked FROM blocks WHERE account = $1 ORDER BY blocked", row => row.GetString(0), playerId);

    /// <summary>Blocking somebody also ends the friendship and what a stranger has asked. No stranger's game hears of it.</summary>
    public static void Block(StoreTransaction store, string by, string other, long now)
    {
        End(store, by, other);
        DropRequests(store, by, other);
        if (store.Execute("INSERT OR IGNORE INTO blocks (account, blocked, at) VALUES ($1, $2, $3)", by, other, now) > 0)
            BlocksChanged(store, by, other);
        foreach (var oldest in store.Query("SELECT blocked FROM blocks WHERE account = $1 ORDER BY at DESC LIMIT -1 OFFSET $2", row => row.GetString(0),
            by, kMostBlocked))
            Unblock(store, by, oldest);
    }

    public static void Unblock(StoreTransaction store, string by, string other)
    {
        if (store.Execute("DELETE FROM blocks WHERE account = $1 AND blocked = $2", by, other) > 0)
            BlocksChanged(store, by, other);
    }

    static void DropRequests(StoreTransaction store, string one, string other) =>
        store.Execute("DELETE FROM requests WHERE (sender = $1 AND receiver = $2) OR (sender = $2 AND receiver = $1)", one, other);

    static void BlocksChanged(StoreTransaction store, string by, string other)
    {
        store.WithNewTies.Add(by);
        store.WithNewBlocks.Add(other);
    }

    public static bool IsBlocked(StoreTransaction store, string by, string other) =>
        store.Query("SELECT 1 FROM blocks WHERE account = $1 AND blocked = $2", _ => true, by, other).Count > 0;
}
