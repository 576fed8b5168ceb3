using Api;
using Client;

namespace QZ.Core;

/// <summary>A login calendar: a row of rewards, of which the backend opens one after the other.</summary>
public interface ICalendar
{
    ICalendarSetting CalendarSetting { get; }
    CalendarType Type { get; }

    /// <summary>The reward that opens next has opened since it was fetched.</summary>
    bool IsNextRewardAvailable { get; }

    /// <summary>Seconds; the largest number when none is to come.</summary>
    long TimeLeftForNextReward { get; }

    /// <summary>Seconds; the smallest number when none can be taken.</summary>
    long TimeRemainingToClaimReward { get; }

    /// <summary>An hourly calendar has one reward for every hour.</summary>
    VLCalendarRewardStatus? GetReward(int timeUnit);

    /// <summary>How much there is of it.</summary>
    int GetRewardQuantity(int timeUnit);
    bool IsRewardAvailable(int timeUnit);
    bool IsRewardClaimed(int timeUnit);

    /// <summary>The one that can be taken now.</summary>
    VLCalendarRewardStatus? GetAvailableRewardToClaim();

    /// <summary>The first that has yet to open.</summary>
    VLCalendarRewardStatus? GetNextRewardToClaim();

    /// <summary>-1 before the first.</summary>
    int GetLastClaimedTimeUnit();

    /// <summary>After a failure the last known stay.</summary>
    void GetCalendarRewards(Action<bool, List<VLCalendarRewardStatus>>? callback);

    /// <summary>What is not open, or taken already, is refused here.</summary>
    void ClaimReward(int timeUnit, Action<bool, string, List<Reward>> callback);
}
