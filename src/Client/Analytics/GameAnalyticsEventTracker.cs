/*
 * Turns what happens in the game into named events with a dictionary of parameters, and hands them
 * to GameAnalyticsManager. Callers use the Log methods, while purchases, logins and changes of
 * focus arrive through handlers that are attached in OnCreated and detached in OnDestroyed. Some
 * methods use plain LogEvent, others LogEventWithBasicParameters, and methods that also keep a
 * match counter raise it before they log. StartTracking has to run before pause, loss of focus or
 * quit can save the session, since _IsInitialized guards that path.
 */
using Api;
using Client;
using Tarsel.Core;

namespace Tarsel.Analytics;

/// <summary>Logs the game's analytics events.</summary>
public sealed class GameAnalyticsEventTracker : Component
{
    public const string IAPTransaction = "IAP";
    public const string IGPTransaction = "IGP";
    public const string DailyLoginTransaction = "Daily_Login";
    public const string ReferralTransaction = "Referral_Reward";
    public const string DailyMissionsTransaction = "Daily_Missions";
    public const string WeeklyMissionsTransaction = "Weekly_Missions";
    public const string AdRewardsTransaction = "Ad_Rewards";
    public const string ConversionTransaction = "Conversion";
    public const string LevelupTransaction = "Level_Up";

    /// <summary>Types of a transaction: within the game, or for real money.</summary>
    public const string kInGame = "IG", kRealMoney = "PURCHASE";

    const string appCode = AnalyticsConstants.AppProductCode;
    const string ftue_skip = "ftue_skip";
    const string ftue_funnel = "ftue";
    const string first_launch = "firstLaunch";
    const string match_started = "matchStarted";
    /// <summary>
    /// The text is what gets sent, and it can differ from the name of the constant. Changing it
    /// starts a different event for whoever reads the log.
    /// </summary>
    internal const string match_ended = "matchSummary";
    const string iap_purchase_fail = "iapPurchaseFail";
    const string gameCreated = "gameCreated";
    const string ftue_completed = "FTUE_COMPLETED";
    const string inter_ad_watched = "inter_ad_watched";
    const string incent_ad_watched = "incent_ad_watched";
    const string game_setting_changed = "gameSettingsChange";
    const int kFirstMatches = 3;

    static GameAnalyticsEventTracker? sInstance;

    /// <summary>
    /// Set once by StartTracking and not reset. Until then nothing of the session is saved or
    /// resumed.
    /// </summary>
    bool _IsInitialized;

    /// <summary>
    /// What FindOrMake returns is stored again, so later calls pass the known instance in.
    /// </summary>
    public static GameAnalyticsEventTracker Instance => sInstance = Singletons.FindOrMake(sInstance, lasts: true);

    protected override void OnCreated()
    {
        // Also covers a tracker that was created by other means than Instance.
        sInstance = this;
        // Each handler attached here needs its counterpart in OnDestroyed. Otherwise the event
        // would keep a destroyed tracker alive, and a purchase would be logged by it too.
        PurchaseManager.OnIAPPurchaseSuccesful += OnPurchaseSuccessful;
        PurchaseManager.OnIAPPurchaseFail += OnPurchaseFail;
        GameActionManager.SDKActions.OnPlayerLoggedIn += OnPlayerLoggedIn;
        App.Focused += OnFocused;
    }

    protected override void OnDestroyed()
    {
        PurchaseManager.OnIAPPurchaseSuccesful -= OnPurchaseSuccessful;
        PurchaseManager.OnIAPPurchaseFail -= OnPurchaseFail;
        GameActionManager.SDKActions.OnPlayerLoggedIn -= OnPlayerLoggedIn;
        App.Focused -= OnFocused;
    }

