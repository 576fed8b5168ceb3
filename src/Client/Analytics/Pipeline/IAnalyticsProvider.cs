using Api;
using Client;

namespace Tarsel.Analytics;

/// <summary>Somebody who is told what happens in the game.</summary>
public abstract class IAnalyticsProvider
{
    protected string _userId = "";

    public abstract string ProviderName { get; }
    public virtual bool CanLogTesterRevenue => true;
    public bool IsInitialized { get; protected set; }

    public virtual void Init() => IsInitialized = true;
    public virtual void SetUserId(string userId) => _userId = userId;
    public abstract void LogEvent(string eventName, bool isRevenue, string? eventToken,
        Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters);
    public virtual void LogRevenue(GameElement storeItem, UIInteractionData? via, IEnumerable<Reward>? rewards) { }
    public virtual void LogTransaction(TransactionArgs transactionArgs) { }

    public override string ToString() => $"[IAnalyticsProvider: ProviderName={ProviderName}, IsInitialized={IsInitialized}]";
}
