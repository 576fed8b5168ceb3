using System.Text.Json.Serialization;

namespace Client;

/// <summary>A ready-made phrase. It may have gaps, which the player fills.</summary>
public sealed class SubCategoriesItem
{
    [JsonPropertyName(QuickChaItemJSONFields.SubFields.SubId)] public string SubId { get; set; } = "";

    /// <summary>Names of the gaps in their order. In the phrase they stand in parentheses.</summary>
    [JsonPropertyName(QuickChaItemJSONFields.SubFields.FillupTypes)] public List<string> FillupTypes { get; set; } = [];
    [JsonPropertyName(QuickChaItemJSONFields.SubFields.SubMsg)] public string SubMsg { get; set; } = "";
    [JsonPropertyName(QuickChaItemJSONFields.SubFields.DescriptionLocKey)] public string DescriptionLocKey { get; set; } = "";

    public string ActualSubMsg => DescriptionLocKey.Length > 0 ? DescriptionLocKey : SubMsg;
}
