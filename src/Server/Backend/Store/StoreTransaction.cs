using Microsoft.Data.Sqlite;
using Protocol;

namespace Server;

/// <summary>Access to the store within one transaction. Accounts that were found here are saved at its end if they have changed.</summary>
public sealed class StoreTransaction(SqliteConnection connection, SqliteTransaction transaction)
{
    /// <summary>
    /// SQL for the data of an account in queries that read all accounts. Without it, one damaged record would end the query and stop the server's start.
    /// </summary>
    public const string kData = "iif(json_valid(data), data, '{}')";

    /// <summary>Greatest length of a stored account, in characters. It is several times what years of play produce.</summary>
    const int kLargestAccount = 200_000;

    /// <summary>Bytes that a player's texts, such as chat messages, may take. The account itself isn't counted.</summary>
    const int kMaxBytesWritten = 500_000;

    /// <summary>Bytes that a player's texts may take until the player has finished a match.</summary>
    const int kMaxBytesOfNewcomer = 20_000;

    /// <summary>About how many bytes the row of a stored text takes besides the text.</summary>
    public const int kBytesPerRow = 200;

    /// <summary>Accounts that may be changed, each with its data as it is stored; empty if the account is new.</summary>
    readonly Dictionary<string, (Account Account, string Stored)> _found = [];

    /// <summary>The size in characters that large accounts had before the player's call, by id. An account above the limit must not grow any further.</summary>
    readonly Dictionary<string, int> _sizeBeforeCall = [];

    /// <summary>Tables with texts by players, and their columns for the text and its author.</summary>
    static readonly Dictionary<string, (string Text, string Author)> sTextTables = new()
    {
        ["documents"] = ("document", "account"),
        ["links"] = ("address", "owner"),
        ["reports"] = ("message", "account"),
        ["requests"] = ("data", "sender"),
        ["chat_lines"] = ("message", "sender"),
    };

    static readonly IEnumerable<string> sTextQueries =
        sTextTables.Select(table => $"SELECT {table.Value.Text} FROM {table.Key} WHERE {table.Value.Author} = $1");

    static readonly string sBytesWrittenBy = $"""
        WITH written (text) AS ({string.Join(" UNION ALL ", sTextQueries)})
        SELECT coalesce(sum(length(CAST(text AS BLOB)) + $2), 0) FROM written
        """;

    bool _hasWritten;

    /// <summary>Accounts that were only looked at; null for those that are missing or damaged.</summary>
    readonly Dictionary<string, ISeenAccount?> _read = [];

    /// <summary>Players whose own lists of friends or blocked players have changed.</summary>
    public HashSet<string> WithNewTies { get; } = [];

    /// <summary>Players whom another player has blocked or unblocked.</summary>
    public HashSet<string> WithNewBlocks { get; } = [];

    /// <summary>Ids of players and bots whom a friend has poked.</summary>
    public HashSet<string> Poked { get; } = [];

    /// <summary>Chat messages that were deleted to free space, by channel and number.</summary>
    public List<(string Channel, long Number)> Forgotten { get; } = [];

    /// <summary>
    /// Players whose sessions on other devices have ended, by id, with the only device on which they are still signed in. The device is empty if the account
    /// was erased.
    /// </summary>
    public Dictionary<string, string> SignedInOnlyOn { get; } = [];

    /// <summary>Pushes that are sent once the transaction is saved.</summary>
    public List<(string Receiver, Api.Push Push)> Pushes { get; } = [];

    /// <summary>
    /// Finds an account that may be changed. Returns null if there is none or if it is damaged. So a damaged account troubles nobody but its own player.
    /// </summary>
    public Account? Find(string id)
    {
        if (_found.TryGetValue(id, out var known))
            return known.Account;
        var stored = Query("SELECT data FROM accounts WHERE id = $1", row => row.GetString(0), id).FirstOrDefault();
        // Data that contains another account's id would overwrite that account.
        if (stored is null || AccountText.Read(stored) is not { } account || account.Id != id)
            return null;
        _found[id] = (account, stored);
        return account;
    }

    /// <summary>Whether the account exists but can't be read.</summary>
    public bool IsDamaged(string id) => Find(id) is null && Query("SELECT 1 FROM accounts WHERE id = $1", _ => true, id).Count > 0;

    /// <summary>Finds an account only to look at it; null if there is none or if it is damaged.</summary>
    public ISeenAccount? Read(string id)
    {
        if (_found.TryGetValue(id, out var known))
            return known.Account;
        if (_read.TryGetValue(id, out var seen))
            return seen;
        seen = Query("SELECT data FROM accounts WHERE id = $1", row => AccountText.ReadAsSeen(row.GetFieldValue<byte[]>(0)), id).FirstOrDefault();
        _read[id] = seen;
        return seen;
    }

    /// <summary>Notes the size of a large account before its player's call, so that only what the call itself adds can be refused.</summary>
    public void NoteSizeBeforeCall(Account account)
    {
        if (IsLarge(_found[account.Id].Stored))
            _sizeBeforeCall[account.Id] = AccountText.Write(account).Length;
    }

    /// <summary>
    /// Whether an account has become too large in this transaction. Its player could fill the disk, and slow down others who look at it.
    /// </summary>
    public bool HasTooLargeAccount => _found.Values.Any(found => IsLarge(found.Stored) && HasBecomeTooLarge(found.Account, found.Stored));

