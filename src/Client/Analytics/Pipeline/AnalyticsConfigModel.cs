using System.Text.Json.Serialization;
using Client;

namespace Tarsel.Analytics;

/// <summary>The events that the game knows, with what is told along with each.</summary>
public sealed class AnalyticsConfigModel
{
    [JsonPropertyName("parameters")] public Dictionary<string, AnalyticsParameter>? Parameters { get; set; }
    [JsonPropertyName("events")] public OrderedDictionary<string, AnalyticsEvent> Events { get; set; } = [];
    [JsonIgnore] public string appCode { get; private set; } = "";

    /// <summary>Gives the value of a custom parameter for an app code and a name.</summary>
    [JsonIgnore] public Func<string, string, object?>? ParameterConverter { get; private set; }

    /// <summary>Null if the text is no such table.</summary>
    public static AnalyticsConfigModel? GetAnalyticsConfigModel(string? jsonDoc, Func<string, string, object?>? paramConverterFunc, string appCode)
    {
        if (ConfigFile.Parse<AnalyticsConfigModel>(jsonDoc) is not { Events: not null } table) return null;
        table.ParameterConverter = paramConverterFunc;
        table.appCode = appCode;
        return table;
    }

    /// <summary>What has no value now is left out.</summary>
    public Dictionary<string, object?> GetEventParameterDict(IEnumerable<string>? paramList)
    {
        var values = new Dictionary<string, object?>();
        if (ParameterConverter is null) return values;
        foreach (string code in paramList ?? [])
        {
            if (Parameters?.GetValueOrDefault(code) is not { Name.Length: > 0 } parameter) continue;
            var value = parameter.IsCustom ? ParameterConverter(appCode, parameter.Name) : EventParameterMapping.GetParameterValue(appCode, parameter.Name);
            if (value != null) values[parameter.Name] = value;
        }
        return values;
    }
}
