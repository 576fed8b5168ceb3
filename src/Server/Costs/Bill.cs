using Protocol;

namespace Server;

/// <summary>
/// What one player has lately made the server compute and send, to whomever, over all his lines and programs. He pays with time:
/// whoever owes more than an honest player ever does waits, and among those who ask at once the one who owes least comes first.
/// </summary>
/// <param name="household">
/// Of all who call from the same address and have not signed in either: together they have their turn, but nobody waits for what another owes.
/// </param>
public sealed class Bill(ServerClock? clock, Bill? household = null)
{
    /// <summary>Of the time of one thread: so much he may use for good when nobody else wants it.</summary>
    const double kShare = 0.5;

    /// <summary>Bytes a second, sent by him or because of him.</summary>
    const double kBytes = 400_000;

    /// <summary>Bytes that a message counts beyond its own.</summary>
    const int kEnvelope = 500;

    /// <summary>So far he may run into debt: a bad line brings at once what was sent in many seconds, and a new game asks for everything.</summary>
    static readonly TimeSpan sCredit = TimeSpan.FromSeconds(10);

    [ThreadStatic]
    static Bill? tPaying;

    /// <summary>What the calling thread has booked so far, on whomever: nobody pays again for what was done for him, or somebody else, meanwhile.</summary>
    [ThreadStatic]
    static double tBooked;

    readonly Lock mGate = new();
    readonly TimeProvider mMachine = clock?.Machine ?? TimeProvider.System;
    DateTimeOffset mPaidAt = clock?.Steady ?? default;

    /// <summary>Of what the server does by itself. Nobody waits for it to be paid.</summary>
    public static Bill OfServer { get; } = new(null);

    /// <summary>Whose message the calling thread works for.</summary>
    public static Bill Paying => tPaying ?? OfServer;

    /// <summary>When all will be paid, or was.</summary>
    public DateTimeOffset PaidAt
    {
        get
        {
            lock (mGate) return mPaidAt;
        }
    }

    public bool IsPaid => clock is null || PaidAt <= clock.Steady;

    /// <summary>
    /// Whoever has the earliest comes next. A newcomer comes after those who owe less than his household, and what takes long after what others
    /// ask meanwhile, but both no later than somebody who owes as much as anybody may: nobody waits while that one has to pay.
    /// </summary>
    /// <param name="meanwhile">So long what others ask may still pass.</param>
    public DateTimeOffset TurnAfter(TimeSpan meanwhile)
    {
        if (clock is null) return PaidAt;
        DateTimeOffset now = clock.Steady, latest = now + sCredit, turn = household?.PaidAt ?? PaidAt;
        if (meanwhile > TimeSpan.Zero) turn = Later(turn, now) + meanwhile;
        return Later(PaidAt, turn < latest ? turn : latest);
    }

    /// <summary>How long he has to wait, in whole milliseconds of real time, until something is done for him again.</summary>
    public TimeSpan Wait
    {
        get
        {
            TimeSpan wait = clock?.Until(PaidAt - sCredit) ?? TimeSpan.Zero;
            // on a clock that is held nobody could ever pay
            return wait == Timeout.InfiniteTimeSpan ? TimeSpan.Zero : TimeSpan.FromMilliseconds(Math.Ceiling(wait.TotalMilliseconds));
        }
    }

    /// <summary>Does something for him: the time that it takes is booked, and what is sent meanwhile.</summary>
    /// <returns>That time.</returns>
    public TimeSpan Pay(Action action)
    {
        Bill? before = tPaying;
        tPaying = this;
        double booked = tBooked;
        long began = mMachine.GetTimestamp(), given = Link.Given;
        TimeSpan took;
        try
        {
            action();
        }
        finally
        {
            tPaying = before;
            took = mMachine.GetElapsedTime(began);
            double cost = took.TotalSeconds / kShare + (Link.Given - given) / kBytes;
            Book(cost - (tBooked - booked));
            tBooked = booked + cost;
        }
        return took;
    }

    /// <summary>He sends a message, or gets an answer, of so many bytes.</summary>
    public void AddMessage(int bytes) => Book((kEnvelope + bytes) / kBytes);

    static DateTimeOffset Later(DateTimeOffset one, DateTimeOffset other) => one > other ? one : other;

    void Book(double seconds)
    {
        if (clock is null) return;
        household?.Book(seconds);
        DateTimeOffset now = clock.Steady;
        lock (mGate) mPaidAt = Later(mPaidAt, now) + TimeSpan.FromSeconds(seconds);
    }
}
