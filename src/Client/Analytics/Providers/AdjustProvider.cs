using Api;
using Client;

namespace Tarsel.Analytics.Providers;

/// <summary>Attribution provider that logs only purchases and the ends of matches.</summary>
public sealed class AdjustProvider : IAnalyticsProvider
{
    public override string ProviderName => ProviderTypes.Adjust;
    public override bool CanLogTesterRevenue => false;

    public override void Init()
    {
        AdjustManager.Instance.Init(onEvtLogged: null, onRevEvtLogged: null);
        base.Init();
    }

    public override void LogEvent(string eventName, bool isRevenue, string? eventToken,
        Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters)
    {
        // Only the end of a match has a token.
        if (GetEventToken(eventName).Length > 0) AdjustManager.Instance.LogRoundEndEvent();
    }

    public override void LogRevenue(GameElement storeItem, UIInteractionData? via, IEnumerable<Reward>? rewards) =>
        AdjustManager.Instance.LogInappPurchase(storeItem.PriceInUSD, storeItem.ProductId, storeItem.ItemType);

    /// <summary>Token of an event; empty if it isn't logged.</summary>
    public static string GetEventToken(string evntName) =>
        evntName == GameAnalyticsEventTracker.match_ended ? AdjustManager.ADJUST_ROUND_END_EVENT_TOKEN : "";
}
