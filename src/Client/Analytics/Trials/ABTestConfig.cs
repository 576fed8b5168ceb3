using System.Text.Json.Serialization;

namespace Client;

/// <summary>The variants of an A/B test.</summary>
public sealed class ABTestConfig
{
    [JsonPropertyName("key")] public string Key { get; set; } = "";
    [JsonPropertyName("items")] public List<ABTestSetting> Items { get; set; } = [];

    /// <summary>Not in use.</summary>
    [JsonPropertyName("forced")] public ABTestSetting? Forced { get; set; }
}
