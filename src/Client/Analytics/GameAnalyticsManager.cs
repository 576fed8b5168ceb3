/*
 * Completes an event with the values that the event table asks for, then passes it to each active
 * provider that wants it. LogEventWithBasicParameters adds the values of the common template first
 * and then goes through LogEvent, so an event's own parameters are applied last.
 */
using Client;
using Tarsel.Analytics.Providers;

namespace Tarsel.Analytics;

/// <summary>Brings each event, with the values that belong to it, to everybody who wants to hear of it.</summary>
public static class GameAnalyticsManager
{
    public const string kAppCode = "zor";

    /// <summary>
    /// Kept apart from the array too, because ForceUpload is not part of IAnalyticsProvider.
    /// </summary>
    static readonly DeltaDNAProvider sLog = new();
    static readonly IAnalyticsProvider[] sProviders = [sLog];
    static AnalyticsConfigModel? sEvents;

    /// <summary>
    /// Read on first use and then kept. If reading throws, nothing is stored and the next use tries
    /// again.
    /// </summary>
    static AnalyticsConfigModel Table => sEvents ??= ConfigFile.Read<AnalyticsConfigModel>(Path.Combine(kAppCode, "Events"));

    public static void SetUser(string userId)
    {
        foreach (var provider in Active) provider.SetUserId(userId);
    }

    /// <summary>What the table wants with an event wins over what the caller gave.</summary>
    public static void LogEvent(string eventName, IReadOnlyDictionary<string, object?>? parameters = null)
    {
        // A copy, so that the caller's dictionary is not changed.
        var told = new Dictionary<string, object?>(parameters ?? new Dictionary<string, object?>());
        var known = Table.Events.GetValueOrDefault(eventName);
        if (known != null)
        {
            Append(told, Table.GetEventParameterDict(known.Parameters));
            // Comes second, so a user parameter replaces an event parameter of the same name.
            Append(told, Table.GetEventParameterDict(known.UserParameters));
        }
        foreach (var provider in Active)
            if (Wants(provider, eventName, known)) provider.LogEvent(eventName, told);
    }

    public static void LogEventWithBasicParameters(string eventName, IReadOnlyDictionary<string, object?>? parameters)
    {
        var told = new Dictionary<string, object?>(parameters ?? new Dictionary<string, object?>());
        if (Table.Events.Values.FirstOrDefault(known => known.IsCommonParamTemplate) is { } usual)
        {
            Append(told, Table.GetEventParameterDict(usual.Parameters));
            Append(told, Table.GetEventParameterDict(usual.UserParameters));
        }
        LogEvent(eventName, told);
    }

    /// <summary>Nothing that was told is lost when the game ends now.</summary>
    public static void ForceUpload() => sLog.ForceUpload();

    /// <summary>
    /// Evaluated anew for each event, so a changed setting applies from the next one.
    /// </summary>
    static IEnumerable<IAnalyticsProvider> Active => sProviders.Where(provider => AnalyticsSettingsManager.IsProviderActive(provider.ProviderName));

    /// <summary>
    /// An event in the table goes only to the providers it lists. Any other goes to providers that
    /// log unknown events and do not exclude it.
    /// </summary>
    static bool Wants(IAnalyticsProvider provider, string eventName, AnalyticsEvent? known) => known != null
        ? known.Providers.Contains(provider.ProviderName)
        : AnalyticsSettingsManager.GetConfig(provider.ProviderName) is { LogUnknownEvents: true } wish && !wish.IsEventExcluded(eventName);

    static void Append(Dictionary<string, object?> target, Dictionary<string, object?> source)
    {
        foreach (var (key, value) in source) target[key] = value;
    }
}