    /// <param name="paramConverter">Returns the value of a parameter. If it returns null, the common <see cref="EventParameterMapping"/> is used.</param>
    public void StartTracking(Func<string, string, object?>? paramConverter)
    {
        // A repeated call loads the table of events only if that has failed before.
        GameAnalyticsManager.InitGame(appCode, GetValue, commonEvtParams: null);
        // A repeated call stops here, so the session source, the launch and the first-launch event
        // are handled once for this tracker.
        if (_IsInitialized) return;
        _IsInitialized = true;
        // The session counts as started from the home screen, unless a link or notification has already set another source.
        AnalyticsParameterTracking.SetSessionSrc("");
        AnalyticsParameterTracking.AddGameToCohortList(appCode);
        // Has to come before the first-launch event, because its result decides whether that event
        // is logged.
        bool isFirstLaunch = PlaySessions.TriggerGameLaunch();
        if (isFirstLaunch) LogFirstLaunch();

        // Only null makes the lookup go on to the common mapping. A converter that returns 0,
        // false or an empty text has given an answer, and that is used.
        object? GetValue(string app, string name) => paramConverter?.Invoke(app, name) ?? EventParameterMapping.GetParameterValue(app, name);
    }

    public void SetUser(string userId, bool isTester)
    {
        // The manager learns of the user first, so that the event below is logged when the user is
        // already set.
        GameAnalyticsManager.SetUser(userId, isTester);
        LogEvent("DeltaDNA", With(GetBasicUserParametersDictionary(), "deltadna_user_id", userId));
    }

    public void CheckAndLogTimeSpent() => PlaySessions.CheckAndLogTimeSpent();

    /// <summary>
    /// The result may be null. With accepts that and starts from an empty dictionary.
    /// </summary>
    public Dictionary<string, object?>? GetBasicUserParametersDictionary() => GameAnalyticsManager.GetBasicParameterDictionary(fetchUserParams: true);
    public Dictionary<string, object?>? GetParameterDictionary(IEnumerable<string> keys) => GameAnalyticsManager.GetParameterDictionary(keys);

    /// <summary>
    /// Sends the parameters as given and no user parameters. Use LogEventWithBasicParameters for
    /// events that should carry the usual values as well.
    /// </summary>
    public void LogEvent(string eventName, Dictionary<string, object?>? eventParameters) =>
        GameAnalyticsManager.LogEvent(appCode, eventName, eventParameters, userParameters: null);

    public void LogEventWithBasicParameters(string eventName, Dictionary<string, object?>? eventParameters) =>
        GameAnalyticsManager.LogEventWithBasicParameters(appCode, eventName, eventParameters);

    /// <summary>
    /// The step is set last, so it replaces a "ftueStep" that the caller may have put into
    /// additionalParams.
    /// </summary>
    public void LogFTUEFunnel(string ftueStepName, Dictionary<string, object?>? additionalParams = null) =>
        LogEvent(ftue_funnel, With(additionalParams, "ftueStep", ftueStepName));

    public void LogFTUESkip(string ftueStepName, Dictionary<string, object?>? additionalParams = null) =>
        LogEventWithBasicParameters(ftue_skip, With(additionalParams, "ftueStep", ftueStepName));

    public void LogFTUEMatchFlow(string ftueStepName, Dictionary<string, object?>? additionalParams = null)
    {
        // Counts of 0 to 3 pass and 4 does not. Abandoned matches are not part of
        // TotalMatchesEnded, so leaving a match does not use up one of these.
        if (AnalyticsParameterTracking.TotalMatchesEnded <= kFirstMatches)
            LogEventWithBasicParameters("ftuematchFlow", With(additionalParams, "matchFlowStepName", ftueStepName));
    }

    public void LogFTUECompleted(Dictionary<string, object?>? additionalParams) => LogEvent(ftue_completed, additionalParams);

    public void LogMatchStarted(Dictionary<string, object?>? eventParams)
    {
        // Counted before logging, so that a value read from the counter while the event is put
        // together includes this match.
        AnalyticsParameterTracking.updateMatchesStarted(amt: 1);
        LogEvent(match_started, eventParams);
    }

    public void LogMatchRoundStarted(Dictionary<string, object?>? eventParams) => LogEventWithBasicParameters("matchRoundStarted", eventParams);
    public void LogMatchRoundEnded(Dictionary<string, object?>? eventParams) => LogEventWithBasicParameters("matchRoundSummary", eventParams);

