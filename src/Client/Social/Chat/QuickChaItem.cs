using System.Text.Json.Serialization;

namespace Client;

/// <summary>A topic of the quick chat with its ready-made phrases.</summary>
public sealed class QuickChaItem
{
    [JsonPropertyName(QuickChaItemJSONFields.Id)] public string Id { get; set; } = "";
    [JsonPropertyName(QuickChaItemJSONFields.Name)] public string Name { get; set; } = "";
    [JsonPropertyName(QuickChaItemJSONFields.Image)] public string Image { get; set; } = "";
    [JsonPropertyName(QuickChaItemJSONFields.Color)] public string Color { get; set; } = "";

    /// <summary>Maps on which the topic is offered: "prs" (the prison), "mns" (all others) or "all".</summary>
    [JsonPropertyName(QuickChaItemJSONFields.MapType)] public string MapType { get; set; } = "";
    [JsonPropertyName(QuickChaItemJSONFields.SubCategory)] public List<SubCategoriesItem> SubCategory { get; set; } = [];
}
