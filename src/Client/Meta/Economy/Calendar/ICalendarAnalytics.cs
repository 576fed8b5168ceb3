using Api;

namespace QZ.Core;

/// <summary>Hears of what a calendar has paid.</summary>
public interface ICalendarAnalytics
{
    void LogCalendarRewardTransaction(CalendarType calendarType, int timeUnit, IEnumerable<Reward> rewards);
}
