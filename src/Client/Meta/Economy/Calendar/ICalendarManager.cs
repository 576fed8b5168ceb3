using Api;
using Client;

namespace QZ.Core;

/// <summary>Gives access to the login calendars and claims their rewards.</summary>
public interface ICalendarManager
{
    void Init(ICalendarAnalytics calendarAnalytics);

    /// <summary>Adds a calendar, unless there is one of its type.</summary>
    void RegisterCalendar(ICalendar calendar);
    VLCalendarRewardStatus? GetReward(CalendarType calendarType, int timeUnit);

    /// <summary>Fetches the rewards from the backend. After a failure the last known ones stay.</summary>
    void GetCalendarRewards(CalendarType calendarType, Action<bool, List<VLCalendarRewardStatus>>? callback);

    /// <summary>Claims a reward. Fails if the reward isn't available or is already claimed.</summary>
    void ClaimReward(CalendarType calendarType, int timeUnit, Action<bool, string, List<Reward>>? callback);
}
