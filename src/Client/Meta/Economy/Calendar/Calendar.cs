/*
 * Keeps the reward list of one login calendar and answers questions about it from memory. The list
 * is empty until GetCalendarRewards has first succeeded, and each later success replaces it whole.
 * ClaimReward checks the list before it asks the backend. A successful claim starts another fetch,
 * since the claimed flags change only that way.
 */
using Api;
using Client;
using static Client.QZ_UI_Screen_Strings;

namespace QZ.Core;

/// <summary>A login calendar as last fetched. The backend decides by its own clock which reward is available.</summary>
public sealed class Calendar(ICalendarSetting setting) : ICalendar
{
    List<VLCalendarRewardStatus> rewards = [];

    public ICalendarSetting CalendarSetting { get; } = setting;
    public CalendarType Type => CalendarSetting.Type;

    // The backend can offer a reward that hasn't opened yet by the client's clock.
    public bool IsNextRewardAvailable => GetNextRewardToClaim() is { IsAvailable: true };
    /// <summary>
    /// With no unclaimed reward still to open, this is long.MaxValue, so a comparison treats the
    /// wait as endless.
    /// </summary>
    public long TimeLeftForNextReward => GetNextRewardToClaim()?.TimeToStart ?? long.MaxValue;
    public long TimeRemainingToClaimReward => GetAvailableRewardToClaim()?.TimeRemaining ?? long.MinValue;

    // An hourly calendar has the same reward for each hour.
    public VLCalendarRewardStatus? GetReward(int timeUnit) => rewards.ElementAtOrDefault(CalendarSetting.Type == CalendarType.Hourly ? 0 : timeUnit);
    public int GetRewardQuantity(int timeUnit) => GetReward(timeUnit)?.Rewards.Sum(reward => reward.Quantity) ?? 0;
    public bool IsRewardAvailable(int timeUnit) => GetReward(timeUnit) is { IsAvailable: true };
    public bool IsRewardClaimed(int timeUnit) => GetReward(timeUnit) is { Claimed: true };
    /// <summary>
    /// Needs both the backend's flag and a start time that has passed. A reward offered early, say
    /// with TimeToStart 60, is missed here but found by GetNextRewardToClaim.
    /// </summary>
    public VLCalendarRewardStatus? GetAvailableRewardToClaim() => rewards.Find(reward => reward is { Claimed: false, IsAvailable: true, TimeToStart: <= 0 });
    public VLCalendarRewardStatus? GetNextRewardToClaim() => rewards.Find(reward => reward is { Claimed: false, TimeToStart: > 0 });

    public int GetLastClaimedTimeUnit()
    {
        // Relies on claims running without gaps from the start: with days 0 and 1 claimed, the
        // first unclaimed index is 2 and the result is 1.
        int firstUnclaimed = rewards.FindIndex(reward => !reward.Claimed);
        // Below 0 only before the first fetch, since the backend always lists days to come.
        return firstUnclaimed < 0 ? -1 : firstUnclaimed - 1;
    }

    public void GetCalendarRewards(Action<bool, List<VLCalendarRewardStatus>>? callback)
    {
        if (Util.IsInternetReachable)
            VLCalendarManager.Instance.GetCalendarRewardStatus(VLConstants.ClientGameId, VLSDKManager.PlayerId, CalendarSetting.Key,
                response => OnRewardsFetched(response, callback));
        else callback?.Invoke(false, []);
    }

    public void ClaimReward(int timeUnit, Action<bool, string, List<Reward>> callback)
    {
        if (!Util.IsInternetReachable) callback(false, NO_INTERNET, []);
        else if (!IsRewardAvailable(timeUnit) || IsRewardClaimed(timeUnit)) callback(false, "", []);
        else
            VLCalendarManager.Instance.ClaimCalendarReward(VLConstants.ClientGameId, VLSDKManager.PlayerId, CalendarSetting.Key, GetReward(timeUnit)!.Token,
                response => OnRewardsClaimed(response, callback));
    }

    void OnRewardsFetched(VLAPIResponse<List<VLCalendarRewardStatus>> response, Action<bool, List<VLCalendarRewardStatus>>? callback)
    {
        // The list is replaced before the callback runs, so the callback can query this calendar.
        // A failed fetch keeps the old list.
        if (response is { IsSuccess: true, Response: { } fetched }) rewards = fetched;
        callback?.Invoke(response.IsSuccess, response.Response ?? []);
    }

    void OnRewardsClaimed(ClaimResponse response, Action<bool, string, List<Reward>> callback)
    {
        // This fetch reports to nobody, so the claimer's callback can't rely on the list showing
        // the claim yet.
        if (response.IsSuccess) GetCalendarRewards(callback: null);
        callback(response.IsSuccess, response.Status.Message, response.Rewards ?? []);
    }
}
