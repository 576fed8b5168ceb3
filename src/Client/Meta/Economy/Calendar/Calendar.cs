using Api;
using Client;
using static Client.QZ_UI_Screen_Strings;

namespace QZ.Core;

/// <summary>A login calendar as it was fetched last. Which reward is open is for the backend to say, by its own clock.</summary>
public sealed class Calendar(CalendarSetting setting)
{
    List<VLCalendarRewardStatus> rewards = [];

    public CalendarType Type => setting.Type;

    /// <summary>-1 before the first.</summary>
    public int LastClaimedTimeUnit => rewards.FindIndex(reward => !reward.Claimed) is var next and >= 0 ? next - 1 : -1;

    /// <summary>An hourly calendar has one reward for every hour.</summary>
    public VLCalendarRewardStatus? GetReward(int timeUnit) => rewards.ElementAtOrDefault(setting.Type == CalendarType.Hourly ? 0 : timeUnit);

    /// <summary>After a failure the last known stay.</summary>
    public void GetCalendarRewards(Action<bool, List<VLCalendarRewardStatus>>? callback)
    {
        if (!Util.IsInternetReachable)
        {
            callback?.Invoke(false, []);
            return;
        }
        VLCalendarManager.Instance.GetCalendarRewardStatus(VLConstants.ClientGameId, VLSDKManager.PlayerId, setting.Key, response =>
        {
            if (response is { IsSuccess: true, Response: { } fetched }) rewards = fetched;
            callback?.Invoke(response.IsSuccess, response.Response ?? []);
        });
    }

    /// <summary>What is not open, or taken already, is refused here.</summary>
    public void ClaimReward(int timeUnit, Action<bool, string, List<Reward>> callback)
    {
        if (!Util.IsInternetReachable)
        {
            callback(false, NO_INTERNET, []);
            return;
        }
        if (GetReward(timeUnit) is not { IsAvailable: true, Claimed: false } reward)
        {
            callback(false, "", []);
            return;
        }
        VLCalendarManager.Instance.ClaimCalendarReward(VLConstants.ClientGameId, VLSDKManager.PlayerId, setting.Key, reward.Token, response =>
        {
            if (response.IsSuccess) GetCalendarRewards(null);
            callback(response.IsSuccess, response.Status.Message, response.Rewards ?? []);
        });
    }
}
