using System.Globalization;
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

    /// <summary>What only this one understands.</summary>
    public virtual void LogCustom(string methodName, Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters) { }
    public virtual void LogRevenue(GameElement storeItem, UIInteractionData? via, IEnumerable<Reward>? rewards) { }
    public virtual void LogTransaction(TransactionArgs transactionArgs) { }

    /// <summary>All values as words.</summary>
    public static Dictionary<string, string>? ConvertToStringDictionary(Dictionary<string, object?>? map) =>
        map?.ToDictionary(pair => pair.Key, pair => Convert.ToString(pair.Value, CultureInfo.InvariantCulture) ?? "");

    public static Dictionary<string, object?>? ConvertToObjectDictionary(Dictionary<string, string>? map) =>
        map?.ToDictionary(pair => pair.Key, object? (pair) => pair.Value);

    public override string ToString() => $"[IAnalyticsProvider: ProviderName={ProviderName}, IsInitialized={IsInitialized}]";
}
