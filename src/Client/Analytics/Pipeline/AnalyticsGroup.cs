using System.Text.Json.Serialization;

namespace Tarsel.Analytics;

/// <summary>A group of events that an analytics provider accepts.</summary>
public sealed class AnalyticsGroup
{
    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("incl")] public List<string> IncludeEvents { get; set; } = [];
}
