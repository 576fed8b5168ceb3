using System.Text.Json.Serialization;

namespace VelMora.Core;

/// <summary>How a board of the season pass presents itself.</summary>
public sealed class EventLeaderBoardCustomData
{
    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("hid")] public string HeroId { get; set; } = "";
    [JsonPropertyName("title")] public string Title { get; set; } = "";
    [JsonPropertyName("hdr")] public string Header { get; set; } = "";
    [JsonPropertyName("info")] public string desc { get; set; } = "";
    [JsonPropertyName("btnTxt")] public string ButtonText { get; set; } = "";
    [JsonPropertyName("rButtonTxt")] public string RewardButtonText { get; set; } = "";

    /// <summary>The page that tells of the rewards; none: the season pass does.</summary>
    [JsonPropertyName("rAction")] public string RewardButtonActionUrl { get; set; } = "";
    [JsonPropertyName("qTxt")] public string QualifyTxt { get; set; } = "";
    [JsonPropertyName("unlockTxt")] public string UnlockTxt { get; set; } = "";
}
