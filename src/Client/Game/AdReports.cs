using Api;
using Tarsel.Analytics;

namespace Client;

/// <summary>Tells the analytics of clips and of what they paid. The game forbids no kind of clip.</summary>
/// <param name="allowAdEventLogging">Also the steps before and after the showing.</param>
public sealed class AdReports(bool allowAdEventLogging = false) : IAdAnalytics, IADDisplayCheck
{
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
        var (type, name) = sPurposes.Contains(purpose)
            ? (purpose.ToUpperInvariant(), GameAnalyticsEventTracker.IGPTransaction)
            : (GameAnalyticsEventTracker.kInGame, GameAnalyticsEventTracker.AdRewardsTransaction);
        GameAnalyticsEventTracker.Instance.LogTransactionForAction(type, name, placementId, "ads", rewards);
    }
}
