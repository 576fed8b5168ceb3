using Api;
using QZ.Core;
using Tarsel.Analytics;

namespace Client;

/// <summary>Sends analytics about ads, and about the rewards of ads and the calendar. As a display check, it allows every ad format.</summary>
/// <param name="allowAdEventLogging">True to log every step of an ad, and not only the attempt to show it.</param>
public sealed class AdReports(bool allowAdEventLogging = false) : IAdAnalytics, IADDisplayCheck, ICalendarAnalytics
{
    const string kCalendarAction = "daily_login";
    static readonly string[] sPurchasePurposes = ["rent", "double_gameend", "double_daily", "watch_x_ad"];

    public bool CanShow(AdFormatType formatType) => true;

    public void LogAdEvent(AdLogArgs adLogArgs)
    {
        if (!allowAdEventLogging && adLogArgs.adEventType != AdEventType.Show) return;
        var parameters = new Dictionary<string, object?>
        {
            ["adType"] = adLogArgs.formatType == AdFormatType.Video ? "Video" : "Interstitial",
            ["adPoint"] = adLogArgs.placementId,
            ["adProvider"] = adLogArgs.adProvider,
            ["adSdkVersion"] = adLogArgs.adProviderVersion,
        };
        if (adLogArgs.uiName.Length > 0) parameters["uiName"] = adLogArgs.uiName;
        if (adLogArgs.uiLocation.Length > 0) parameters["eventLocation"] = adLogArgs.uiLocation;
        string eventName = adLogArgs.adEventType == AdEventType.Ready ? "adAvailable" : $"ad{adLogArgs.adEventType}";
        GameAnalyticsEventTracker.Instance.LogEventWithBasicParameters(eventName, parameters);
    }

    public void LogAdTransaction(string placementId, IEnumerable<Reward> rewards, string purpose)
    {
        // Type and name are replaced if the ad stands for a purchase.
        string type = GameAnalyticsEventTracker.kInGame;
        string name = GameAnalyticsEventTracker.AdRewardsTransaction;
        SetTransactionDetails(purpose, ref type, ref name);
        GameAnalyticsEventTracker.Instance.LogTransactionForAction(type, name, placementId, "ads", rewards);
    }

    public void LogCalendarRewardTransaction(CalendarType calendarType, int timeUnit, IEnumerable<Reward> rewards) =>
        GameAnalyticsEventTracker.Instance.LogTransactionForAction(
            GameAnalyticsEventTracker.kInGame, GameAnalyticsEventTracker.DailyLoginTransaction, $"{calendarType}_{timeUnit}", kCalendarAction, rewards);

    static void SetTransactionDetails(string purpose, ref string type, ref string name)
    {
        if (!sPurchasePurposes.Contains(purpose)) return;
        type = purpose.ToUpperInvariant();
        name = GameAnalyticsEventTracker.IGPTransaction;
    }
}
