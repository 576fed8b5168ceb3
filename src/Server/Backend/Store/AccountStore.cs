using System.Collections.Concurrent;
using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>All accounts in one file. Every change is one transaction: it happens whole or not at all, whatever ends the process.</summary>
public sealed class AccountStore : IDisposable
{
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
        // Opening takes room too, and a full disk has no other.
        _reserve = new DiskReserve(dataFolder);
        _reserve.Release();
        _connection = StoreFile.Open(path, mustHoldAccounts: File.Exists(path) && ServerCertificate.IsIn(dataFolder));
        _reserve.Hold();
        _thread = new Thread(Work) { IsBackground = true, Name = "Accounts" };
        _thread.Start();
    }

    /// <inheritdoc cref="IChatBook.TiesChanged"/>
    public event Action<string, bool>? TiesChanged;

    public event Action<string>? Poked;

    /// <summary>Something is sent to a player. Raised on any thread.</summary>
    public event Action<string, Api.Push>? Pushed;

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
        T result;
        StoreTransaction open;
        lock (_gate)
        {
            using var transaction = _connection.BeginTransaction();
            open = new StoreTransaction(_connection, transaction);
            result = work(open);
            if (keep is not null && !keep(result))
                return result;
            open.SaveChanges();
            transaction.Commit();
        }
        foreach (var id in open.WithNewTies.Union(open.WithNewBlocks))
            TiesChanged?.Invoke(id, open.WithNewTies.Contains(id));
        foreach (var id in open.Poked)
            Poked?.Invoke(id);
        foreach (var (receiver, push) in open.Pushes)
            Pushed?.Invoke(receiver, push);
        return result;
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
