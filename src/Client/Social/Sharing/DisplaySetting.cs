using System.Text.Json.Serialization;

namespace Client;

/// <summary>Header, text and icon of a card, as configured in the settings.</summary>
public sealed class DisplaySetting
{
    [JsonPropertyName("hdr")] public string Header { get; set; } = "";
    [JsonPropertyName("sub")] public string SubHeaderFormat { get; set; } = "";
    [JsonPropertyName("icon")] public string IconUrl { get; set; } = "";
}
