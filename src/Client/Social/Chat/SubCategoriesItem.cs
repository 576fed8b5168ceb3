using System.Text.Json.Serialization;

namespace Client;

/// <summary>A ready-made phrase. It may have gaps, which the player fills.</summary>
public sealed class SubCategoriesItem
{
    [JsonPropertyName(QuickChaItemJSONFields.SubFields.SubId)] public string SubId { get; set; } = "";

    /// <summary>Names of the gaps that the player fills, in their order: A and B for the phrase "I saw (A) near (B)."</summary>
    [JsonPropertyName(QuickChaItemJSONFields.SubFields.FillupTypes)] public List<string> FillupTypes { get; set; } = [];
    [JsonPropertyName(QuickChaItemJSONFields.SubFields.SubMsg)] public string SubMsg { get; set; } = "";
    [JsonPropertyName(QuickChaItemJSONFields.SubFields.DescriptionLocKey)] public string DescriptionLocKey { get; set; } = "";

    public string ActualSubMsg => DescriptionLocKey.Length > 0 ? DescriptionLocKey : SubMsg;
}
