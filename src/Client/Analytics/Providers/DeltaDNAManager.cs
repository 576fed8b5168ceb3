using Api;
using Client;
using Tarsel.Analytics.Providers;

namespace Tarsel.Analytics;

/// <summary>Writes the event log of the signed-in player. Events that come before the sign-in are queued.</summary>
public static class DeltaDNAManager
{
    const string cachedSessionIdKey = "ddna_sess_id";
    const string kUserIdKey = "ddna_user_id";
    const int kCentsPerDollar = 100;

    static readonly EventLog sLog = new("events.log");
    static readonly Queue<DDNACachedEvent> cachedEvents = new();
    static readonly PlayerOwned<Session?> sSession = new(() => null);

    /// <summary>True if this is the first session on this computer, or the first one since a change of accounts, which erases stored data.</summary>
    public static bool IsNewDDNAPlayer => sSession.Value is not { ddnaUserId.Length: > 0 };

    public static string CachedSessionId
    {
        get => LocalStorage.Instance.GetStringOrDefault(cachedSessionIdKey);
        set => LocalStorage.Instance.SetString(cachedSessionIdKey, value);
    }

    public static void InitSDK(string playerId)
    {
        if (sSession.Value != null) return;
        sSession.Value = new Session(playerId, previousPlayerId: LocalStorage.Instance.GetStringOrDefault(kUserIdKey));
        LocalStorage.Instance.SetString(kUserIdKey, playerId);
        while (cachedEvents.TryDequeue(out var cachedEvent)) LogEvent(cachedEvent.EventName, cachedEvent.Parameters);
        OnNewSession();
        TriggerDefaultEvents();
    }

    public static void StopSDK(bool clearData)
    {
        if (sSession.Value == null) return;
        // This also disposes of the session, which writes the pending events.
        sSession.Value = null;
        if (!clearData) return;
        LocalStorage.Instance.DeleteKey(kUserIdKey);
        cachedEvents.Clear();
    }

    public static void LogEvent(string eventName, Dictionary<string, object?>? parameters)
    {
        if (sSession.Value is { } session) sLog.Add(session.PlayerId, eventName, parameters);
        else CacheEvent(eventName, parameters);
    }

    public static void CacheEvent(string eventName, Dictionary<string, object?>? parameters) => cachedEvents.Enqueue(new(eventName, parameters));

    /// <summary>Logs a transaction. Before the sign-in it is dropped, while other events are queued.</summary>
    public static void LogTransaction(TransactionArgs transactionArgs)
    {
        if (sSession.Value == null) return;
        var parameters = new Dictionary<string, object?>
        {
            ["transactionName"] = transactionArgs.transactionName,
            ["transactionType"] = transactionArgs.transactionType,
            ["transactionID"] = Guid.NewGuid().ToString(),
            ["productsSpent"] = Products.From(transactionArgs.SpentProds),
            ["productsReceived"] = Products.From(transactionArgs.RecvdProds),
        }.AddAll(transactionArgs.parameters);
        LogEvent("transaction", AppendCommonParameters(parameters));
    }

    /// <summary>Logs a purchase for real money, at the price from the catalogue. Ignores items without such a price.</summary>
    public static void LogIapTransaction(GameElement storeItem, UIInteractionData? via, IEnumerable<Reward>? rewards)
    {
        if (storeItem.PriceInUSD <= 0) return;
        var eventParameters = new Dictionary<string, object?> { ["productID"] = storeItem.ProductId }
            .AddText("eventLocation", via?.eventLocation).AddText("uiAction", via?.uiAction).AddText("uiName", via?.uiName);
        float cents = (float)Math.Round(storeItem.PriceInUSD * kCentsPerDollar);
        var price = TransactionItem.GetTransactionCurrency(name: GameElementCurrencyType.USD, type: GameElementCurrencyType.USD, cents, isReal: true);
        LogTransaction(new TransactionArgs
        {
            transactionName = GameAnalyticsEventTracker.IAPTransaction,
            transactionType = GameAnalyticsEventTracker.kRealMoney,
            SpentProds = [price],
            RecvdProds = GetPurchasedItems(storeItem, rewards),
            parameters = eventParameters,
        });
    }

    /// <summary>The rewards of an offer, or the bought item itself.</summary>
    static List<TransactionItem> GetPurchasedItems(GameElement storeItem, IEnumerable<Reward>? rewards)
    {
        string type = storeItem.ItemType;
        if (type == "offer" && RewardItems.From(rewards, GameAnalyticsEventTracker.kRealMoney) is { } items) return items;
        string name = storeItem.Name.Trim().Replace(' ', '_');
        string kind = Store.GetStoreItemById(storeItem.Id)?.GetAnalyticsKeyForItemType() ?? type;
        return [new TransactionItem(name, kind, storeItem.PackContentQuantity, RewardItems.IsCurrency(type))];
    }

