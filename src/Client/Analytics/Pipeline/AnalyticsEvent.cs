using System.Text.Json.Serialization;

namespace Tarsel.Analytics;

/// <summary>An event that the game knows: who hears of it, with which values.</summary>
public sealed class AnalyticsEvent
{
    [JsonIgnore] public string Name { get; private set; } = "";
    [JsonPropertyName("providers")] public List<string>? Providers { get; set; }
    [JsonPropertyName("params")] public List<string>? Parameters { get; set; }
    [JsonPropertyName("userpar")] public List<string>? UserParameters { get; set; }
    [JsonPropertyName("tk")] public string? Token { get; set; }

    /// <summary>It is told as the purchase of the product under "prodId".</summary>
    [JsonPropertyName("ir")] public bool IsRevenue { get; set; }

    /// <summary>Its values go with every event that asks for the basic ones.</summary>
    [JsonPropertyName("isc")] public bool IsCommonParamTemplate { get; set; }

    public static AnalyticsEvent? GetAnalyticsEvent(string name, Dictionary<string, object?> doc)
    {
        var known = TableEntries.Read<AnalyticsEvent>(doc);
        if (known != null) known.Name = name;
        return known;
    }

    public static Dictionary<string, AnalyticsEvent>? ConvertToDictionary(Dictionary<string, object?>? doc) => TableEntries.ReadAll(doc, GetAnalyticsEvent);
    public static List<AnalyticsEvent>? ConvertToList(Dictionary<string, object?>? doc) => ConvertToDictionary(doc)?.Values.ToList();

    public override string ToString() =>
        $"[AnalyticsEvent: Name={Name}, Providers={string.Join(',', Providers ?? [])}, Parameters={string.Join(',', Parameters ?? [])}]";
}
