using Microsoft.Data.Sqlite;
using Protocol;

namespace Server;

/// <summary>The store as one transaction sees it. Accounts found here are written back at its end if they changed.</summary>
public sealed class StoreTransaction(SqliteConnection connection, SqliteTransaction transaction)
{
    /// <summary>What a question that goes through all accounts reads: one damaged record would end it, and with it the server's start.</summary>
    public const string kData = "iif(json_valid(data), data, '{}')";

    /// <summary>Letters: several times what years of play leave behind.</summary>
    const int kLargestAccount = 200_000;

    /// <summary>Bytes that a player's own words may take besides his account, and those of one who has never finished a match.</summary>
    const int kMostWritten = 500_000, kMostOfNewcomer = 20_000;

    /// <summary>Bytes that each of them takes besides its letters.</summary>
    public const int kRow = 200;

    readonly Dictionary<string, (Account Account, string Stored)> _found = [];

    /// <summary>Letters that large accounts may have.</summary>
    readonly Dictionary<string, int> _allowed = [];

    /// <summary>Where players' own words are kept, with the columns of the words and of who wrote them.</summary>
    static readonly Dictionary<string, (string Words, string Writer)> sWords = new()
    {
        ["documents"] = ("document", "account"),
        ["links"] = ("address", "owner"),
        ["reports"] = ("message", "account"),
        ["requests"] = ("data", "sender"),
        ["chat_lines"] = ("message", "sender"),
    };

    static readonly string sWrittenBy = $"""
        WITH written (text) AS ({string.Join(" UNION ALL ", sWords.Select(of => $"SELECT {of.Value.Words} FROM {of.Key} WHERE {of.Value.Writer} = $1"))})
        SELECT coalesce(sum(length(CAST(text AS BLOB)) + $2), 0) FROM written
        """;

    bool _hasWritten;

    readonly Dictionary<string, ISeenAccount?> _read = [];

    /// <summary>Players whose lists of friends and blocked players change here.</summary>
    public HashSet<string> WithNewTies { get; } = [];

    /// <summary>Players whom somebody blocks or blocks no longer.</summary>
    public HashSet<string> WithNewBlocks { get; } = [];

    /// <summary>Ids of those whom a friend has poked.</summary>
    public HashSet<string> Poked { get; } = [];

    /// <summary>Lines that have made room, by their channels and numbers there.</summary>
    public List<(string Channel, long Number)> Forgotten { get; } = [];

    /// <summary>Players with the one computer on which they are still signed in; an empty one for those who have left for good.</summary>
    public Dictionary<string, string> SignedInOnlyOn { get; } = [];

    /// <summary>What goes to players' desktops when this is kept.</summary>
    public List<(string Receiver, Api.Push Push)> Pushes { get; } = [];

    /// <summary>Null also for an account that is damaged: only its player is to notice that.</summary>
    public Account? Find(string id)
    {
        if (_found.TryGetValue(id, out var known))
            return known.Account;
        var stored = Query("SELECT data FROM accounts WHERE id = $1", row => row.GetString(0), id).FirstOrDefault();
        // another player's copy would be saved as his
        if (stored is null || AccountText.Read(stored) is not { } account || account.Id != id)
            return null;
        _found[id] = (account, stored);
        return account;
    }

    /// <summary>The account is there, but can't be read.</summary>
    public bool IsDamaged(string id) => Find(id) is null && Query("SELECT 1 FROM accounts WHERE id = $1", _ => true, id).Count > 0;

    /// <summary>An account that is only looked at.</summary>
    public ISeenAccount? Read(string id)
    {
        if (_found.TryGetValue(id, out var known))
            return known.Account;
        if (_read.TryGetValue(id, out var seen))
            return seen;
        return _read[id] = Query("SELECT data FROM accounts WHERE id = $1", row => AccountText.ReadAsSeen(row.GetFieldValue<byte[]>(0)), id).FirstOrDefault();
    }

    /// <summary>What time has added to an account is not held against its player.</summary>
    public void Allow(Account account)
    {
        if (IsLarge(_found[account.Id].Stored))
            _allowed[account.Id] = AccountText.Write(account).Length;
    }

    /// <summary>An account is full, and larger than before: its player could fill the disk, and keep everybody waiting who looks at him.</summary>
    public bool Overfills => _found.Values.Any(found => IsLarge(found.Stored) && AccountText.Write(found.Account).Length is var size && size > kLargestAccount
        && size > _allowed.GetValueOrDefault(found.Account.Id, found.Stored.Length));

    /// <summary>Keeps a player's own words, in place of those that had the same key. Nothing else may: what is kept here is counted.</summary>
    public void Write(string table, params (string Column, object Value)[] row)
    {
        if (!sWords.ContainsKey(table))
            throw new ArgumentException($"Nobody counts what players write into {table}.", nameof(table));
        _hasWritten = true;
        Execute($"INSERT OR REPLACE INTO {table} ({string.Join(", ", row.Select(part => part.Column))}) "
            + $"VALUES ({string.Join(", ", row.Select((_, i) => $"${i + 1}"))})", [.. row.Select(part => part.Value)]);
    }

    /// <summary>Old lines of a player's chats make room for what he has written here.</summary>
    public void MakeRoomFor(ISeenAccount account)
    {
        if (_hasWritten && TooMuchOf(account) is var bytes and > 0)
            ChatLines.Shorten(this, account.Id, bytes);
    }

    /// <summary>He has written here, and all of his is more than he may keep: accounts are free, the disk is not.</summary>
    public bool IsTooMuchOf(ISeenAccount account) => _hasWritten && TooMuchOf(account) > 0;

    long TooMuchOf(ISeenAccount account) => Query(sWrittenBy, row => row.GetInt64(0), account.Id, kRow)[0]
        - (account.Game?.Statistic(PlayerStatistics.MATCHES) > 0 ? kMostWritten : kMostOfNewcomer);

    static bool IsLarge(string stored) => stored.Length > kLargestAccount / 2;

    public void Add(Account account) => _found.Add(account.Id, (account, ""));

    /// <summary>Removes an account and every trace that leads to it.</summary>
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
            DELETE FROM chat_lines WHERE instr(channel, $1) AND channel IN (SELECT channel FROM chat_lines WHERE sender = $1);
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
