using System.Globalization;

namespace Server;

/// <summary>Counts the seasons that follow each other since the server's first start.</summary>
public sealed class Seasons(long firstDay)
{
    public const int kDay = 86400;

    /// <summary>Midnight of the day of the first start; the days of events count from here.</summary>
    public long FirstDay { get; } = firstDay;

    public static Seasons Load(AccountStore store, ServerClock clock) => new(store.Run(transaction =>
    {
        transaction.Execute("INSERT OR IGNORE INTO facts (name, value) VALUES ('first day', $1)",
            MidnightBefore(clock.UtcSeconds).ToString(CultureInfo.InvariantCulture));
        var first = long.Parse(transaction.Query("SELECT value FROM facts WHERE name = 'first day'", row => row.GetString(0))[0], CultureInfo.InvariantCulture);
        // With the date put back before that day, not even the everyday events would have begun.
        return Math.Min(first, MidnightBefore(clock.UtcSeconds));
    }));

    public Season At(long now, int length)
    {
        var number = (int)(Math.Max(0, now - FirstDay) / length);
        return Numbered(number + 1, length);
    }

    public Season Numbered(int number, int length) => new(number, FirstDay + (number - 1L) * length, FirstDay + (long)number * length);

    public static long MidnightBefore(long time) => time - time % kDay;

    public static long MidnightAfter(long time) => MidnightBefore(time) + kDay;
}
