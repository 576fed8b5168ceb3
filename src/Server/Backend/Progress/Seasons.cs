using System.Globalization;

namespace Server;

/// <summary>Divides the time since the server's first start into numbered seasons.</summary>
/// <remarks>
/// The season of the first start has number 1. While the server's clock shows an earlier date, the number is 0 or less. Lengths are in seconds.
/// </remarks>
public sealed class Seasons(long firstDay)
{
    public const int kDay = 86400;

    /// <summary>Midnight before the server's first start, in Unix seconds. The days of events count from here.</summary>
    public long FirstDay => firstDay;

    public static Seasons Load(AccountStore store, ServerClock clock) => new(store.Run(transaction =>
    {
        transaction.Execute("INSERT OR IGNORE INTO facts (name, value) VALUES ('first day', $1)",
            MidnightBefore(clock.UtcSeconds).ToString(CultureInfo.InvariantCulture));
        return long.Parse(transaction.Query("SELECT value FROM facts WHERE name = 'first day'", row => row.GetString(0))[0], CultureInfo.InvariantCulture);
    }));

    public Season At(long now, int length) => Numbered((int)Math.Floor((now - FirstDay) / (double)length) + 1, length);

    public Season Numbered(int number, int length) => new(number, FirstDay + (number - 1L) * length, FirstDay + (long)number * length);

    public static long MidnightBefore(long time) => time - time % kDay;

    public static long MidnightAfter(long time) => MidnightBefore(time) + kDay;
}
