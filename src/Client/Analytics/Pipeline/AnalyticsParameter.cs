using System.Text.Json.Serialization;

namespace Tarsel.Analytics;

/// <summary>A value that goes with events.</summary>
public sealed class AnalyticsParameter
{
    [JsonPropertyName("name")] public string Name { get; set; } = "";

    /// <summary>The game itself may know it.</summary>
    [JsonPropertyName("ic")] public bool IsCustom { get; set; }
}
