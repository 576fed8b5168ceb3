using System.Text.Json.Serialization;

namespace Client;

/// <summary>A topic of ready-made phrases.</summary>
public sealed class QuickChaItem
{
    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("nm")] public string Name { get; set; } = "";
    [JsonPropertyName("img")] public string Image { get; set; } = "";
    [JsonPropertyName("clr")] public string Color { get; set; } = "";

    /// <summary>Where it is offered: "mns" (mansion), "prs" (prison) or "all".</summary>
    [JsonPropertyName("mtp")] public string MapType { get; set; } = "";
    [JsonPropertyName("subcat")] public List<SubCategoriesItem> SubCategory { get; set; } = [];
}
