using Microsoft.Data.Sqlite;
using Protocol;

namespace Server;

/// <summary>
/// Stores all accounts in one file. Each change is a transaction, which is saved as a whole or not at all, whatever ends the process.
/// </summary>
public sealed class AccountStore : IDisposable
{
    static readonly TimeSpan sRetryDelay = TimeSpan.FromSeconds(1);

    readonly Lock _gate = new();
    readonly FairQueue _queue = new();
    readonly Thread _thread;
    readonly SqliteConnection _connection;
    readonly DiskReserve _reserve;

    public AccountStore(string dataFolder)
    {
        var path = Path.Combine(dataFolder, "accounts.db");
        // Opening the file also needs space, and on a full disk only the reserve has any.
        _reserve = new DiskReserve(dataFolder);
        _reserve.Release();
        // The certificate is created after this file. So if there is one, an empty file has lost its accounts.
        _connection = StoreFile.Open(path, mustHoldAccounts: File.Exists(path) && ServerCertificate.IsIn(dataFolder));
        _reserve.Hold();
        _thread = _queue.Serve("Accounts");
    }

    /// <summary>Creates the file of the accounts, unless it exists.</summary>
    public static void CreateFile(string dataFolder) => new AccountStore(dataFolder).Dispose();

    /// <inheritdoc cref="IChatBook.TiesChanged"/>
    public event TiesChangedHandler? TiesChanged;

    /// <inheritdoc cref="IChatBook.Poked"/>
    public event Action<string>? Poked;

    /// <inheritdoc cref="IChatBook.LineForgotten"/>
    public event Action<string, long>? LineForgotten;

    /// <inheritdoc cref="IAccounts.SignedInOnlyOn"/>
    public event Action<string, string>? SignedInOnlyOn;

    /// <summary>Raised on any thread when a push is sent to a player.</summary>
    public event Action<string, Api.Push>? Pushed;

    /// <summary>
    /// Like <see cref="Run{T}"/>, but queued for the store's own thread, which serves players in turn. The work is charged to the player whose request is
    /// being handled.
    /// </summary>
    /// <param name="kind"><inheritdoc cref="FairQueue.Add" path="/param[@name='kind']"/></param>
    public Task<T> RunAsync<T>(Func<StoreTransaction, T> work, Func<T, bool>? keep = null, string kind = "") =>
        _queue.AskAsync(Bill.Current, () => Run(work, keep), kind);

    /// <summary>Runs `work` as one transaction. It is rolled back if `work` throws.</summary>
    public void Run(Action<StoreTransaction> work) => Run(transaction =>
    {
        work(transaction);
        return true;
    });

    /// <summary>Runs `work` as one transaction. It is rolled back if `keep` returns false for the result, or if `work` throws.</summary>
    public T Run<T>(Func<StoreTransaction, T> work, Func<T, bool>? keep = null)
    {
        try
        {
            return Transact(work, keep);
        }
        catch (SqliteException error) when (DiskFullException.IsBehind(error))
        {
            var full = new DiskFullException(error);
            ErrorOutput.WriteLine("Accounts: " + full.Message);
            throw full;
        }
    }

    T Transact<T>(Func<StoreTransaction, T> work, Func<T, bool>? keep)
    {
        T result;
        StoreTransaction transaction;
        lock (_gate)
        {
            using var sqlTransaction = _connection.BeginTransaction();
            transaction = new StoreTransaction(_connection, sqlTransaction);
            result = work(transaction);
            if (keep is not null && !keep(result))
                return result;
            transaction.SaveChanges();
            sqlTransaction.Commit();
        }
        RaiseEvents(transaction);
        return result;
    }

    /// <summary>Raises the events for what a transaction has changed. Called once it is saved.</summary>
    void RaiseEvents(StoreTransaction saved)
    {
        foreach (var id in saved.WithNewTies.Union(saved.WithNewBlocks))
        {
            var hasNewOwnLists = saved.WithNewTies.Contains(id);
            TiesChanged?.Invoke(id, hasNewOwnLists);
        }
        foreach (var id in saved.Poked)
            Poked?.Invoke(id);
        foreach (var (channel, number) in saved.Forgotten)
            LineForgotten?.Invoke(channel, number);
        foreach (var (id, device) in saved.SignedInOnlyOn)
            SignedInOnlyOn?.Invoke(id, device);
        foreach (var (receiver, push) in saved.Pushes)
            Pushed?.Invoke(receiver, push);
    }

    /// <summary>
    /// Runs work that must not be lost, since nobody will ask for it again. On a full disk it uses the reserve, and after that it waits until there is space.
    /// </summary>
    public async Task RunWhenThereIsRoom<T>(Func<StoreTransaction, T> work)
    {
        while (!await _queue.AskAsync(Bill.OfServer, () => RunIfThereIsRoom(work)).ConfigureAwait(false))
            await Task.Delay(sRetryDelay).ConfigureAwait(false);
    }

    /// <summary>Runs work that may use the reserve if the disk is full.</summary>
    /// <returns>False if the reserve isn't enough either. Then nothing has changed.</returns>
    public bool RunIfThereIsRoom<T>(Func<StoreTransaction, T> work) => TryRun(work) || TryRunOnReserve(work);

    bool TryRunOnReserve<T>(Func<StoreTransaction, T> work)
    {
        // Keeps other work from using up the reserve. The same thread can take the lock again in Transact.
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

    /// <summary>Finishes all work that was requested before, then closes the file.</summary>
    public void Dispose()
    {
        _queue.Close();
        _thread.Join();
        lock (_gate)
            _connection.Dispose();
    }
}
