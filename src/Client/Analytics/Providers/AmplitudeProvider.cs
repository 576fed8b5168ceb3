using Api;
using Client;

namespace Tarsel.Analytics.Providers;

/// <summary>Product analytics: every event with the player's properties beside it, in a log of its own.</summary>
public sealed class AmplitudeProvider : IAnalyticsProvider
{
    readonly EventLog mLog = new("product.log");

    public override string ProviderName => ProviderTypes.Amplitude;
    public override bool CanLogTesterRevenue => false;

    public override void Init()
    {
        if (IsInitialized) return;
        IsInitialized = true;
        mLog.Add(_userId, "startsession", null);
        App.Paused += _ => mLog.Flush();
        App.Quitting += () =>
        {
            mLog.Add(_userId, "endsession", null);
            mLog.Flush();
        };
    }

    public override void LogEvent(string eventName, bool isRevenue, string? eventToken,
        Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters) =>
        mLog.Add(_userId, eventName, new() { ["event"] = eventParameters, ["user"] = userParameters });

    public override void LogRevenue(GameElement storeItem, UIInteractionData? via, IEnumerable<Reward>? rewards) =>
        mLog.Add(_userId, "revenue", new() { ["productId"] = storeItem.ProductId, ["quantity"] = storeItem.Quantity, ["price"] = storeItem.PriceInUSD });
}
