using Api;
using Client;
using Tarsel.Analytics.Providers;

namespace Tarsel.Analytics;

/// <summary>Keeps the event log of the signed-in player; what is told before he is known waits for him.</summary>
public static class DeltaDNAManager
{
    const string cachedSessionIdKey = "ddna_sess_id";
    const string kUserIdKey = "ddna_user_id";
    const int kCents = 100;

    static readonly EventLog sLog = new("events.log");
    static readonly Queue<DDNACachedEvent> cachedEvents = new();
    static bool isInitialized;
    static string ddnaUserId = "";
    static string sPlayerId = "", sSessionId = "";

    public static bool IsNewDDNAPlayer => ddnaUserId.Length == 0;

    public static string CachedSessionId
    {
        get => LocalStorage.Instance.GetStringOrDefault(cachedSessionIdKey);
        set => LocalStorage.Instance.SetString(cachedSessionIdKey, value);
    }

    public static void InitSDK(string playerId)
    {
        if (isInitialized) return;
        isInitialized = true;
        ddnaUserId = LocalStorage.Instance.GetStringOrDefault(kUserIdKey);
        LocalStorage.Instance.SetString(kUserIdKey, sPlayerId = playerId);
        App.Quitting += ForceUpload;
        GameActionManager.ApplicationActions.OnApplicationPause += OnApplicationPause;
        while (cachedEvents.TryDequeue(out var waiting)) LogEvent(waiting.EventName, waiting.Parameters);
        OnNewSession();
        TriggerDefaultEvents();
    }

    public static void StopSDK(bool clearData)
    {
        if (!isInitialized) return;
        ForceUpload();
        App.Quitting -= ForceUpload;
        GameActionManager.ApplicationActions.OnApplicationPause -= OnApplicationPause;
        isInitialized = false;
        if (!clearData) return;
        LocalStorage.Instance.DeleteKey(kUserIdKey);
        cachedEvents.Clear();
    }

    public static void LogEvent(string eventName, Dictionary<string, object?>? parameters)
    {
        if (isInitialized) sLog.Add(sPlayerId, eventName, parameters);
        else CacheEvent(eventName, parameters);
    }

    public static void CacheEvent(string eventName, Dictionary<string, object?>? parameters) => cachedEvents.Enqueue(new(eventName, parameters));

    public static void LogTransaction(TransactionArgs transactionArgs)
    {
        if (!isInitialized) return;
        LogEvent("transaction", AppendCommonParameters(new Dictionary<string, object?>
        {
            ["transactionName"] = transactionArgs.transactionName,
            ["transactionType"] = transactionArgs.transactionType,
            ["transactionID"] = Guid.NewGuid().ToString(),
            ["productsSpent"] = Products.From(transactionArgs.SpentProds),
            ["productsReceived"] = Products.From(transactionArgs.RecvdProds),
        }.WithAll(transactionArgs.parameters)));
    }

    /// <summary>A purchase for real money, at the price of the catalogue.</summary>
    public static void LogIapTransaction(GameElement storeItem, UIInteractionData? via, IEnumerable<Reward>? rewards)
    {
        if (storeItem.PriceInUSD <= 0) return;
        var told = new Dictionary<string, object?> { ["productID"] = storeItem.ProductId }
            .WithText("eventLocation", via?.eventLocation).WithText("uiAction", via?.uiAction).WithText("uiName", via?.uiName);
        string name = storeItem.Name.Trim().Replace(' ', '_'), type = storeItem.ItemType;
        string kind = Store.GetStoreItemById(storeItem.Id)?.GetAnalyticsKeyForItemType() ?? type;
        LogTransaction(new TransactionArgs
        {
            transactionName = GameAnalyticsEventTracker.IAPTransaction,
            transactionType = GameAnalyticsEventTracker.kRealMoney,
            SpentProds = [TransactionItem.GetTransactionCurrency(GameElementCurrencyType.USD,
                GameElementCurrencyType.USD, (float)Math.Round(storeItem.PriceInUSD * kCents), isReal: true)],
            RecvdProds = (type == "offer" ? RewardLines.From(rewards, GameAnalyticsEventTracker.kRealMoney) : null)
                ?? [new TransactionItem(name, kind, storeItem.PackContentQuantity, RewardLines.IsCurrency(type))],
            parameters = told,
        });
    }

    public static void LogLevelUp(LevelupRequest levelupRequest) => LogEvent("levelUp", AppendCommonParameters(new Dictionary<string, object?>
    {
        ["levelUpName"] = levelupRequest.LevelName,
        ["reward"] = new Dictionary<string, object?>
        {
            ["rewardName"] = levelupRequest.RewardName,
            ["rewardProducts"] = Products.From(levelupRequest.RecvdProds),
        },
    }.WithAll(levelupRequest.Parameters)));

    /// <summary>Nothing that was told is lost when the game ends now.</summary>
    public static void ForceUpload() => sLog.Flush();

    /// <summary>
    /// Nobody stands behind the log who could decide, so the answer is empty and every trial keeps its defaults. Before the start there is none.
    /// </summary>
    public static void RequestGameParameters(string DecisionPoint, Dictionary<string, object?>? gameparams, Action<Dictionary<string, object?>> callback)
    {
        if (!isInitialized) return;
        LogEvent("engagement", new Dictionary<string, object?> { ["decisionPoint"] = DecisionPoint }.WithAll(gameparams));
        callback([]);
    }

    public static Dictionary<string, object?>? GetCommonParameters() => GameAnalyticsEventTracker.Instance.GetBasicUserParametersDictionary();
    public static Dictionary<string, object?>? GetParameters(IEnumerable<string> keys) => GameAnalyticsEventTracker.Instance.GetParameterDictionary(keys);

    static void OnNewSession()
    {
        if (CachedSessionId.Length > 0) LogGameEndedEvent(CachedSessionId);
        CachedSessionId = sSessionId = Guid.NewGuid().ToString();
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
        LogEvent("gameStarted", AppendCommonParameters(new() { ["sessionID"] = sSessionId, ["clientVersion"] = TarselBuildInfo.CurrentVersionStr }));

    static void LogGameEndedEvent(string sessionId) =>
        LogEvent("gameEnded", AppendCommonParameters(new() { ["sessionID"] = sessionId, ["clientVersion"] = TarselBuildInfo.CurrentVersionStr })
            .WithAll(GetParameters(["sessionLength"])));

    static void OnApplicationPause(bool paused)
    {
        if (paused) ForceUpload();
    }

    static Dictionary<string, object?> AppendCommonParameters(Dictionary<string, object?> told) => told.WithAll(GetCommonParameters());

    readonly record struct DDNACachedEvent(string EventName, Dictionary<string, object?>? Parameters);
}
