using Client;

namespace Tarsel.Analytics;

/// <summary>Tells what the player does, in the game's own words, and keeps the counts of his sessions and matches.</summary>
public sealed class GameAnalyticsEventTracker : Component
{
    const int kFirstMatches = 3;

    static GameAnalyticsEventTracker? sInstance;

    public static GameAnalyticsEventTracker Instance =>
        sInstance.IsAlive() ? sInstance : sInstance = Scenes.Find<GameAnalyticsEventTracker>() ?? new Node(nameof(GameAnalyticsEventTracker)) { Lasts = true }.Add<GameAnalyticsEventTracker>();

    protected override void OnCreated()
    {
        sInstance = this;
        GameActionManager.SDKActions.OnPlayerLoggedIn += OnPlayerLoggedIn;
    }

    protected override void OnDestroyed() => GameActionManager.SDKActions.OnPlayerLoggedIn -= OnPlayerLoggedIn;

    /// <summary>Once for each start of the game.</summary>
    public void StartTracking()
    {
        long now = Util.CurrentUTCTimestamp;
        if (AnalyticsParameterTracking.FirstLaunchTimeStamp == 0) AnalyticsParameterTracking.FirstLaunchTimeStamp = now;
        AnalyticsParameterTracking.BackgroundTimeStamp = 0;
        if (AnalyticsParameterTracking.InstallTimeStamp == 0)
        {
            AnalyticsParameterTracking.InstallTimeStamp = AnalyticsParameterTracking.PrevSessTimeStamp = now;
            GameAnalyticsManager.LogEvent("firstLaunch");
        }
        AnalyticsParameterTracking.GameStartTimeStamp = now;
        AnalyticsParameterTracking.StartSession();
    }

    public void LogFTUEFunnel(string step, Dictionary<string, object?>? additional = null) => GameAnalyticsManager.LogEvent("ftue", With(additional, "ftueStep", step));

    public void LogFTUESkip(string step) => LogEventWithBasicParameters("ftue_skip", With(null, "ftueStep", step));

    public void LogFTUEMatchFlow(string step)
    {
        if (AnalyticsParameterTracking.TotalMatchesEnded <= kFirstMatches) LogEventWithBasicParameters("ftuematchFlow", With(null, "matchFlowStepName", step));
    }

    public void LogMatchStarted(Dictionary<string, object?> told)
    {
        GameAnalyticsManager.LogEvent("matchStarted", told);
        AnalyticsParameterTracking.CountMatchStart();
    }

    public void LogMatchEnded(MatchStatus status, Dictionary<string, object?> told)
    {
        GameAnalyticsManager.LogEvent("matchSummary", told);
        AnalyticsParameterTracking.CountMatchEnd(status);
    }

    public void LogUIButtonTapEvents(string button, string place, string? more = null)
    {
        var told = With(null, "event_location", place);
        if (!string.IsNullOrEmpty(more)) told["custom_attrib_1"] = more;
        LogEventWithBasicParameters($"UI_{button}", told);
    }

    public void LogUIInteractionEvent(string action, string place, string name, string type) =>
        LogEventWithBasicParameters("uiInteraction", new() { ["uiAction"] = action, ["uiLocation"] = place, ["uiName"] = name, ["uiType"] = type });

    /// <summary>Goods that changed hands: what for, what was given, what was got.</summary>
    public void LogTransaction(string type, string name, IEnumerable<(string Id, int Amount)> spent, IEnumerable<(string Id, int Amount)> received) =>
        LogEventWithBasicParameters("transaction", new()
        {
            ["transactionType"] = type, ["transactionName"] = name, ["productsSpent"] = List(spent), ["productsReceived"] = List(received),
        });

    public void LogEventWithBasicParameters(string eventName, Dictionary<string, object?>? told) => GameAnalyticsManager.LogEventWithBasicParameters(eventName, told);

    protected override void OnPaused(bool paused)
    {
        GameActionManager.ApplicationActions.OnApplicationPause?.Invoke(paused);
        if (paused) AnalyticsParameterTracking.SaveTime();
    }

    protected override void OnQuit() => AnalyticsParameterTracking.SaveTime();

    void OnPlayerLoggedIn(string playerId, string playerName, bool didCreate, bool isTester) => GameAnalyticsManager.SetUser(playerId);

    static string List(IEnumerable<(string Id, int Amount)> goods) => string.Join(", ", goods.Select(item => $"{item.Id} x{item.Amount}"));

    static Dictionary<string, object?> With(Dictionary<string, object?>? told, string key, object? value) => new(told ?? []) { [key] = value };
}
