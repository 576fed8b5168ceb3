namespace Server;

/// <summary>Who is friends with whom, how they met, and whom players have blocked.</summary>
public static class Friendships
{
    /// <summary>Greatest number of players whom one player can have blocked. A new one replaces the oldest.</summary>
    const int kMostBlocked = 200;

    public static List<(string Id, string Source)> Of(StoreTransaction store, string playerId) =>
        store.Query("SELECT friend, source FROM friends WHERE account = $1 ORDER BY since, friend", row => (row.GetString(0), row.GetString(1)), playerId);

    /// <summary>Ids of friends that two players share, at most 101. Clients only show the first few and the number of all, or "100+".</summary>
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

    /// <summary>Ends a friendship, and deletes the open requests between the two, such as to join a match.</summary>
    public static void End(StoreTransaction store, string one, string other)
    {
        if (store.Execute("DELETE FROM friends WHERE (account = $1 AND friend = $2) OR (account = $2 AND friend = $1)", one, other) == 0)
            return;
        store.WithNewTies.UnionWith([one, other]);
        DropRequests(store, one, other);
    }

    public static ChatTies TiesOf(StoreTransaction store, string playerId)
    {
        var friends = Of(store, playerId).Select(friend => friend.Id);
        var blocked = store.Query("SELECT blocked FROM blocks WHERE account = $1 UNION SELECT account FROM blocks WHERE blocked = $1",
            row => row.GetString(0), playerId);
        return new ChatTies(friends.ToHashSet(), blocked.ToHashSet());
    }

    public static bool Are(StoreTransaction store, string one, string other) =>
        store.Query("SELECT 1 FROM friends WHERE account = $1 AND friend = $2", _ => true, one, other).Count > 0;

    public static List<string> BlockedBy(StoreTransaction store, string playerId) =>
        store.Query("SELECT blocked FROM blocks WHERE account = $1 ORDER BY blocked", row => row.GetString(0), playerId);

    /// <summary>Blocks a player. This also ends the friendship and deletes the open requests between the two.</summary>
    public static void Block(StoreTransaction store, string by, string other, long now)
    {
        End(store, by, other);
        // Players who weren't friends can have open requests, too.
        DropRequests(store, by, other);
        if (store.Execute("INSERT OR IGNORE INTO blocks (account, blocked, at) VALUES ($1, $2, $3)", by, other, now) > 0)
            NoteChangedBlock(store, by, other);
        // Selects all blocks except for the newest ones. SQLite allows OFFSET only after LIMIT, and LIMIT -1 means that there is no limit.
        var oldest = store.Query("SELECT blocked FROM blocks WHERE account = $1 ORDER BY at DESC LIMIT -1 OFFSET $2",
            row => row.GetString(0), by, kMostBlocked);
        foreach (var id in oldest)
            Unblock(store, by, id);
    }

    public static void Unblock(StoreTransaction store, string by, string other)
    {
        if (store.Execute("DELETE FROM blocks WHERE account = $1 AND blocked = $2", by, other) > 0)
            NoteChangedBlock(store, by, other);
    }

    static void DropRequests(StoreTransaction store, string one, string other) =>
        store.Execute("DELETE FROM requests WHERE (sender = $1 AND receiver = $2) OR (sender = $2 AND receiver = $1)", one, other);

    /// <summary>
    /// Notes that the chat must read the blocks of both players again. Only the client of the player who has changed the block is informed.
    /// </summary>
    static void NoteChangedBlock(StoreTransaction store, string by, string other)
    {
        store.WithNewTies.Add(by);
        store.WithNewBlocks.Add(other);
    }

    public static bool IsBlocked(StoreTransaction store, string by, string other) =>
        store.Query("SELECT 1 FROM blocks WHERE account = $1 AND blocked = $2", _ => true, by, other).Count > 0;
}
