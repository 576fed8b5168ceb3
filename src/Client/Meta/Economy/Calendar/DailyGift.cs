using QZ.Core;
using Quorrels.UI.Screens;
using Tarsel.Analytics;

namespace Client;

/// <summary>The gift of the day, as the menus know it.</summary>
static class DailyGift
{
    /// <summary>By the calendar as it was fetched last: a day that has opened since is open.</summary>
    public static bool IsWaiting => Days.GetReward(CalendarType.Daily, Days.GetLastClaimedTimeUnit(CalendarType.Daily) + 1)
        is { Claimed: false, TimeToStart: < 1 };

    static CalendarManager Days => CalendarManager.Instance;

    /// <summary>After the first match and the lesson that follows it a gift that waits opens by itself, once.</summary>
    public static Task<Action?> WhenDue(HomeScreen home)
    {
        var found = new TaskCompletionSource<Action?>();
        // fetched in any case, for the badges
        Days.GetCalendarRewards(CalendarType.Daily, (_, _) => found.SetResult(IsWaiting && MayOpen ? Open : null));
        return found.Task;
    }

    /// <summary>Between two steps of the lesson of the first crate it would be gone unseen.</summary>
    static bool MayOpen => !GameManager.GetInstance().CanCrateFTUEPlay(false) && GameSettingsManager.ConfigDetails.ShowDailyLogin
        && AnalyticsParameterTracking.TotalMatchesStarted > 0 && !CalendarManager.IsRewardAvailabiltyShown
        && !UIManager.Instance.IsOpen(ScreenId.AvatarRentPopUpId);

    static void Open()
    {
        QZPopUpManager.Instance?.ShowCalenderPopup();
        CalendarManager.IsRewardAvailabiltyShown = true;
    }
}
