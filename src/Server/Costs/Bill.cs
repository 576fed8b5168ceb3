using System.Diagnostics;
using Protocol;

namespace Server;

/// <summary>
/// What one player has lately made the server compute and send, to whomever, over all his lines and programs. He pays with time:
/// whoever owes more than an honest player ever does waits, and among those who ask at once the one who owes least comes first.
/// </summary>
public sealed class Bill(ServerClock? clock)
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

    /// <summary>Calls that are being answered, or whose answer he has yet to read.</summary>
    public const int MostUnread = 8;

    readonly Lock mGate = new();
    DateTimeOffset mPaidAt = clock?.Steady ?? default;

    /// <summary>Of what the server does by itself. Nobody waits for it to be paid.</summary>
    public static Bill OfServer { get; } = new(null);

    /// <summary>Whose message the calling thread works for.</summary>
    public static Bill Paying => tPaying ?? OfServer;

    /// <summary>Has a place for each call until its answer has been read.</summary>
    public SemaphoreSlim Unread { get; } = new(MostUnread);

    /// <summary>When all will be paid, or was.</summary>
    public DateTimeOffset PaidAt
    {
        get
        {
            lock (mGate) return mPaidAt;
        }
    }

    public bool IsPaid => clock is null || PaidAt <= clock.Steady;

    /// <summary>How long he has to wait, in whole milliseconds of real time, until something is done for him again.</summary>
    public TimeSpan Wait => WaitUntilOwed(sCredit);

    /// <summary>
    /// The same for reading what he sends: it stops earlier, so that among those who share a bill many lines can't use up all that is done for them.
    /// </summary>
    public TimeSpan WaitToRead => WaitUntilOwed(sCredit / 2);

    /// <summary>Does something for him: the time that it takes is booked, and what is sent meanwhile.</summary>
    public void Pay(Action action)
    {
        Bill? before = tPaying;
        tPaying = this;
        long began = Stopwatch.GetTimestamp(), given = Link.Given;
        try
        {
            action();
        }
        finally
        {
            tPaying = before;
            Book(Stopwatch.GetElapsedTime(began).TotalSeconds / kShare + (Link.Given - given) / kBytes);
        }
    }

    /// <summary>He sends a message, or gets an answer, of so many bytes.</summary>
    public void AddMessage(int bytes) => Book((kEnvelope + bytes) / kBytes);

    TimeSpan WaitUntilOwed(TimeSpan debt) => clock is null || clock.IsHeld ? TimeSpan.Zero
        : TimeSpan.FromMilliseconds(Math.Ceiling(clock.Until(PaidAt - debt).TotalMilliseconds));

    void Book(double seconds)
    {
        if (clock is null) return;
        DateTimeOffset now = clock.Steady;
        lock (mGate) mPaidAt = (mPaidAt > now ? mPaidAt : now) + TimeSpan.FromSeconds(seconds);
    }
}
