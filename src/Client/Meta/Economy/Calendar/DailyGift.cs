using Quorrels.UI.Screens;
using Tarsel.Analytics;

namespace Client;

/// <summary>The gift of the day, as the menus know it.</summary>
static class DailyGift
{
    const string kGiftOpenedKey = "calen", kDailyCalendar = "daily";

    /// <summary>After the first match a gift that waits opens by itself, once.</summary>
    public static Task<Action?> WhenDue(HomeScreen home) => WhenDue();

    public static Task<Action?> WhenDue()
    {
        if (!GameSettingsManager.ConfigDetails.ShowDailyLogin || !UIManager.Exists(ScreenId.DailyLoginUIId.name) || AnalyticsParameterTracking.TotalMatchesStarted < 1
            || LocalStorage.Instance.GetBoolOrDefault(kGiftOpenedKey) || UIManager.Instance.IsOpen(ScreenId.AvatarRentPopUpId)) return Task.FromResult<Action?>(null);
        var found = new TaskCompletionSource<Action?>();
        VLCalendarManager.Instance.GetCalendarRewardStatus(VLConstants.ClientGameId, VLSDKManager.PlayerId, kDailyCalendar, response =>
            found.SetResult(response.Response?.Exists(day => day.IsAvailable) == true ? Open : null));
        return found.Task;
    }

    static void Open()
    {
        QZPopUpManager.Instance?.ShowCalenderPopup();
        LocalStorage.Instance.SetBool(kGiftOpenedKey, true);
    }
}
