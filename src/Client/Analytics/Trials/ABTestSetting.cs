using System.Text.Json.Serialization;

namespace Client;

/// <summary>A variant of an A/B test that is decided on this device.</summary>
public sealed class ABTestSetting
{
    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("item")] public string Item { get; set; } = "";

    /// <summary>Weight of this variant in the random choice.</summary>
    [JsonPropertyName("dist")] public int Distribution { get; set; }
    [JsonPropertyName("grp")] public int ABTestGroup { get; set; }
    [JsonPropertyName("ftue")] public int FTUEOption { get; set; }
    [JsonPropertyName("layout")] public int LayoutOption { get; set; }
    [JsonPropertyName("onboard_var")] public string OnboardingVariation { get; set; } = "";
    [JsonPropertyName("audio_on_start")] public bool ShowAudioOnStart { get; set; }
    [JsonPropertyName("onboard_chng")] public Dictionary<string, Dictionary<string, object?>>? OnboardingChanges { get; set; }
    [JsonPropertyName("var")] public string Variant { get; set; } = "";

    /// <summary>True for the variant that leaves the game unchanged.</summary>
    [JsonPropertyName("iscontrol")] public bool IsControl { get; set; }
    [JsonPropertyName("type")] public string Type { get; set; } = "";
    [JsonPropertyName("layout_chg")] public Dictionary<string, Dictionary<string, object?>>? LayoutChanges { get; set; }
    [JsonPropertyName("ftue_chg")] public Dictionary<string, Dictionary<string, object?>>? FTUEChanges { get; set; }
}
