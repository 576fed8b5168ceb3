using Api;
using Client;

namespace Tarsel.Analytics;

/// <summary>Callbacks between <see cref="GameAnalyticsManager"/>, which raises them, and the listener that forwards events to the providers.</summary>
public static class GameAnalyticEvents
{
    public delegate void LogEventDel(string appCode, string eventName,
        Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters);
    public delegate void LogRevenueDel(string appCode, GameElement storeItem, IEnumerable<Reward>? rewards,
        Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters);

    public static Action? OnInit;
    public static LogEventDel? OnLogEvent;

    /// <summary>Gets the player's id, and whether they are a tester.</summary>
    public static Action<string, bool>? OnSetUser;
    public static Action<TransactionArgs>? OnTransactionEvent;
    public static LogRevenueDel? OnLogRevenue;
}