    public void LogMatchEnded(MatchStatus matchStatus, Dictionary<string, object?>? eventParams)
    {
        // As at the start of a match, the counter comes first and the event second.
        AnalyticsParameterTracking.updateTotalMatchesForStatus(matchStatus, amt: 1);
        // Despite its name, this counter is for won matches only.
        if (matchStatus == MatchStatus.Won) AnalyticsParameterTracking.updateTotalMatchesInSess(amt: 1);
        LogEvent(match_ended, eventParams);
    }

    /// <summary>
    /// Leaving sends the same summary event as a finished match. Only the counter differs, and the
    /// one for won matches stays as it is.
    /// </summary>
    public void LogMatchLeave(Dictionary<string, object?>? eventParams) => LogMatchEnded(MatchStatus.Abandoned, eventParams);

    public void LogInterWatched() => LogEvent(inter_ad_watched, []);
    public void LogIncentAdWatched() => LogEvent(incent_ad_watched, []);

    /// <summary>
    /// Here additionalParams win: AddAll replaces mainEventName or failedReason if the caller gives
    /// the same keys. In methods built on With it is the other way round.
    /// </summary>
    public void LogFailedEvent(string mainEventName, string failedReason, Dictionary<string, object?>? additionalParams) =>
        LogEventWithBasicParameters("failedEvents",
            new Dictionary<string, object?> { ["mainEventName"] = mainEventName, ["failedReason"] = failedReason }.AddAll(additionalParams));

    public void LogGameSettingChangedEvents(Dictionary<string, object?>? eventParams) => LogEventWithBasicParameters(game_setting_changed, eventParams);

    /// <summary>Logs what brought the player to the game. Nothing calls it at present.</summary>
    public void HandleAttributionLoaded(Dictionary<string, object?>? attrDict) => LogEvent("player_attr", attrDict);

    /// <summary>Logs that the player has played today.</summary>
    public void LogPlayerDailySession() => SingularManager.LogEvent("app_time");

    public void LogGameCreatedEvent(Dictionary<string, object?>? eventParams) => LogEventWithBasicParameters(gameCreated, eventParams);

    /// <summary>
    /// The name gets a prefix, so "Shop" is sent as "UI_Shop". The location is always included,
    /// while a custom attribute that is null or empty is left out.
    /// </summary>
    public void LogUIButtonTapEvents(string eventName, string eventLocParam, string? customAtrr_1 = null, string? customAtrr_2 = null) =>
        LogEventWithBasicParameters($"UI_{eventName}", new Dictionary<string, object?> { ["event_location"] = eventLocParam }
            .AddText("custom_attrib_1", customAtrr_1)
            .AddText("custom_attrib_2", customAtrr_2));

    /// <summary>
    /// All four values are sent, even when one is empty.
    /// </summary>
    public void LogUIInteractionEvent(string uiAction, string uiLocation, string uiName, string uiType) =>
        LogEventWithBasicParameters("uiInteraction", new()
        {
            ["uiAction"] = uiAction,
            ["uiLocation"] = uiLocation,
            ["uiName"] = uiName,
            ["uiType"] = uiType,
        });

    /// <summary>
    /// Without a location the key uiLocation is missing, not empty.
    /// </summary>
    public void LogUIScreenEvent(string uiName, string? uiLocation = null) =>
        LogEventWithBasicParameters("uiScreenShown", new Dictionary<string, object?> { ["uiName"] = uiName }.AddText("uiLocation", uiLocation));

    /// <summary>Logs that the player has accepted an invitation, and how it was shared.</summary>
    public void LogReferralAccepted(VLDeeplinkData deeplinkData)
    {
        // The channel is worked out from the purpose of the invitation, and its enum name goes
        // into the event. The sender is left out if the link names none.
        var channel = ReferralManager.GetReferralShareSource(deeplinkData.InvitePurpose);
        LogEventWithBasicParameters("referralAccepted",
            new Dictionary<string, object?> { ["socialChannel"] = channel.ToString() }.AddText("friendsID", deeplinkData.SenderId));
    }

