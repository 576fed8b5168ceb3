namespace Conditions;

/// <summary>Provides the current time.</summary>
public interface ITimeProvider
{
    DateTime UtcNow { get; }
}

/// <summary>The current time in the forms that conditions need.</summary>
public interface IDateTimeUtil
{
    long CurrentUtcUnixTimestamp { get; }
    DateTime CurrentDateTime { get; }
}

/// <summary>Uses the computer's clock, or another one if it is given.</summary>
public sealed class DefaultTimeProvider(DayOfWeek dayOfWeek, int startOfDayOffsetInSecs, Func<DateTime>? clock = null) : ITimeProvider
{
    /// <summary>First day of the week. Nothing reads this or <see cref="StartOfDayOffsetInSecs"/> at present.</summary>
    public DayOfWeek StartDayOfWeek { get; } = dayOfWeek;
    public int StartOfDayOffsetInSecs { get; } = startOfDayOffsetInSecs;
    public DateTime UtcNow => clock?.Invoke() ?? DateTime.UtcNow;
}

/// <summary>Takes the current time from a time provider.</summary>
public class DateTimeUtil(ITimeProvider timeProvider) : IDateTimeUtil
{
    static readonly DateTime _UNIX_TIMESTAMP_ORIGIN = DateTime.UnixEpoch;

    readonly ITimeProvider TimeProvider = timeProvider;

    public virtual long CurrentUtcUnixTimestamp => ConvertToUnixTimestamp(TimeProvider.UtcNow);
    public virtual DateTime CurrentDateTime => TimeProvider.UtcNow;
    public virtual long ConvertToUnixTimestamp(DateTime date) => (long)Math.Round((date - _UNIX_TIMESTAMP_ORIGIN).TotalSeconds);
}
