/*
 * Holds one provider's entry from the ad configuration and turns its numeric format keys into
 * AdFormatType values. Each call builds a new dictionary, but the format settings in it are the
 * same objects.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>Settings of one ad provider. Providers with a lower priority value are asked first.</summary>
public sealed class AdProviderSettings : IAdProviderSetting
{
    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("sort")] public int Priority { get; set; }
    [JsonPropertyName("isact")] public bool IsActive { get; set; }
    [JsonPropertyName("adformats")] public Dictionary<int, AdFormatSettings> adFormatSettings { get; set; } = [];

    public Dictionary<AdFormatType, IAdFormatSetting> GetAllSupportedFormats() =>
        adFormatSettings.ToDictionary(format => (AdFormatType)format.Key, format => (IAdFormatSetting)format.Value);

    /// <summary>
    /// Checks only the switch of each format, so a provider whose own IsActive is false can still
    /// return formats here.
    /// </summary>
    public Dictionary<AdFormatType, IAdFormatSetting> GetActiveFormats() =>
        GetAllSupportedFormats().Where(format => format.Value.IsActive).ToDictionary();
}
