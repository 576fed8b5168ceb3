using System.Globalization;

namespace Server;

/// <summary>Counts the seasons that follow each other since the server's first start.</summary>
/// <param name="clock">Without one its date is taken as right.</param>
/// <param name="begin">From this day is counted while the date is before the first one.</param>
public sealed class Seasons(long firstDay, ServerClock? clock = null, long begin = long.MaxValue)
{
    public const int kDay = 86400;

    const int kDoubted = 3 * kDay;
    const string kFirstDay = "first day", kDayBefore = "day before the first";

    long _begin = begin;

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

    /// <summary>When players come only before the first day, that one is wrong, if it is still so after some days.</summary>
    public static Seasons Load(AccountStore store, ServerClock clock) => store.Run(transaction =>
    {
        var today = MidnightBefore(clock.UtcSeconds);
        var first = Remember(transaction, kFirstDay, today);
        if (Find(transaction, kDayBefore) is not { } begin)
            return new Seasons(first, clock);
        if (today < first && today >= begin + kDoubted)
        {
            first = begin;
            transaction.Execute("UPDATE facts SET value = $1 WHERE name = $2", first.ToString(CultureInfo.InvariantCulture), kFirstDay);
        }
        return new Seasons(first, clock, begin);
    });

    /// <summary>A player is here. The date of a start doesn't count: some computers learn the right one only after each.</summary>
    public void Watch(StoreTransaction store, long now)
    {
        if (now < firstDay)
            Remember(store, kDayBefore, FirstDay);
        else if (_begin != long.MaxValue)
            store.Execute("DELETE FROM facts WHERE name = $1", kDayBefore);
    }

    /// <summary>The day that was noted first under that name.</summary>
    static long Remember(StoreTransaction store, string name, long day)
    {
        store.Execute("INSERT OR IGNORE INTO facts (name, value) VALUES ($1, $2)", name, day.ToString(CultureInfo.InvariantCulture));
        return Find(store, name)!.Value;
    }

    static long? Find(StoreTransaction store, string name) =>
        store.Query("SELECT value FROM facts WHERE name = $1", row => (long?)long.Parse(row.GetString(0), CultureInfo.InvariantCulture), name).FirstOrDefault();

    public Season At(long now, int length)
    {
        var number = (int)(Math.Max(0, now - FirstDay) / length);
        return Numbered(number + 1, length);
    }

    public Season Numbered(int number, int length) => new(number, FirstDay + (number - 1L) * length, FirstDay + (long)number * length);

    public static long MidnightBefore(long time) => time - time % kDay;

    public static long MidnightAfter(long time) => MidnightBefore(time) + kDay;
}
