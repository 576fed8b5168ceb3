using Tarsel.Analytics.Providers;

namespace Tarsel.Analytics;

/// <summary>Leaves a mark in the attribution log for each purchase and each match that ended, and tells whoever listens.</summary>
public sealed class AdjustManager
{
    /// <summary>The names of the two marks.</summary>
    public const string ADJUST_PURCHASE_EVENT_TOKEN = "qvbuy1", ADJUST_ROUND_END_EVENT_TOKEN = "qvend1";

    const string GAME_CODE = "ostra", TYPE_FIELD = "TYPE", CURRVAL_FIELD = "CURRVALUE", IAP_PACK_FIELD = "IAP_PACK";

    static readonly EventLog sLog = new("attribution.log");

    public static AdjustManager Instance => field ??= new();

    public bool IsInitialized { get; private set; }

    /// <summary>A mark was left, with what it says.</summary>
    public event Action<string, Dictionary<string, object?>>? OnAdjustEvtLogged;

    /// <summary>The same for a purchase.</summary>
    public event Action<Dictionary<string, object?>>? OnAdjustRevEvtLogged;

    public void Init(Action<string, Dictionary<string, object?>>? onEvtLogged, Action<Dictionary<string, object?>>? onRevEvtLogged)
    {
        IsInitialized = true;
        AddListeners(onEvtLogged, onRevEvtLogged);
    }

    /// <summary>Whoever listens already hears each mark once all the same.</summary>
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
        var told = new Dictionary<string, object?>
        {
            [AdjParameter(TYPE_FIELD)] = iapType,
            [AdjParameter(CURRVAL_FIELD)] = defaultPrice,
            [AdjParameter(IAP_PACK_FIELD)] = productId,
        };
        Log(ADJUST_PURCHASE_EVENT_TOKEN, told);
        OnAdjustRevEvtLogged?.Invoke(told);
    }

    public void LogRoundEndEvent() => LogEvent(ADJUST_ROUND_END_EVENT_TOKEN);

    public void LogEvent(string evtToken)
    {
        Log(evtToken, []);
        OnAdjustEvtLogged?.Invoke(evtToken, []);
    }

    /// <summary>With the game before it, as marks of several games may meet.</summary>
    public static string AdjParameter(string baseParam) => $"{GAME_CODE}_{baseParam}";

    static void Log(string mark, Dictionary<string, object?> told)
    {
        sLog.Add("", mark, told);
        sLog.Flush();
    }
}
