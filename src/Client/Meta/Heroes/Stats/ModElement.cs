using System.Text.Json.Serialization;

namespace Client;

/// <summary>A kind of stat change: which stat it changes, and how.</summary>
public sealed class ModElement
{
    [JsonPropertyName("hdr")] public string Header { get; set; } = "";
    [JsonPropertyName("desc")] public string Description { get; set; } = "";
    [JsonPropertyName("prop")] public string Property { get; set; } = "";
    [JsonPropertyName("mtp")] public ModType ModType { get; set; }
    [JsonPropertyName("attp")] public string AppliedToType { get; set; } = "";
    [JsonPropertyName("item")] public string ItemId { get; set; } = "";
}
