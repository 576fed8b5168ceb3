using System.Text.Json.Serialization;

namespace Tarsel.Analytics;

/// <summary>A value that goes with events.</summary>
public sealed class AnalyticsParameter
{
    [JsonPropertyName("name")] public string Name { get; set; } = "";

    /// <summary>The game itself may know it.</summary>
    [JsonPropertyName("ic")] public bool IsCustom { get; set; }

    /// <summary>Under this the events list it.</summary>
    [JsonIgnore] public string Code { get; private set; } = "";

    public static AnalyticsParameter? GetAnalyticsParameter(string code, Dictionary<string, object?> doc)
    {
        var known = TableEntries.Read<AnalyticsParameter>(doc);
        if (known != null) known.Code = code;
        return known;
    }

    public static AnalyticsParameter GetAnalyticsParameter(string code, string name, bool isCustom) => new() { Code = code, Name = name, IsCustom = isCustom };

    public static Dictionary<string, AnalyticsParameter>? ConvertToDictionary(Dictionary<string, object?>? doc) =>
        TableEntries.ReadAll(doc, GetAnalyticsParameter);

    public static List<AnalyticsParameter>? ConvertToList(Dictionary<string, object?>? doc) => ConvertToDictionary(doc)?.Values.ToList();

    public override string ToString() => $"[AnalyticsParameter: Name={Name}, Code={Code}, IsCustom={IsCustom}]";
}
