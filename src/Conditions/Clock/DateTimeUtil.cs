namespace Conditions;

/// <summary>Tells what time it is.</summary>
public interface ITimeProvider
{
    DateTime UtcNow { get; }
}

/// <summary>The time as conditions need it.</summary>
public interface IDateTimeUtil
{
    long CurrentUtcUnixTimestamp { get; }
    DateTime CurrentDateTime { get; }
}

/// <summary>The computer's own clock, unless another one is given.</summary>
public sealed class DefaultTimeProvider(DayOfWeek dayOfWeek, int startOfDayOffsetInSecs, Func<DateTime>? clock = null) : ITimeProvider
{
    public DayOfWeek StartDayOfWeek { get; } = dayOfWeek;
    public int StartOfDayOffsetInSecs { get; } = startOfDayOffsetInSecs;
    public DateTime UtcNow => clock?.Invoke() ?? DateTime.UtcNow;
}

/// <summary>Counts the seconds since 1970.</summary>
public class DateTimeUtil(ITimeProvider timeProvider) : IDateTimeUtil
{
    static readonly DateTime _UNIX_TIMESTAMP_ORIGIN = DateTime.UnixEpoch;

    readonly ITimeProvider TimeProvider = timeProvider;

    public virtual long CurrentUtcUnixTimestamp => ConvertToUnixTimestamp(TimeProvider.UtcNow);
    public virtual DateTime CurrentDateTime => TimeProvider.UtcNow;
    public virtual long ConvertToUnixTimestamp(DateTime date) => (long)Math.Round((date - _UNIX_TIMESTAMP_ORIGIN).TotalSeconds);
}
