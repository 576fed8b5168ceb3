using System.Text.Json.Serialization;

namespace Tarsel.Analytics;

/// <summary>A parameter that is logged with events.</summary>
public sealed class AnalyticsParameter
{
    [JsonPropertyName("name")] public string Name { get; set; } = "";

    /// <summary>True if <see cref="AnalyticsConfigModel.ParameterConverter"/> returns the value, false if <see cref="EventParameterMapping"/> does.</summary>
    [JsonPropertyName("ic")] public bool IsCustom { get; set; }

    /// <summary>Code by which the event table refers to the parameter.</summary>
    [JsonIgnore] public string Code { get; private set; } = "";

    public static AnalyticsParameter? GetAnalyticsParameter(string code, Dictionary<string, object?> doc)
    {
        var entry = TableEntries.Read<AnalyticsParameter>(doc);
        if (entry != null) entry.Code = code;
        return entry;
    }

    public static AnalyticsParameter GetAnalyticsParameter(string code, string name, bool isCustom) => new() { Code = code, Name = name, IsCustom = isCustom };

    public static Dictionary<string, AnalyticsParameter>? ConvertToDictionary(Dictionary<string, object?>? doc) =>
        TableEntries.ReadAll(doc, GetAnalyticsParameter);

    public static List<AnalyticsParameter>? ConvertToList(Dictionary<string, object?>? doc) => ConvertToDictionary(doc)?.Values.ToList();

    public override string ToString() => $"[AnalyticsParameter: Name={Name}, Code={Code}, IsCustom={IsCustom}]";
}
