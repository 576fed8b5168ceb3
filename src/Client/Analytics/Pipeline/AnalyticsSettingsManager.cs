using System.Text.Json.Serialization;
using Client;

namespace Tarsel.Analytics;

/// <summary>Holds the settings of all analytics providers.</summary>
public sealed class AnalyticsSettingsManager
{
    static AnalyticsSettingsManager? sInstance;

    [JsonPropertyName("analytics")] public AnalyticsSetting[]? Items { get; set; }

    /// <summary>
    /// Number of finished matches up to which a player counts as new. Some UI events are logged only for new players; with -1 they are never logged.
    /// </summary>
    [JsonPropertyName("nmatch_ui")] public int NumMatchesNeededForTrackingUI { get; set; } = -1;

    public static AnalyticsSettingsManager Instance => sInstance ??= Read();

    public static void Reload() => sInstance = Read();

    public static AnalyticsSetting? GetConfig(string providerType) => Array.Find(Instance.Items ?? [], item => item.ProviderType == providerType);

    public static bool IsProviderActive(string providerType) => GetConfig(providerType)?.IsActive ?? false;

    public static bool ProviderExists(string providerType) => GetConfig(providerType) != null;

    /// <summary>Whether the provider's group with that id lists the event. True if the provider has no such group.</summary>
    public static bool IsEventIncluded(string providerType, string eventname, string grpId = "")
    {
        var group = GetConfig(providerType)?.GroupList?.Find(item => item.Id == grpId);
        return group is null || group.IncludeEvents.Contains(eventname);
    }

    static AnalyticsSettingsManager Read() =>
        ConfigFile.Read<AnalyticsSettingsManager>(Path.Combine(AnalyticsConstants.AppProductCode, AnalyticsSettingsJSONFields.FileName));
}
