/*
 * Collects session marks, events and purchases in one EventLog under the current player id, and
 * flushes it when the app pauses or quits. Events and purchases are added even before Init;
 * session marks are not.
 */
using Api;
using Client;

namespace Tarsel.Analytics.Providers;

/// <summary>Product analytics provider. Writes the events that it receives, with the player's properties, to its own log.</summary>
public sealed class AmplitudeProvider : IAnalyticsProvider
{
    readonly EventLog mLog = new("product.log");

    public override string ProviderName => ProviderTypes.Amplitude;
    public override bool CanLogTesterRevenue => false;

    public override void Init()
    {
        // A second pass would log another session start and subscribe the handlers twice.
        if (IsInitialized) return;
        // Must precede the next call, since LogCustom drops session marks while this is false.
        IsInitialized = true;
        LogCustom(CustomMethods.StartSession, eventParameters: null, userParameters: null);
        App.Paused += _ => mLog.Flush();
        App.Quitting += () =>
        {
            LogCustom(CustomMethods.EndSession, eventParameters: null, userParameters: null);
            mLog.Flush();
        };
    }

    public override void LogCustom(string methodName, Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters)
    {
        string method = methodName.ToLowerInvariant();
        // The pattern covers both names, so IsInitialized guards the end mark as well as the
        // start.
        if (IsInitialized && method is CustomMethods.StartSession or CustomMethods.EndSession) mLog.Add(_userId, method, parameters: null);
    }

    /// <summary>
    /// Separate keys keep a name that occurs in both dictionaries from clashing.
    /// </summary>
    public override void LogEvent(string eventName, bool isRevenue, string? eventToken,
        Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters) =>
        mLog.Add(_userId, eventName, new() { ["event"] = eventParameters, ["user"] = userParameters });

    public override void LogRevenue(GameElement storeItem, UIInteractionData? via, IEnumerable<Reward>? rewards) =>
        mLog.Add(_userId, "revenue", new()
        {
            ["productId"] = storeItem.ProductId,
            ["quantity"] = storeItem.Quantity,
            ["price"] = storeItem.PriceInUSD,
        });

    /// <summary>The method names that <see cref="LogCustom"/> accepts. It ignores all others.</summary>
    public static class CustomMethods
    {
        /// <summary>
        /// Must stay lower case, because LogCustom lowers the given name before comparing.
        /// </summary>
        public const string StartSession = "startsession", EndSession = "endsession";
    }
}
