using System.Text.Json.Serialization;

namespace Client;

/// <summary>A ready-made phrase, perhaps with gaps that the player fills.</summary>
public sealed class SubCategoriesItem
{
    [JsonPropertyName("sid")] public string SubId { get; set; } = "";

    /// <summary>The gaps in their order; each stands in the phrase in brackets.</summary>
    [JsonPropertyName("tp")] public List<string> FillupTypes { get; set; } = [];
    [JsonPropertyName("msg")] public string SubMsg { get; set; } = "";
    [JsonPropertyName("msg_loc")] public string DescriptionLocKey { get; set; } = "";

    public string ActualSubMsg => DescriptionLocKey.Length > 0 ? DescriptionLocKey : SubMsg;
}
