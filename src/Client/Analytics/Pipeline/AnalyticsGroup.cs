using System.Text.Json.Serialization;

namespace Tarsel.Analytics;

/// <summary>Events that a receiver wants to hear when they come from one place.</summary>
public sealed class AnalyticsGroup
{
    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("incl")] public List<string> IncludeEvents { get; set; } = [];
}
