using Api;
using QZ.Core;
using Tarsel.Analytics;

namespace Client;

/// <summary>Tells the analytics of clips and of what they and the calendar paid. The game forbids no kind of clip.</summary>
/// <param name="allowAdEventLogging">Also the steps before and after the showing.</param>
public sealed class AdReports(bool allowAdEventLogging = false) : IAdAnalytics, IADDisplayCheck, ICalendarAnalytics
{
    const string kCalendarAction = "daily_login";
    static readonly string[] sPurposes = ["rent", "double_gameend", "double_daily", "watch_x_ad"];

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
        GameAnalyticsEventTracker.Instance.LogEventWithBasicParameters(adLogArgs.adEventType == AdEventType.Ready
            ? "adAvailable"
            : $"ad{adLogArgs.adEventType}", parameters);
    }

    public void LogAdTransaction(string placementId, IEnumerable<Reward> rewards, string purpose)
    {
        var (type, name) = (GameAnalyticsEventTracker.kInGame, GameAnalyticsEventTracker.AdRewardsTransaction);
        SetTransactionDetails(purpose, ref type, ref name);
        GameAnalyticsEventTracker.Instance.LogTransactionForAction(type, name, placementId, "ads", rewards);
    }

    public void LogCalendarRewardTransaction(CalendarType calendarType, int timeUnit, IEnumerable<Reward> rewards) =>
        GameAnalyticsEventTracker.Instance.LogTransactionForAction(
            GameAnalyticsEventTracker.kInGame, GameAnalyticsEventTracker.DailyLoginTransaction, $"{calendarType}_{timeUnit}", kCalendarAction, rewards);

    static void SetTransactionDetails(string purpose, ref string type, ref string name)
    {
        if (sPurposes.Contains(purpose)) (type, name) = (purpose.ToUpperInvariant(), GameAnalyticsEventTracker.IGPTransaction);
    }
}
