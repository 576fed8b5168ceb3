using System.Text.Json.Serialization;

namespace Client;

/// <summary>Settings for one kind of ad of a provider, with its placements.</summary>
public sealed class AdFormatSettings : IAdFormatSetting
{
    [JsonPropertyName("isact")] public bool IsActive { get; set; }
    [JsonPropertyName("pl")] public Dictionary<string, string> placements { get; set; } = [];

    public bool HasPlacement(string placementId) => GetPlacement(placementId).Length > 0;
    public string GetPlacement(string placementId) => placements.GetValueOrDefault(placementId) ?? "";
}
