using Api;
using Client;

namespace Tarsel.Analytics;

/// <summary>Forwards each event to the providers that should receive it, with the parameters from the event table.</summary>
public sealed class GameAnalyticsEventListener
{
    const string kEventsFile = "Events";
    const string kProductKey = "prodId";

    AnalyticsConfigModel? EventConfig;
    Dictionary<string, object?>? CommParams;
    bool isTester;

    GameAnalyticsEventListener()
    {
        GameAnalyticEvents.OnInit += HandleInit;
        GameAnalyticEvents.OnLogEvent += HandleLogEvent;
        GameAnalyticEvents.OnSetUser += HandleSetUser;
        GameAnalyticEvents.OnTransactionEvent += HandleTransactionEvent;
        GameAnalyticEvents.OnLogRevenue += HandleLogRevenue;
    }

    public static GameAnalyticsEventListener Instance => field ??= new GameAnalyticsEventListener();

    public IReadOnlyDictionary<string, AnalyticsEvent> Events => EventConfig?.Events ?? [];

    static IEnumerable<IAnalyticsProvider> ActiveProviders =>
        AnalyticsEventManager.Providers.Values.Where(provider => AnalyticsSettingsManager.IsProviderActive(provider.ProviderName));

    /// <summary>Loads the event table of an app. If it is missing or invalid, the previous table stays.</summary>
    public void AddListener(string appCode, Dictionary<string, object?>? commonEvtParams, Func<string, string, object?>? paramConverter)
    {
        if (EventConfig?.appCode != appCode)
        {
            var table = Util.ReadTextFromFileOrResource(Path.Combine(appCode, kEventsFile));
            EventConfig = AnalyticsConfigModel.GetAnalyticsConfigModel(table, paramConverter, appCode) ?? EventConfig;
        }
        CommParams = commonEvtParams;
    }

    public Dictionary<string, object?>? GetParameterDictionary(IEnumerable<string>? keys) =>
        EventConfig?.ParameterConverter is null ? null : EventConfig.GetEventParameterDict(keys);

    /// <summary>The parameters that events share: those about the player, or those about the event itself.</summary>
    public Dictionary<string, object?>? GetBasicParameterDictionary(bool fetchUserParams)
    {
        var template = EventConfig?.Events.Values.FirstOrDefault(known => known.IsCommonParamTemplate);
        if (EventConfig?.ParameterConverter is null || template is null) return fetchUserParams ? CommParams : null;
        if (!fetchUserParams) return EventConfig.GetEventParameterDict(template.Parameters);
        var user = EventConfig.GetEventParameterDict(template.UserParameters);
        // Unlike LINQ's Append, this adds the common parameters to the dictionary itself, unless it is empty.
        user.Append(CommParams);
        return user;
    }

    void HandleInit()
    {
        foreach (var provider in ActiveProviders) provider.Init();
    }

    void HandleLogEvent(string appCode, string eventName, Dictionary<string, object?>? parameters, Dictionary<string, object?>? userParameters)
    {
        if (EventConfig?.ParameterConverter is not null && EventConfig.Events.TryGetValue(eventName, out var known))
        {
            LogKnown(EventConfig, known, eventName, parameters, userParameters);
            return;
        }
        var user = AddCommonParameters(userParameters);
        foreach (var provider in ActiveProviders)
        {
            if (AnalyticsSettingsManager.GetConfig(provider.ProviderName) is { LogUnknownEvents: true } setting && !setting.IsEventExcluded(eventName))
                provider.LogEvent(eventName, isRevenue: false, eventToken: "", parameters, user);
        }
    }

    /// <summary>Adds the common parameters to those of the player. Returns null if there is no event table.</summary>
    Dictionary<string, object?>? AddCommonParameters(Dictionary<string, object?>? userParameters)
    {
        if (EventConfig is null) return null;
        if (CommParams is not { Count: > 0 }) return userParameters;
        var user = new Dictionary<string, object?>(CommParams);
        user.Append(userParameters);
        return user;
    }

    void LogKnown(AnalyticsConfigModel table, AnalyticsEvent known, string eventName,
        Dictionary<string, object?>? parameters, Dictionary<string, object?>? userParameters)
    {
        var user = table.GetEventParameterDict(known.UserParameters);
        // An event for which the table lists no player parameters is logged without any.
        if (user.Count > 0)
        {
            user.Append(CommParams);
            user.Append(userParameters);
        }
        var eventParameters = AddListed(parameters, table, known);

        foreach (var provider in ActiveProviders.Where(provider => known.Providers?.Contains(provider.ProviderName) ?? false))
        {
            if (!known.IsRevenue) provider.LogEvent(eventName, isRevenue: false, known.Token, eventParameters, user);
            else if (ProductOf(eventParameters) is { } product) provider.LogRevenue(product, via: null, rewards: null);
        }
    }

    /// <summary>Adds the parameters that the table lists for the event. Null stays null: the event is then logged without parameters of its own.</summary>
    static Dictionary<string, object?>? AddListed(Dictionary<string, object?>? parameters, AnalyticsConfigModel table, AnalyticsEvent known)
    {
        if (parameters is null) return null;
        var listed = table.GetEventParameterDict(known.Parameters);
        // Append would add nothing to an empty dictionary.
        if (parameters.Count == 0) return listed;
        parameters.Append(listed);
        return parameters;
    }

    static GameElement? ProductOf(Dictionary<string, object?>? parameters) =>
        parameters?.GetValueOrDefault(kProductKey) is string { Length: > 0 } id ? GameElementManager.GetGameElementById(id) : null;

    void HandleLogRevenue(string appCode, GameElement storeItem, IEnumerable<Reward>? rewards,
        Dictionary<string, object?>? parameters, Dictionary<string, object?>? userParameters)
    {
        var via = parameters?.GetValueOrDefault(GameAnalyticsManager.kViaKey) as UIInteractionData;
        foreach (var provider in ActiveProviders)
            if (!isTester || provider.CanLogTesterRevenue) provider.LogRevenue(storeItem, via, rewards);
    }

    void HandleSetUser(string userId, bool tester)
    {
        isTester = tester;
        foreach (var provider in ActiveProviders) provider.SetUserId(userId);
    }

    void HandleTransactionEvent(TransactionArgs transactionArgs)
    {
        foreach (var provider in ActiveProviders) provider.LogTransaction(transactionArgs);
    }
}
