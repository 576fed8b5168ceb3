using Api;
using Client;

namespace QZ.Core;

/// <summary>The login calendars: what they hold, and how to take it.</summary>
public interface ICalendarManager
{
    void Init(ICalendarAnalytics calendarAnalytics);

    /// <summary>The first of its type stays.</summary>
    void RegisterCalendar(ICalendar calendar);
    VLCalendarRewardStatus? GetReward(CalendarType calendarType, int timeUnit);

    /// <summary>After a failure the last known stay.</summary>
    void GetCalendarRewards(CalendarType calendarType, Action<bool, List<VLCalendarRewardStatus>>? callback);

    /// <summary>What is not open, or taken already, is refused.</summary>
    void ClaimReward(CalendarType calendarType, int timeUnit, Action<bool, string, List<Reward>>? callback);
}