    public static void LogLevelUp(LevelupRequest levelupRequest)
    {
        var parameters = new Dictionary<string, object?>
        {
            ["levelUpName"] = levelupRequest.LevelName,
            ["reward"] = new Dictionary<string, object?>
            {
                ["rewardName"] = levelupRequest.RewardName,
                ["rewardProducts"] = Products.From(levelupRequest.RecvdProds),
            },
        }.AddAll(levelupRequest.Parameters);
        LogEvent("levelUp", AppendCommonParameters(parameters));
    }

    /// <summary>Writes pending events to the log file.</summary>
    public static void ForceUpload() => sLog.Flush();

    /// <summary>
    /// Logs the request and calls back with an empty response: no service decides about A/B
    /// tests, so they keep their defaults. Before a player has signed in, nothing happens.
    /// </summary>
    public static void RequestGameParameters(string DecisionPoint, Dictionary<string, object?>? gameparams, Action<Dictionary<string, object?>> callback)
    {
        if (sSession.Value == null) return;
        LogEvent("engagement", new Dictionary<string, object?> { ["decisionPoint"] = DecisionPoint }.AddAll(gameparams));
        callback([]);
    }

    public static Dictionary<string, object?>? GetCommonParameters() => GameAnalyticsEventTracker.Instance.GetBasicUserParametersDictionary();
    public static Dictionary<string, object?>? GetParameters(IEnumerable<string> keys) => GameAnalyticsEventTracker.Instance.GetParameterDictionary(keys);

    /// <summary>Stores the id of the new session. Before that, logs the end of the last one, since nothing is logged when the game quits.</summary>
    static void OnNewSession()
    {
        if (CachedSessionId.Length > 0) LogGameEndedEvent(CachedSessionId);
        CachedSessionId = sSession.Value!.Id;
    }

    static void TriggerDefaultEvents()
    {
        if (IsNewDDNAPlayer) LogClientDeviceEvent();
        LogGameStartedEvent();
    }

    static void LogClientDeviceEvent() => LogEvent("clientDevice", AppendCommonParameters(new()
    {
        ["deviceName"] = TarselDeviceInfo.DeviceName,
        ["deviceType"] = TarselDeviceInfo.DeviceType,
        ["hardwareVersion"] = TarselDeviceInfo.HardwareVersion,
        ["manufacturer"] = TarselDeviceInfo.Manufacturer,
        ["operatingSystem"] = TarselDeviceInfo.OperatingSystem,
        ["operatingSystemVersion"] = TarselDeviceInfo.OperatingSystemVersion,
        ["userLanguage"] = TarselDeviceInfo.CurrentLanguageCode(),
        ["timezoneOffset"] = TarselDeviceInfo.GetCurrentTimezoneOffset(),
    }));

    static void LogGameStartedEvent() =>
        LogEvent("gameStarted", AppendCommonParameters(new() { ["sessionID"] = sSession.Value!.Id, ["clientVersion"] = TarselBuildInfo.CurrentVersionStr }));

    static void LogGameEndedEvent(string sessionId) =>
        LogEvent("gameEnded", AppendCommonParameters(new() { ["sessionID"] = sessionId, ["clientVersion"] = TarselBuildInfo.CurrentVersionStr })
            .AddAll(GetParameters(["sessionLength"])));

    static Dictionary<string, object?> AppendCommonParameters(Dictionary<string, object?> eventParameters) => eventParameters.AddAll(GetCommonParameters());

    /// <summary>Analytics session of one player.</summary>
    sealed class Session : IDisposable
    {
        public readonly string Id = Guid.NewGuid().ToString();
        public readonly string PlayerId;

        /// <summary>Id of the player who had the previous session; empty if none was stored.</summary>
        public readonly string ddnaUserId;

        /// <param name="previousPlayerId">Stored id of the player who had the last session; empty if there was none or the account has changed since.</param>
        public Session(string playerId, string previousPlayerId)
        {
            PlayerId = playerId;
            ddnaUserId = previousPlayerId;
            GameActionManager.ApplicationActions.OnApplicationPause += OnApplicationPause;
        }

        public void Dispose()
        {
            ForceUpload();
            GameActionManager.ApplicationActions.OnApplicationPause -= OnApplicationPause;
        }

        static void OnApplicationPause(bool paused)
        {
            if (paused) ForceUpload();
        }
    }

    readonly record struct DDNACachedEvent(string EventName, Dictionary<string, object?>? Parameters);
}
