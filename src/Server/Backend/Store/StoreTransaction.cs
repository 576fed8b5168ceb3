using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>The store as one transaction sees it. Accounts found here are written back at its end if they changed.</summary>
public sealed class StoreTransaction(SqliteConnection connection, SqliteTransaction transaction)
{
    /// <summary>What a question that goes through all accounts reads: one damaged record would end it, and with it the server's start.</summary>
    public const string kData = "iif(json_valid(data), data, '{}')";

    readonly Dictionary<string, (Account Account, string Stored)> _found = [];
    readonly Dictionary<string, Account?> _read = [];

    /// <summary>Players whose lists of friends and blocked players change here.</summary>
    public HashSet<string> WithNewTies { get; } = [];

    /// <summary>Players whom somebody blocks or blocks no longer.</summary>
    public HashSet<string> WithNewBlocks { get; } = [];

    /// <summary>Ids of those whom a friend has poked.</summary>
    public HashSet<string> Poked { get; } = [];

    /// <summary>What goes to players' desktops when this is kept.</summary>
    public List<(string Receiver, Api.Push Push)> Pushes { get; } = [];

    public Account? Find(string id)
    {
        if (_found.TryGetValue(id, out var known))
            return known.Account;
        var stored = Query("SELECT data FROM accounts WHERE id = $1", row => row.GetString(0), id).FirstOrDefault();
        if (stored is null)
            return null;
        var account = JsonSerializer.Deserialize<Account>(stored)!;
        _found[id] = (account, stored);
        return account;
    }

    /// <summary>An account that is only looked at: nothing of it is written back. One that is damaged is missing for others, too.</summary>
    public Account? Read(string id)
    {
        if (_found.TryGetValue(id, out var known))
            return known.Account;
        if (_read.TryGetValue(id, out var seen))
            return seen;
        return _read[id] = Query("SELECT data FROM accounts WHERE id = $1", row => Parse(row.GetString(0)), id).FirstOrDefault();
    }

    static Account? Parse(string stored)
    {
        try
        {
            return JsonSerializer.Deserialize<Account>(stored);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public void Add(Account account) => _found.Add(account.Id, (account, ""));

    /// <summary>Removes an account and every trace that leads to it.</summary>
    public void Erase(Account account)
    {
        _found.Remove(account.Id);
        _read.Remove(account.Id);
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
            var data = JsonSerializer.Serialize(account);
            if (data == stored)
                continue;
            Execute("""
                INSERT INTO accounts (id, short_id, username, name, trophies, data) VALUES ($1, $2, $3, $4, $5, $6)
                ON CONFLICT (id) DO UPDATE SET username = excluded.username, name = excluded.name, trophies = excluded.trophies, data = excluded.data
                """, account.Id, account.ShortId, account.Username, account.DisplayName, account.Game?.Statistic(League.kTrophies) ?? 0, data);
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
