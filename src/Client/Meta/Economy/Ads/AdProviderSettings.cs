using System.Text.Json.Serialization;

namespace Client;

/// <summary>One provider of clips as the settings have it; the lower its priority, the sooner it is asked.</summary>
public sealed class AdProviderSettings : IAdProviderSetting
{
    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("sort")] public int Priority { get; set; }
    [JsonPropertyName("isact")] public bool IsActive { get; set; }
    [JsonPropertyName("adformats")] public Dictionary<int, AdFormatSettings> adFormatSettings { get; set; } = [];

    public Dictionary<AdFormatType, IAdFormatSetting> GetAllSupportedFormats() =>
        adFormatSettings.ToDictionary(format => (AdFormatType)format.Key, format => (IAdFormatSetting)format.Value);

    public Dictionary<AdFormatType, IAdFormatSetting> GetActiveFormats() =>
        GetAllSupportedFormats().Where(format => format.Value.IsActive).ToDictionary();
}
