using System.Text.Json.Serialization;

namespace Tarsel.Analytics;

/// <summary>An event that the game knows: who hears of it, and with which values.</summary>
public sealed class AnalyticsEvent
{
    [JsonPropertyName("providers")] public List<string> Providers { get; set; } = [];
    [JsonPropertyName("params")] public List<string> Parameters { get; set; } = [];
    [JsonPropertyName("userpar")] public List<string> UserParameters { get; set; } = [];

    /// <summary>Its values go with every event that asks for the usual ones.</summary>
    [JsonPropertyName("isc")] public bool IsCommonParamTemplate { get; set; }
}
