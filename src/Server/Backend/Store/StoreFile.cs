/*
 * Opens the connection that AccountStore keeps, and hands it over only once the file has passed
 * the checks. Open refuses an empty file that should hold accounts, sets the journal mode, looks
 * for damage and then lets StoreSteps add what is missing. If a step fails, it disposes the
 * connection and throws, turning SQLite's errors into InvalidDataException with advice.
 */
using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>Opens the file of the store, checks it and updates it to this version of the game. Errors explain to the operator what to do.</summary>
static class StoreFile
{
    const int kSqliteDamaged = 11, kSqliteNotADatabase = 26;

    const string kRestore = "Put a backup in its place, without the files accounts.db-wal and accounts.db-shm";

    public static SqliteConnection Open(string path, bool mustHoldAccounts)
    {
        // Without pooling, Dispose really closes the file, so it can be replaced after an error.
        var store = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        try
        {
            store.Open();
            if (!OperatingSystem.IsWindows())
                File.SetUnixFileMode(path, UnixFileMode.UserRead | UnixFileMode.UserWrite);
            // This must come before StoreSteps.ApplyMissing, which creates tables, so that the
            // count would no longer be 0. SQLite returns the count as a long, hence 0L.
            if (mustHoldAccounts && Ask(store, "SELECT count(*) FROM sqlite_master") is 0L)
                throw new InvalidDataException($"{path} is empty, but had accounts. {kRestore}; or delete it, if this server shall begin without players.");
            Ask(store, "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;");
            // The first line of a report may only name the database.
            if (Ask(store, "PRAGMA quick_check(1)") is string report and not "ok")
                throw new InvalidDataException(Damaged(path, fault: report.Split('\n')[^1]));
            // Runs after the check, so that no update is written into a file found damaged.
            StoreSteps.ApplyMissing(store);
            return store;
        }
        catch (SqliteException error)
        {
            store.Dispose();
            // SqliteErrorCode is the primary code, so the extended variants of 11 count as damage
            // too.
            var isDamaged = error.SqliteErrorCode is kSqliteDamaged or kSqliteNotADatabase;
            var message = isDamaged
                ? Damaged(path, error.Message)
                : $"{path} can't be used: {error.Message} The file and its folder must belong to whoever starts the server.";
            throw new InvalidDataException(message, error);
        }
        catch
        {
            store.Dispose();
            throw;
        }
    }

    static string Damaged(string path, string fault) => $"{path} is damaged ({fault}). {kRestore}; or move it away, to begin without players.";

    static object? Ask(SqliteConnection store, string question)
    {
        using var command = store.CreateCommand();
        command.CommandText = question;
        return command.ExecuteScalar();
    }
}