    bool HasBecomeTooLarge(Account account, string stored)
    {
        var size = AccountText.Write(account).Length;
        // Only the caller's account was measured before the call. All others were then still as they are stored.
        var sizeBefore = _sizeBeforeCall.GetValueOrDefault(account.Id, stored.Length);
        return size > kLargestAccount && size > sizeBefore;
    }

    /// <summary>
    /// Stores a text by a player, in place of any with the same key. All such texts must be stored with this method, which makes sure that they are counted.
    /// </summary>
    public void Write(string table, params (string Column, object Value)[] row)
    {
        if (!sTextTables.ContainsKey(table))
            throw new ArgumentException($"Nobody counts what players write into {table}.", nameof(table));
        _hasWritten = true;
        var columns = string.Join(", ", row.Select(part => part.Column));
        var parameters = string.Join(", ", row.Select((_, i) => $"${i + 1}"));
        Execute($"INSERT OR REPLACE INTO {table} ({columns}) VALUES ({parameters})", [.. row.Select(part => part.Value)]);
    }

    /// <summary>Deletes old chat messages of a player who has written something in this transaction and has too much stored.</summary>
    public void MakeRoomFor(ISeenAccount account)
    {
        if (!_hasWritten)
            return;
        var excessBytes = ExcessBytesOf(account);
        if (excessBytes > 0)
            ChatLines.Shorten(this, account.Id, excessBytes);
    }

    /// <summary>Whether the player has written something in this transaction and has too much stored. Such a player could fill the disk.</summary>
    public bool HasWrittenTooMuch(ISeenAccount account) => _hasWritten && ExcessBytesOf(account) > 0;

    long ExcessBytesOf(ISeenAccount account)
    {
        var written = Query(sBytesWrittenBy, row => row.GetInt64(0), account.Id, kBytesPerRow)[0];
        var hasPlayed = account.Game?.Statistic(PlayerStatistics.MATCHES) > 0;
        return written - (hasPlayed ? kMaxBytesWritten : kMaxBytesOfNewcomer);
    }

    /// <summary>Whether a stored account is near the limit. Only such accounts are measured.</summary>
    static bool IsLarge(string stored) => stored.Length > kLargestAccount / 2;

    public void Add(Account account) => _found.Add(account.Id, (account, Stored: ""));

    /// <summary>
    /// Erases an account and what belongs to it, including each channel of two friends in which the player has written. The player's messages in other
    /// channels are only emptied.
    /// </summary>
    public void Erase(Account account)
    {
        _found.Remove(account.Id);
        _read.Remove(account.Id);
        SignedInOnlyOn[account.Id] = "";
        WithNewTies.UnionWith(Query("SELECT friend FROM friends WHERE account = $1", row => row.GetString(0), account.Id));
        Execute("""
            DELETE FROM accounts WHERE id = $1;
            DELETE FROM identities WHERE account = $1;
            DELETE FROM devices WHERE account = $1;
            DELETE FROM documents WHERE account = $1;
            DELETE FROM sessions WHERE account = $1;
            DELETE FROM friends WHERE account = $1 OR friend = $1;
            DELETE FROM blocks WHERE account = $1 OR blocked = $1;
            DELETE FROM requests WHERE sender = $1 OR receiver = $1;
            DELETE FROM links WHERE owner = $1;
            DELETE FROM reports WHERE account = $1 OR reported = $1;
            -- The name of a channel of two friends contains both ids. Only channels in which the player has written are found.
            DELETE FROM chat_lines WHERE instr(channel, $1) AND channel IN (SELECT channel FROM chat_lines WHERE sender = $1);
            -- Other messages become empty objects. They aren't deleted, since a channel's next message is numbered after its last one.
            UPDATE chat_lines SET sender = '', message = x'00' WHERE sender = $1;
            """, account.Id);
    }

    public int Execute(string sql, params object[] values)
    {
        using var command = Prepare(sql, values);
        return command.ExecuteNonQuery();
    }

    public List<T> Query<T>(string sql, Func<SqliteDataReader, T> read, params object[] values)
    {
        using var command = Prepare(sql, values);
        using var reader = command.ExecuteReader();
        var rows = new List<T>();
        while (reader.Read())
            rows.Add(read(reader));
        return rows;
    }

    internal void SaveChanges()
    {
        foreach (var (account, stored) in _found.Values)
        {
            var data = AccountText.Write(account);
            if (data == stored)
                continue;
            Execute("""
                INSERT INTO accounts (id, short_id, username, name, trophies, data) VALUES ($1, $2, $3, $4, $5, $6)
                ON CONFLICT (id) DO UPDATE SET username = excluded.username, name = excluded.name, trophies = excluded.trophies, data = excluded.data
                """, account.Id, account.ShortId, account.Username, account.DisplayName, account.Game?.Statistic(PlayerStatistics.TROPHIES) ?? 0, data);
            Standings.Keep(this, account);
        }
    }

    SqliteCommand Prepare(string sql, object[] values)
    {
        var command = connection.CreateCommand();
        command.Transaction = transaction;
        command.CommandText = sql;
        for (var i = 0; i < values.Length; i++)
            command.Parameters.AddWithValue("$" + (i + 1), values[i]);
        return command;
    }
}