    /// <summary>
    /// Handler of PurchaseManager's success event, so it should not be called by hand for a
    /// purchase that already raises that event; the purchase would be counted twice.
    /// </summary>
    public void OnPurchaseSuccessful(StoreItem storeItem, UIInteractionData? via, IEnumerable<Reward>? rewards)
    {
        // Revenue is logged only for an item with a game element. The two counters below rise in
        // either case.
        if (storeItem.GameElement is { } element)
            GameAnalyticsManager.LogRevenue(appCode, element, rewards, new() { [GameAnalyticsManager.kViaKey] = via }, userParameters: null);
        AnalyticsParameterTracking.UpdateTotalIAPCountByAmount(1);
        AnalyticsParameterTracking.UpdateIAPLTVByAmount((float)storeItem.PriceInUSD);
    }

    /// <summary>
    /// A purchase can fail before it has a transaction; transactionID is then left out, while
    /// product and reason are always sent.
    /// </summary>
    public void OnPurchaseFail(string prodId, string? transactionId, VLPurchaseFailureReason failureReason, StoreItem? storeItem) =>
        LogEventWithBasicParameters(iap_purchase_fail,
            new Dictionary<string, object?> { ["iapSku"] = prodId, ["iapError"] = failureReason.ToString() }.AddText("transactionID", transactionId));

    public void LogTransaction(TransactionArgs transactionArgs) => GameAnalyticsManager.LogTransaction(transactionArgs);

    /// <summary>Logs rewards that the player got for an action and not for a price.</summary>
    public void LogTransactionForAction(string transactionType, string transactionName, string action, string actionType,
        IEnumerable<Reward>? rewards, Dictionary<string, object?>? parameters = null) => LogTransaction(new TransactionArgs
        {
            transactionType = transactionType,
            transactionName = transactionName,
            SpentProds = [TransactionItem.GetTransactionItem(action, actionType, amount: 1)],
            RecvdProds = GetTransactionItems(rewards, transactionType) ?? [],
            parameters = parameters,
        });

    /// <summary>Converts rewards, except features, to items of a transaction; null without rewards.</summary>
    public List<TransactionItem>? GetTransactionItems(IEnumerable<Reward>? rewards, string transactionType) => RewardItems.From(rewards, transactionType);

    protected override void OnPaused(bool paused)
    {
        // Timers and other objects that aren't components are only notified of a pause by this event.
        GameActionManager.ApplicationActions.OnApplicationPause?.Invoke(paused);
        // SaveAnalyticsParams checks for itself whether tracking has started. Resuming needs the
        // same check here, since there is no session to return to before StartTracking.
        if (paused) SaveAnalyticsParams();
        else if (_IsInitialized) PlaySessions.TriggerAppInForeground();
    }

    /// <summary>
    /// Pause, loss of focus and quit can follow one another, so saving must stand being repeated
    /// within a short time.
    /// </summary>
    protected override void OnQuit() => SaveAnalyticsParams();

    void OnFocused(bool focused)
    {
        // Regaining focus does nothing; a session is resumed only through OnPaused.
        if (!focused) SaveAnalyticsParams();
    }

    // Before the launch is logged, the stored session is that of the previous run. Saving would count the time since then as played.
    void SaveAnalyticsParams()
    {
        if (_IsInitialized) PlaySessions.SaveAnalyticsParams();
    }

    void LogFirstLaunch() => GameAnalyticsManager.LogEvent(appCode, first_launch);

    /// <summary>
    /// The signature is that of the login event; only the id and the tester flag are used.
    /// </summary>
    void OnPlayerLoggedIn(string playerId, string playerName, bool didCreate, bool isTester) => SetUser(playerId, isTester);

    /// <summary>
    /// Works on a copy, so the caller's dictionary stays unchanged, unlike with AddText and AddAll,
    /// which write into the one they are given. A null dictionary counts as empty, and an existing
    /// key is replaced.
    /// </summary>
    static Dictionary<string, object?> With(Dictionary<string, object?>? parameters, string key, object? value) => new(parameters ?? []) { [key] = value };
}
