using System.Collections.Concurrent;
using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>All accounts in one file. Every change is one transaction: it happens whole or not at all, whatever ends the process.</summary>
public sealed class AccountStore : IDisposable
{
    const string kTables = """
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
        """;

    const int kSqliteFull = 13;
    static readonly TimeSpan sTryAgainAfter = TimeSpan.FromSeconds(1);

    readonly Lock _gate = new();
    readonly BlockingCollection<Action> _ofRooms = [], _ofPlayers = [];
    readonly Thread _thread;
    readonly SqliteConnection _connection;
    readonly DiskReserve _reserve;

    public AccountStore(string dataFolder)
    {
        var path = Path.Combine(dataFolder, "accounts.db");
        _connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        _connection.Open();
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(path, UnixFileMode.UserRead | UnixFileMode.UserWrite);
        using var command = _connection.CreateCommand();
        command.CommandText = "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;" + kTables;
        command.ExecuteNonQuery();
        _reserve = new DiskReserve(dataFolder);
        _reserve.Hold();
        _thread = new Thread(Work) { IsBackground = true, Name = "Accounts" };
        _thread.Start();
    }

    /// <summary>Does the same on the store's own thread, in the order of the calls; nobody's thread waits for it.</summary>
    public Task<T> RunAsync<T>(Func<StoreTransaction, T> work, Func<T, bool>? keep = null) => Enqueue(_ofPlayers, () => Run(work, keep));

    /// <summary>A match waits for this answer, so it comes before those that players wait for.</summary>
    public Task<T> AnswerRoomAsync<T>(Func<StoreTransaction, T> work) => Enqueue(_ofRooms, () => Run(work));

    /// <summary>Runs `work` as one transaction. It is taken back when `keep` says so of the result, or when `work` throws.</summary>
    public T Run<T>(Func<StoreTransaction, T> work, Func<T, bool>? keep = null)
    {
        try
        {
            return Transact(work, keep);
        }
        catch (SqliteException error) when (error.SqliteErrorCode == kSqliteFull)
        {
            throw new DiskFullException(error);
        }
    }

    T Transact<T>(Func<StoreTransaction, T> work, Func<T, bool>? keep)
    {
        lock (_gate)
        {
            using var transaction = _connection.BeginTransaction();
            var open = new StoreTransaction(_connection, transaction);
            var result = work(open);
            if (keep is not null && !keep(result))
                return result;
            open.SaveChanges();
            transaction.Commit();
            return result;
        }
    }

    /// <summary>For what nobody will ask for a second time: on a full disk it takes the reserve, and when that is used up it waits for room.</summary>
    public async Task RunWhenThereIsRoom<T>(Func<StoreTransaction, T> work)
    {
        while (!await Enqueue(_ofRooms, () => TryRun(work) || TryRunOnReserve(work)).ConfigureAwait(false))
            await Task.Delay(sTryAgainAfter).ConfigureAwait(false);
    }

    static Task<T> Enqueue<T>(BlockingCollection<Action> queue, Func<T> work)
    {
        var answer = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        queue.Add(() =>
        {
            try
            {
                answer.SetResult(work());
            }
            catch (Exception error)
            {
                answer.SetException(error);
            }
        });
        return answer.Task;
    }

    void Work()
    {
        BlockingCollection<Action>[] queues = [_ofRooms, _ofPlayers];
        while (!_ofRooms.IsCompleted || !_ofPlayers.IsCompleted)
            if (BlockingCollection<Action>.TryTakeFromAny(queues, out var work, Timeout.Infinite) >= 0)
                work!();
    }

    bool TryRunOnReserve<T>(Func<StoreTransaction, T> work)
    {
        lock (_gate)
        {
            _reserve.Release();
            var isDone = TryRun(work);
            _reserve.Hold();
            return isDone;
        }
    }

    bool TryRun<T>(Func<StoreTransaction, T> work)
    {
        try
        {
            Run(work);
            return true;
        }
        catch (DiskFullException)
        {
            return false;
        }
    }

    /// <summary>What was asked before is still done.</summary>
    public void Dispose()
    {
        _ofRooms.CompleteAdding();
        _ofPlayers.CompleteAdding();
        _thread.Join();
        lock (_gate)
            _connection.Dispose();
    }
}
