using Api;
using Client;

namespace Tarsel.Analytics.Providers;

/// <summary>Event analytics provider. Starts when a player signs in, and merges the player's properties into the parameters of each event.</summary>
public sealed class DeltaDNAProvider : IAnalyticsProvider
{
    public override string ProviderName => ProviderTypes.DeltaDNA;

    public override void Init() { }

    public override void SetUserId(string userId)
    {
        _userId = userId;
        if (userId.Length == 0) return;
        // Does nothing if it is running already. After a change of accounts it starts again for the new player.
        DeltaDNAManager.InitSDK(userId);
        IsInitialized = true;
    }

    public override void LogEvent(string eventName, bool isRevenue, string? eventToken,
        Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters)
    {
        eventParameters.Append(userParameters);
        DeltaDNAManager.LogEvent(eventName, (eventParameters ?? userParameters) is { } merged ? new(merged) : null);
    }

    public override void LogRevenue(GameElement storeItem, UIInteractionData? via, IEnumerable<Reward>? rewards) =>
        DeltaDNAManager.LogIapTransaction(storeItem, via, rewards);
    public override void LogTransaction(TransactionArgs transactionArgs) => DeltaDNAManager.LogTransaction(transactionArgs);
}
