using System.Text.Json.Serialization;

namespace Tarsel.Analytics;

/// <summary>Settings of an analytics provider.</summary>
public sealed class AnalyticsSetting
{
    [JsonPropertyName("prov")] public string? ProviderType { get; set; }
    [JsonPropertyName("isact")] public bool IsActive { get; set; }

    /// <summary>Prefixes of event names that the provider does not receive. Events from the event table are never excluded.</summary>
    [JsonPropertyName("excl")] public List<string>? ExcludeEvents { get; set; }
    [JsonPropertyName("grp")] public List<AnalyticsGroup>? GroupList { get; set; }
    [JsonPropertyName("log_unknown")] public bool LogUnknownEvents { get; set; } = true;

    public bool IsEventExcluded(string eventname)
    {
        string? firstMatch = ExcludeEvents?.Find(prefix => eventname.StartsWith(prefix, StringComparison.Ordinal));
        // An empty prefix matches every event but excludes none. Prefixes after it are ignored.
        return !string.IsNullOrEmpty(firstMatch);
    }
}
