using Tarsel.Analytics.Providers;

namespace Tarsel.Analytics;

/// <summary>Writes purchases and the ends of matches to the attribution log, and notifies listeners.</summary>
public sealed class AdjustManager
{
    /// <summary>Tokens of the events for a purchase and for the end of a match.</summary>
    public const string ADJUST_PURCHASE_EVENT_TOKEN = "qvbuy1", ADJUST_ROUND_END_EVENT_TOKEN = "qvend1";

    const string GAME_CODE = "ostra", TYPE_FIELD = "TYPE", CURRVAL_FIELD = "CURRVALUE", IAP_PACK_FIELD = "IAP_PACK";

    static readonly EventLog sLog = new("attribution.log");

    public static AdjustManager Instance => field ??= new();

    public bool IsInitialized { get; private set; }

    /// <summary>Raised with token and parameters when an event other than a purchase has been logged.</summary>
    public event Action<string, Dictionary<string, object?>>? OnAdjustEvtLogged;

    /// <summary>Raised with the parameters when a purchase has been logged.</summary>
    public event Action<Dictionary<string, object?>>? OnAdjustRevEvtLogged;

    public void Init(Action<string, Dictionary<string, object?>>? onEvtLogged, Action<Dictionary<string, object?>>? onRevEvtLogged)
    {
        IsInitialized = true;
        AddListeners(onEvtLogged, onRevEvtLogged);
    }

    /// <summary>Adds listeners. One that was added before is still called only once.</summary>
    public void AddListeners(Action<string, Dictionary<string, object?>>? onEvtLogged, Action<Dictionary<string, object?>>? onRevEvtLogged)
    {
        RemoveListeners(onEvtLogged, onRevEvtLogged);
        OnAdjustEvtLogged += onEvtLogged;
        OnAdjustRevEvtLogged += onRevEvtLogged;
    }

    public void RemoveListeners(Action<string, Dictionary<string, object?>>? onEvtLogged, Action<Dictionary<string, object?>>? onRevEvtLogged)
    {
        OnAdjustEvtLogged -= onEvtLogged;
        OnAdjustRevEvtLogged -= onRevEvtLogged;
    }

    public void LogInappPurchase(double defaultPrice, string productId, string iapType)
    {
        var parameters = new Dictionary<string, object?>
        {
            [AdjParameter(TYPE_FIELD)] = iapType,
            [AdjParameter(CURRVAL_FIELD)] = defaultPrice,
            [AdjParameter(IAP_PACK_FIELD)] = productId,
        };
        Log(ADJUST_PURCHASE_EVENT_TOKEN, parameters);
        OnAdjustRevEvtLogged?.Invoke(parameters);
    }

    public void LogRoundEndEvent() => LogEvent(ADJUST_ROUND_END_EVENT_TOKEN);

    public void LogEvent(string evtToken)
    {
        Log(evtToken, []);
        OnAdjustEvtLogged?.Invoke(evtToken, []);
    }

    /// <summary>Name of a parameter with the game's prefix.</summary>
    public static string AdjParameter(string baseParam) => $"{GAME_CODE}_{baseParam}";

    static void Log(string eventToken, Dictionary<string, object?> parameters)
    {
        sLog.Add(userId: "", eventToken, parameters);
        sLog.Flush();
    }
}
