using QZ.Core;
using Quorrels.UI.Screens;
using Tarsel.Analytics;

namespace Client;

/// <summary>Tells the menus whether a daily reward is waiting, and opens the login calendar for it.</summary>
static class DailyGift
{
    /// <summary>True if a reward can be claimed. Judged by the calendar as last fetched and the time since then.</summary>
    public static bool IsWaiting
    {
        get
        {
            int nextDay = Days.GetLastClaimedTimeUnit(CalendarType.Daily) + 1;
            return Days.GetReward(CalendarType.Daily, nextDay) is { Claimed: false, TimeToStart: <= 0 };
        }
    }

    static CalendarManager Days => CalendarManager.Instance;

    /// <summary>Returns an action that opens the calendar, or null if it shouldn't open by itself now.</summary>
    public static Task<Action?> WhenDue()
    {
        var found = new TaskCompletionSource<Action?>();
        // Fetched in any case, since badges show whether a reward is waiting.
        Days.GetCalendarRewards(CalendarType.Daily, (_, _) =>
        {
            bool isDue = IsWaiting && MayOpen;
            found.SetResult(isDue ? Open : null);
        });
        return found.Task;
    }

    /// <summary>
    /// Whether the calendar may open by itself. It does so at most once for each reward, and only after the player has started a first match. It doesn't open
    /// while the crate tutorial is due, or while the popup that offers outfits is open.
    /// </summary>
    static bool MayOpen => !GameManager.GetInstance().CanCrateFTUEPlay(checkCrate: false)
        && GameSettingsManager.ConfigDetails.ShowDailyLogin
        && AnalyticsParameterTracking.TotalMatchesStarted > 0
        && !CalendarManager.IsRewardAvailabiltyShown
        && !UIManager.Instance.IsOpen(ScreenId.AvatarRentPopUpId);

    static void Open()
    {
        QZPopUpManager.Instance?.ShowCalenderPopup();
        CalendarManager.IsRewardAvailabiltyShown = true;
    }
}
