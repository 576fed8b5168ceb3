using System.Text.Json.Serialization;

namespace Tarsel.Analytics;

/// <summary>What one receiver of events wants to hear.</summary>
public sealed class AnalyticsSetting
{
    [JsonPropertyName("prov")] public string? ProviderType { get; set; }
    [JsonPropertyName("isact")] public bool IsActive { get; set; }

    /// <summary>Beginnings of names that are not told, unless the table of events knows them.</summary>
    [JsonPropertyName("excl")] public List<string>? ExcludeEvents { get; set; }
    [JsonPropertyName("grp")] public List<AnalyticsGroup>? GroupList { get; set; }
    [JsonPropertyName("log_unknown")] public bool LogUnknownEvents { get; set; } = true;

    public bool IsEventExcluded(string eventname) => ExcludeEvents?.Find(start => eventname.StartsWith(start, StringComparison.Ordinal)) is { Length: > 0 };
}
