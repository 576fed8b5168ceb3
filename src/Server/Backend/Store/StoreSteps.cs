using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>Creates the tables of a new store, and updates a store that an older version of the game has saved.</summary>
static class StoreSteps
{
    /// <summary>
    /// The SQL of each update. A store's version is the number of updates that it has had. Never change one that was released: add another at the end.
    /// </summary>
    static readonly string[] sSteps =
    [
        // The first versions didn't count updates, so their stores have these tables already.
        """
        CREATE TABLE IF NOT EXISTS accounts (
            id TEXT PRIMARY KEY, short_id TEXT NOT NULL UNIQUE, username TEXT NOT NULL UNIQUE COLLATE NOCASE,
            name TEXT NOT NULL COLLATE NOCASE, trophies INTEGER NOT NULL, data TEXT NOT NULL) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS identities (
            type INTEGER NOT NULL, profile_id TEXT NOT NULL, account TEXT NOT NULL, proof TEXT NOT NULL, push_id TEXT NOT NULL,
            PRIMARY KEY (type, profile_id)) WITHOUT ROWID;
        CREATE INDEX IF NOT EXISTS identities_of_account ON identities (account);
        CREATE TABLE IF NOT EXISTS devices (account TEXT NOT NULL, device TEXT NOT NULL, PRIMARY KEY (account, device)) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS sessions (
            token TEXT PRIMARY KEY, account TEXT NOT NULL, device TEXT NOT NULL, replaced INTEGER NOT NULL, opened INTEGER NOT NULL) WITHOUT ROWID;
        CREATE INDEX IF NOT EXISTS sessions_of_account ON sessions (account);
        CREATE TABLE IF NOT EXISTS friends (
            account TEXT NOT NULL, friend TEXT NOT NULL, source TEXT NOT NULL, since INTEGER NOT NULL, PRIMARY KEY (account, friend)) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS blocks (account TEXT NOT NULL, blocked TEXT NOT NULL, PRIMARY KEY (account, blocked)) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS requests (
            type INTEGER NOT NULL, signature TEXT NOT NULL, sender TEXT NOT NULL, receiver TEXT NOT NULL, data TEXT NOT NULL,
            at INTEGER NOT NULL, expires INTEGER NOT NULL, accepted_at INTEGER NOT NULL, PRIMARY KEY (type, signature)) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS reports (at INTEGER NOT NULL, account TEXT NOT NULL, reported TEXT NOT NULL, reasons TEXT NOT NULL, message TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS facts (name TEXT PRIMARY KEY, value TEXT NOT NULL) WITHOUT ROWID;
        """,

        // Indexes for what players look up, and tables for ranks and for finding players by parts of their names.
        // The leaderboard of all trophies has an empty name and no seasons. The others also keep the scores of the season before.
        // The table name_parts is a search index, from which a name is removed by inserting a row with the word 'delete'.
        """
        CREATE INDEX accounts_by_name ON accounts (name, id);
        CREATE INDEX friends_of ON friends (friend);
        CREATE INDEX blocks_of ON blocks (blocked);
        CREATE INDEX devices_by_device ON devices (device);
        CREATE INDEX requests_sent ON requests (sender);
        CREATE INDEX requests_received ON requests (receiver);
        CREATE INDEX requests_expiring ON requests (expires) WHERE expires > 0;

        CREATE TABLE standings (board TEXT NOT NULL, season INTEGER NOT NULL, account TEXT NOT NULL, score INTEGER NOT NULL,
            PRIMARY KEY (account, board, season)) WITHOUT ROWID;
        CREATE INDEX standings_by_score ON standings (board, season, score DESC, account);

        CREATE TABLE names (number INTEGER PRIMARY KEY, account TEXT NOT NULL UNIQUE, name TEXT NOT NULL);
        CREATE VIRTUAL TABLE name_parts USING fts5 (name, content = 'names', content_rowid = 'number', tokenize = 'trigram');
        CREATE TRIGGER names_added AFTER INSERT ON names BEGIN
            INSERT INTO name_parts (rowid, name) VALUES (new.number, new.name);
        END;
        CREATE TRIGGER names_removed AFTER DELETE ON names BEGIN
            INSERT INTO name_parts (name_parts, rowid, name) VALUES ('delete', old.number, old.name);
        END;
        CREATE TRIGGER accounts_added AFTER INSERT ON accounts BEGIN
            INSERT INTO names (account, name) VALUES (new.id, new.name);
        END;
        CREATE TRIGGER accounts_renamed AFTER UPDATE OF name ON accounts WHEN old.name <> new.name BEGIN
            DELETE FROM names WHERE account = new.id;
            INSERT INTO names (account, name) VALUES (new.id, new.name);
        END;
        CREATE TRIGGER accounts_erased AFTER DELETE ON accounts BEGIN
            DELETE FROM names WHERE account = old.id;
            DELETE FROM standings WHERE account = old.id;
        END;
        INSERT INTO names (account, name) SELECT id, name FROM accounts;

        INSERT INTO standings SELECT '', 0, id, trophies FROM accounts WHERE json_extract(data, '$.Game') IS NOT NULL;
        INSERT INTO standings SELECT key, json_extract(value, '$.Season'), accounts.id, json_extract(value, '$.Now') FROM accounts,
            json_each(data, '$.Game.TrophiesWon');
        INSERT INTO standings SELECT key, json_extract(value, '$.Season') - 1, accounts.id, json_extract(value, '$.Before') FROM accounts,
            json_each(data, '$.Game.TrophiesWon');
        """,

        """
        CREATE TABLE chat_lines (channel TEXT NOT NULL, number INTEGER NOT NULL, sender TEXT NOT NULL, message BLOB NOT NULL,
            PRIMARY KEY (channel, number)) WITHOUT ROWID;
        CREATE INDEX chat_lines_sent ON chat_lines (sender);
        """,

        """
        CREATE TABLE links (id TEXT NOT NULL UNIQUE, owner TEXT NOT NULL, made INTEGER NOT NULL, address TEXT NOT NULL);
        CREATE INDEX links_of ON links (owner, made);
        """,

        "ALTER TABLE devices ADD COLUMN used INTEGER NOT NULL DEFAULT 0;",

        // Documents that only the player's own client reads get a table, so that they aren't read with each account.
        """
        CREATE TABLE documents (account TEXT PRIMARY KEY, document TEXT NOT NULL);
        INSERT INTO documents SELECT id, json_extract(data, '$.ClientDocument') FROM accounts
            WHERE json_valid(data) AND json_type(data, '$.ClientDocument') = 'text' AND json_extract(data, '$.ClientDocument') <> '';
        UPDATE accounts SET data = json_remove(data, '$.ClientDocument') WHERE json_valid(data);
        """,

        "ALTER TABLE blocks ADD COLUMN at INTEGER NOT NULL DEFAULT 0;",

        "CREATE TABLE parties (code TEXT PRIMARY KEY, party TEXT NOT NULL) WITHOUT ROWID;",

        "CREATE INDEX reports_sent ON reports (account); CREATE INDEX reports_received ON reports (reported);",

        // An empty value means that the host hasn't played yet. In an older store with players, the host still has to be found.
        "INSERT OR IGNORE INTO facts SELECT 'host', '' WHERE NOT EXISTS (SELECT 1 FROM accounts);",
    ];

    /// <summary>Applies all missing updates, or none if one fails.</summary>
    public static void ApplyMissing(SqliteConnection store)
    {
        using var transaction = store.BeginTransaction();
        using var command = store.CreateCommand();
        command.Transaction = transaction;
        command.CommandText = "PRAGMA user_version";
        var version = (int)(long)command.ExecuteScalar()!;
        if (version > sSteps.Length)
            throw new InvalidDataException("a newer version of the game has saved these accounts; play with that one.");
        command.CommandText = string.Concat(sSteps.Skip(version)) + $"PRAGMA user_version = {sSteps.Length};";
        command.ExecuteNonQuery();
        transaction.Commit();
    }
}
