/*
 * Defines the calls with which GameAnalyticsEventListener drives a provider. A subclass must
 * supply a name and LogEvent; the other calls only store state or do nothing until overridden. The
 * name has to equal a ProviderType in the settings whose entry is active, or the listener skips
 * the provider.
 */
using System.Globalization;
using Api;
using Client;

namespace Tarsel.Analytics;

/// <summary>Base class for receivers of analytics events.</summary>
public abstract class IAnalyticsProvider
{
    protected string _userId = "";

    public abstract string ProviderName { get; }
    /// <summary>
    /// HandleLogRevenue asks this only for testers; false keeps their purchases out of the
    /// provider.
    /// </summary>
    public virtual bool CanLogTesterRevenue => true;
    public bool IsInitialized { get; protected set; }

    public virtual void Init() => IsInitialized = true;
    public virtual void SetUserId(string userId) => _userId = userId;
    public abstract void LogEvent(string eventName, bool isRevenue, string? eventToken,
        Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters);

    /// <summary>Logs something that only some providers support, such as the start of a session. Others ignore it.</summary>
    public virtual void LogCustom(string methodName, Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters) { }
    public virtual void LogRevenue(GameElement storeItem, UIInteractionData? via, IEnumerable<Reward>? rewards) { }
    public virtual void LogTransaction(TransactionArgs transactionArgs) { }

    /// <summary>
    /// The invariant culture makes 1.5 become "1.5" in every locale. A null value becomes an empty
    /// string, while a null map stays null.
    /// </summary>
    public static Dictionary<string, string>? ConvertToStringDictionary(Dictionary<string, object?>? map) =>
        map?.ToDictionary(pair => pair.Key, pair => Convert.ToString(pair.Value, CultureInfo.InvariantCulture) ?? "");

    public static Dictionary<string, object?>? ConvertToObjectDictionary(Dictionary<string, string>? map) =>
        map?.ToDictionary(pair => pair.Key, object? (pair) => pair.Value);

    public override string ToString() => $"[IAnalyticsProvider: ProviderName={ProviderName}, IsInitialized={IsInitialized}]";
}
