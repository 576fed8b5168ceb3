using Api;
using Client;

namespace Tarsel.Analytics;

/// <summary>Entry point through which events, purchases and transactions reach the analytics providers.</summary>
public static class GameAnalyticsManager
{
    /// <summary>Parameter of a purchase that holds the <see cref="UIInteractionData"/> of the place where the purchase started.</summary>
    public const string kViaKey = "via";

    static readonly GameAnalyticsEventListener sListener;

    /// <summary>The entries of the event table, by event name.</summary>
    public static IReadOnlyDictionary<string, AnalyticsEvent> EVENTS => sListener.Events;

    // Makes sure that there is a listener before the first event.
    static GameAnalyticsManager()
    {
        sListener = GameAnalyticsEventListener.Instance;
        GameAnalyticEvents.OnInit?.Invoke();
    }

    public static void InitGame(string appCode, Func<string, string, object?>? paramConverter, Dictionary<string, object?>? commonEvtParams) =>
        sListener.AddListener(appCode, commonEvtParams, paramConverter);

    public static void SetUser(string userId, bool isTester) => GameAnalyticEvents.OnSetUser?.Invoke(userId, isTester);

    public static void LogEvent(string appCode, string eventName) => LogEvent(appCode, eventName, eventParameters: [], userParameters: null);

    public static void LogEvent(string productName, string eventName, string key, object? value) =>
        LogEvent(productName, eventName, new() { [key] = value }, userParameters: null);

    public static void LogAnalyticsEvent(string eventName, Dictionary<string, object?>? eventParameters) =>
        LogEvent(AnalyticsConstants.AppProductCode, eventName, eventParameters, userParameters: null);

    public static void LogAnalyticsEvent(string eventName, string key, object? value) => LogEvent(AnalyticsConstants.AppProductCode, eventName, key, value);

    /// <summary>
    /// Logs an event, and adds the parameters that the event table lists for it. If <paramref name="eventParameters"/> is null, only those about the player
    /// are added.
    /// </summary>
    public static void LogEvent(string appCode, string eventName, Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters) =>
        GameAnalyticEvents.OnLogEvent?.Invoke(appCode, eventName, eventParameters, userParameters);

    public static void LogEventWithBasicParameters(string appCode, string eventName, Dictionary<string, object?>? eventParameters)
    {
        var basic = GetBasicParameterDictionary(fetchUserParams: false);
        if (eventParameters is null) eventParameters = basic;
        // An event with an empty dictionary is logged without the basic parameters.
        else if (eventParameters.Count > 0) eventParameters.AddAll(basic);
        LogEvent(appCode, eventName, eventParameters, GetBasicParameterDictionary(fetchUserParams: true));
    }

    public static void LogRevenue(string appCode, GameElement storeItem, IEnumerable<Reward>? rewards,
        Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters) =>
        GameAnalyticEvents.OnLogRevenue?.Invoke(appCode, storeItem, rewards, eventParameters, userParameters);

    public static void LogTransaction(TransactionArgs transactionArgs) => GameAnalyticEvents.OnTransactionEvent?.Invoke(transactionArgs);

    public static Dictionary<string, object?>? GetBasicParameterDictionary(bool fetchUserParams) => sListener.GetBasicParameterDictionary(fetchUserParams);
    public static Dictionary<string, object?>? GetParameterDictionary(IEnumerable<string>? keys) => sListener.GetParameterDictionary(keys);
}
