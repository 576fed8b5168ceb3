using Api;
using Client;

namespace Tarsel.Analytics.Providers;

/// <summary>Event analytics: starts with the first player who signs in, and gets each event as one map.</summary>
public sealed class DeltaDNAProvider : IAnalyticsProvider
{
    public override string ProviderName => ProviderTypes.DeltaDNA;

    public override void Init() { }

    public override void SetUserId(string userId)
    {
        _userId = userId;
        if (userId.Length == 0) return;
        // Starting does nothing while it runs; after an account was deleted it begins again with the next one.
        DeltaDNAManager.InitSDK(userId);
        IsInitialized = true;
    }

    public override void LogEvent(string eventName, bool isRevenue, string? eventToken,
        Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters)
    {
        eventParameters.Append(userParameters);
        DeltaDNAManager.LogEvent(eventName, (eventParameters ?? userParameters) is { } told ? new(told) : null);
    }

    public override void LogRevenue(GameElement storeItem, UIInteractionData? via, IEnumerable<Reward>? rewards) =>
        DeltaDNAManager.LogIapTransaction(storeItem, via, rewards);
    public override void LogTransaction(TransactionArgs transactionArgs) => DeltaDNAManager.LogTransaction(transactionArgs);
}
