using Api;

namespace QZ.Core;

/// <summary>Logs the rewards that calendars have paid.</summary>
public interface ICalendarAnalytics
{
    void LogCalendarRewardTransaction(CalendarType calendarType, int timeUnit, IEnumerable<Reward> rewards);
}
