using System.Text.Json.Serialization;

namespace Client;

/// <summary>A ready-made phrase, perhaps with gaps that the player fills.</summary>
public sealed class SubCategoriesItem
{
    [JsonPropertyName(QuickChaItemJSONFields.SubFields.SubId)] public string SubId { get; set; } = "";

    /// <summary>The gaps in their order; each stands in the phrase in brackets.</summary>
    [JsonPropertyName(QuickChaItemJSONFields.SubFields.FillupTypes)] public List<string> FillupTypes { get; set; } = [];
    [JsonPropertyName(QuickChaItemJSONFields.SubFields.SubMsg)] public string SubMsg { get; set; } = "";
    [JsonPropertyName(QuickChaItemJSONFields.SubFields.DescriptionLocKey)] public string DescriptionLocKey { get; set; } = "";

    public string ActualSubMsg => DescriptionLocKey.Length > 0 ? DescriptionLocKey : SubMsg;
}
