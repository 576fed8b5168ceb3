using System.Text.Json.Serialization;
using Client;

namespace Tarsel.Analytics;

/// <summary>Table of the known events and of the parameters that are logged with each.</summary>
public sealed class AnalyticsConfigModel
{
    [JsonPropertyName("parameters")] public Dictionary<string, AnalyticsParameter>? Parameters { get; set; }
    [JsonPropertyName("events")] public OrderedDictionary<string, AnalyticsEvent> Events { get; set; } = [];
    [JsonIgnore] public string appCode { get; private set; } = "";

    /// <summary>Returns the value of a custom parameter, by app code and name.</summary>
    [JsonIgnore] public Func<string, string, object?>? ParameterConverter { get; private set; }

    /// <summary>Reads the table from JSON; null if the text is invalid.</summary>
    public static AnalyticsConfigModel? GetAnalyticsConfigModel(string? jsonDoc, Func<string, string, object?>? paramConverterFunc, string appCode)
    {
        if (ConfigFile.Parse<AnalyticsConfigModel>(jsonDoc) is not { Events: not null } config) return null;
        config.ParameterConverter = paramConverterFunc;
        config.appCode = appCode;
        return config;
    }

    /// <summary>Current values of the parameters with these codes. Those without a value are left out.</summary>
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
