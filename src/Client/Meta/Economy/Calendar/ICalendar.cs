using Api;
using Client;

namespace QZ.Core;

/// <summary>A login calendar: a list of rewards that the backend opens one after the other.</summary>
public interface ICalendar
{
    ICalendarSetting CalendarSetting { get; }
    CalendarType Type { get; }

    /// <summary>
    /// True if the backend offers the next reward although, by the client's clock, it hasn't opened yet. Use <see cref="GetAvailableRewardToClaim"/> to
    /// find out whether a reward can be claimed.
    /// </summary>
    bool IsNextRewardAvailable { get; }

    /// <summary>Seconds until the next reward opens; <see cref="long.MaxValue"/> if there is none.</summary>
    long TimeLeftForNextReward { get; }

    /// <summary>
    /// Seconds until the day of the available reward ends; negative after that, when the reward can still be claimed. <see cref="long.MinValue"/> if no
    /// reward is available.
    /// </summary>
    long TimeRemainingToClaimReward { get; }

    /// <summary>The reward of a day, counted from 0. An hourly calendar has the same reward for each hour.</summary>
    VLCalendarRewardStatus? GetReward(int timeUnit);

    int GetRewardQuantity(int timeUnit);
    bool IsRewardAvailable(int timeUnit);
    bool IsRewardClaimed(int timeUnit);

    /// <summary>The reward that can be claimed now, or null.</summary>
    VLCalendarRewardStatus? GetAvailableRewardToClaim();

    /// <summary>The first reward that hasn't opened yet, or null.</summary>
    VLCalendarRewardStatus? GetNextRewardToClaim();

    /// <summary>Index of the last claimed reward; -1 if none or all are claimed.</summary>
    int GetLastClaimedTimeUnit();

    /// <summary>Fetches the rewards from the backend. After a failure the last known ones stay.</summary>
    void GetCalendarRewards(Action<bool, List<VLCalendarRewardStatus>>? callback);

    /// <summary>Claims a reward. Fails without asking the backend if the reward isn't available or is already claimed.</summary>
    /// <param name="callback">Receives whether the claim succeeded, a message about it that may be empty, and the rewards.</param>
    void ClaimReward(int timeUnit, Action<bool, string, List<Reward>> callback);
}
