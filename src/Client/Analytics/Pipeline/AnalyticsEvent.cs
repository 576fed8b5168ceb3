using System.Text.Json.Serialization;

namespace Tarsel.Analytics;

/// <summary>An entry of the event table: the providers that receive the event, and its parameters.</summary>
public sealed class AnalyticsEvent
{
    [JsonIgnore] public string Name { get; private set; } = "";
    [JsonPropertyName("providers")] public List<string>? Providers { get; set; }
    [JsonPropertyName("params")] public List<string>? Parameters { get; set; }
    [JsonPropertyName("userpar")] public List<string>? UserParameters { get; set; }
    [JsonPropertyName("tk")] public string? Token { get; set; }

    /// <summary>True if the event is logged as the purchase of the product in its parameter "prodId".</summary>
    [JsonPropertyName("ir")] public bool IsRevenue { get; set; }

    /// <summary>True for the entry that lists the basic parameters, which are added to many other events.</summary>
    [JsonPropertyName("isc")] public bool IsCommonParamTemplate { get; set; }

    public static AnalyticsEvent? GetAnalyticsEvent(string name, Dictionary<string, object?> doc)
    {
        var entry = TableEntries.Read<AnalyticsEvent>(doc);
        if (entry != null) entry.Name = name;
        return entry;
    }

    public static Dictionary<string, AnalyticsEvent>? ConvertToDictionary(Dictionary<string, object?>? doc) => TableEntries.ReadAll(doc, GetAnalyticsEvent);
    public static List<AnalyticsEvent>? ConvertToList(Dictionary<string, object?>? doc) => ConvertToDictionary(doc)?.Values.ToList();

    public override string ToString() =>
        $"[AnalyticsEvent: Name={Name}, Providers={string.Join(',', Providers ?? [])}, Parameters={string.Join(',', Parameters ?? [])}]";
}
