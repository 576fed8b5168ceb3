using System.Text.Json.Serialization;

namespace Tarsel.Analytics;

/// <summary>The events that the game knows, and what is told along with each.</summary>
public sealed class AnalyticsConfigModel
{
    [JsonPropertyName("parameters")] public Dictionary<string, AnalyticsParameter> Parameters { get; set; } = [];
    [JsonPropertyName("events")] public Dictionary<string, AnalyticsEvent> Events { get; set; } = [];

    /// <summary>What has no value now is left out.</summary>
    public Dictionary<string, object?> GetEventParameterDict(IEnumerable<string>? codes)
    {
        var values = new Dictionary<string, object?>();
        foreach (string code in codes ?? [])
        {
            if (!Parameters.TryGetValue(code, out var parameter) || parameter.Name.Length == 0) continue;
            var value = parameter.IsCustom ? zor.EventParameterMapping.GetParameterValue(parameter.Name) : null;
            value ??= EventParameterMapping.GetParameterValue(parameter.Name);
            if (value != null) values[parameter.Name] = value;
        }
        return values;
    }
}
