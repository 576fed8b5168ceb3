using Protocol;

namespace Server;

/// <summary>
/// What one player's requests have lately cost the server in work and data, over all their connections and clients. The debt is paid off as time passes.
/// A player who owes more than any honest player ever does has to wait. Among players who ask at the same time, the one who owes least comes first.
/// </summary>
/// <param name="household">
/// For a caller who hasn't signed in: the common bill of all such callers from the same address. It only decides the order of their work. None of them has to
/// wait because another one owes too much.
/// </param>
public sealed class Bill(ServerClock? clock, Bill? household = null)
{
    /// <summary>Share of one thread's time that a player's requests can take all the time without running into debt.</summary>
    const double kThreadShare = 0.5;

    /// <summary>Bytes per second that a player can send, or cause the server to send, all the time without running into debt.</summary>
    const double kBytesPerSecond = 400_000;

    /// <summary>Bytes charged for each message in addition to its size.</summary>
    const int kBytesPerMessage = 500;

    /// <summary>
    /// Largest debt with which a player doesn't have to wait, measured in the time that it takes to pay it off. It allows for a bad connection, which
    /// delivers the messages of many seconds at once, and for a new client, which asks for everything.
    /// </summary>
    static readonly TimeSpan sMaxDebt = TimeSpan.FromSeconds(10);

    /// <summary>The bill of the player for whom this thread works; null if it works for nobody.</summary>
    [ThreadStatic]
    static Bill? tCurrent;

    /// <summary>All that <see cref="RunAndCharge"/> has charged on this thread, to any player, in seconds.</summary>
    [ThreadStatic]
    static double tChargedByThread;

    readonly Lock mGate = new();
    readonly TimeProvider mMachine = clock?.Machine ?? TimeProvider.System;
    DateTimeOffset mPaidAt = clock?.Steady ?? default;

    /// <summary>The bill for what the server does by itself. Nobody waits for it to be paid.</summary>
    public static Bill OfServer { get; } = new(clock: null);

    /// <summary>The bill of the player for whom the calling thread works; otherwise <see cref="OfServer"/>.</summary>
    public static Bill Current => tCurrent ?? OfServer;

    /// <summary>When the whole debt will be paid; in the past if there is none.</summary>
    public DateTimeOffset PaidAt
    {
        get
        {
            lock (mGate) return mPaidAt;
        }
    }

    public bool IsPaid => clock is null || PaidAt <= clock.Steady;

    /// <summary>
    /// The time that decides the order of waiting work: the earliest comes first. The caller's own debt delays it in full. Long work
    /// and, if the caller hasn't signed in, the debt of their household delay it, too, but together by no more than the largest allowed debt.
    /// </summary>
    /// <param name="delay">How long the work lets others go first; zero for short work.</param>
    public DateTimeOffset TurnAfter(TimeSpan delay)
    {
        // The server's own work comes first: its bill always counts as paid long ago.
        if (clock is null) return PaidAt;
        DateTimeOffset now = clock.Steady;
        // Callers who haven't signed in wait for the debt of their household.
        DateTimeOffset turn = household?.PaidAt ?? PaidAt;
        if (delay > TimeSpan.Zero) turn = Later(turn, now) + delay;
        // Neither the household nor long work delays the turn by more than this.
        turn = Earlier(turn, now + sMaxDebt);
        // The caller's own debt always counts in full.
        return Later(PaidAt, turn);
    }

    /// <summary>How long the player has to wait until something is done for them again, in whole milliseconds of real time.</summary>
    public TimeSpan Wait
    {
        get
        {
            TimeSpan wait = clock?.Until(PaidAt - sMaxDebt) ?? TimeSpan.Zero;
            // While the clock is held, nobody could ever pay.
            return wait == Timeout.InfiniteTimeSpan ? TimeSpan.Zero : TimeSpan.FromMilliseconds(Math.Ceiling(wait.TotalMilliseconds));
        }
    }

    /// <summary>Runs an action for the player, and charges them for its time and for what is sent meanwhile.</summary>
    /// <returns>The time that the action took.</returns>
    public TimeSpan RunAndCharge(Action action)
    {
        Bill? currentBefore = tCurrent;
        tCurrent = this;
        double chargedBefore = tChargedByThread;
        long began = mMachine.GetTimestamp();
        long sentBefore = Link.SentByThread;
        TimeSpan took;
        try
        {
            action();
        }
        finally
        {
            tCurrent = currentBefore;
            took = mMachine.GetElapsedTime(began);
            double cost = took.TotalSeconds / kThreadShare + (Link.SentByThread - sentBefore) / kBytesPerSecond;
            // If the action has itself called RunAndCharge, that part is charged already, perhaps to another player.
            double chargedWithin = tChargedByThread - chargedBefore;
            double rest = cost - chargedWithin;
            Book(rest);
            tChargedByThread += rest;
        }
        return took;
    }

    /// <summary>Runs a function for the player, charges them as for an action, and returns the function's result.</summary>
    public T RunAndCharge<T>(Func<T> function)
    {
        T result = default!;
        RunAndCharge(() => { result = function(); });
        return result;
    }

    /// <summary>Charges the player for a message of this size, sent or received.</summary>
    public void AddMessage(int bytes) => Book((kBytesPerMessage + bytes) / kBytesPerSecond);

    static DateTimeOffset Earlier(DateTimeOffset one, DateTimeOffset other) => one < other ? one : other;

    static DateTimeOffset Later(DateTimeOffset one, DateTimeOffset other) => one > other ? one : other;

    /// <summary>Increases the debt, which is measured in the seconds that it takes to pay it off.</summary>
    void Book(double seconds)
    {
        if (clock is null) return;
        household?.Book(seconds);
        DateTimeOffset now = clock.Steady;
        lock (mGate) mPaidAt = Later(mPaidAt, now) + TimeSpan.FromSeconds(seconds);
    }
}
