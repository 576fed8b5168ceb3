using System.Text.Json.Serialization;

namespace Client;

/// <summary>Header, text and icon of a card that the settings describe.</summary>
public sealed class DisplaySetting
{
    [JsonPropertyName("hdr")] public string Header { get; set; } = "";
    [JsonPropertyName("sub")] public string SubHeaderFormat { get; set; } = "";
    [JsonPropertyName("icon")] public string IconUrl { get; set; } = "";
}
