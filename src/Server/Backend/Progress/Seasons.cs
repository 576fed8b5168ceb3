using System.Globalization;

namespace Server;

/// <summary>Counts the seasons that follow each other since the server's first start.</summary>
/// <param name="clock">Without one its date is taken as right.</param>
public sealed class Seasons(long firstDay, ServerClock? clock = null)
{
    public const int kDay = 86400;

    long _begin = long.MaxValue;

    /// <summary>Midnight of the day of the first start; the days of events count from here.</summary>
    /// <remarks>A computer may learn the date only after this start. Counted from its wrong one, everybody's season would be over then.</remarks>
    public long FirstDay
    {
        get
        {
            if (clock is null || clock.UtcSeconds is var now && now >= firstDay)
                return firstDay;
            // With the date put back before that day, not even the everyday events would have begun.
            return _begin = Math.Min(_begin, MidnightBefore(now));
        }
    }

    public static Seasons Load(AccountStore store, ServerClock clock) => new(store.Run(transaction =>
    {
        transaction.Execute("INSERT OR IGNORE INTO facts (name, value) VALUES ('first day', $1)",
            MidnightBefore(clock.UtcSeconds).ToString(CultureInfo.InvariantCulture));
        return long.Parse(transaction.Query("SELECT value FROM facts WHERE name = 'first day'", row => row.GetString(0))[0], CultureInfo.InvariantCulture);
    }), clock);

    public Season At(long now, int length)
    {
        var number = (int)(Math.Max(0, now - FirstDay) / length);
        return Numbered(number + 1, length);
    }

    public Season Numbered(int number, int length) => new(number, FirstDay + (number - 1L) * length, FirstDay + (long)number * length);

    public static long MidnightBefore(long time) => time - time % kDay;

    public static long MidnightAfter(long time) => MidnightBefore(time) + kDay;
}
