using System.Text.Json.Serialization;

namespace Tarsel.Analytics;

/// <summary>A named group of events in the settings of an analytics provider. It doesn't limit which events the provider receives.</summary>
public sealed class AnalyticsGroup
{
    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("incl")] public List<string> IncludeEvents { get; set; } = [];
}
