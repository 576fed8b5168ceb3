using System.Text.Json.Serialization;

namespace VelMora.Core;

/// <summary>How a board of the season pass presents itself.</summary>
public sealed class EventLeaderBoardCustomData
{
    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("shid")] public bool ShowHero { get; set; }
    [JsonPropertyName("hid")] public string HeroId { get; set; } = "";
    [JsonPropertyName("title")] public string Title { get; set; } = "";

    /// <summary>The pictures of the board and of whom it is about, by address or by name.</summary>
    [JsonPropertyName("iconUrl")] public string IconUrl { get; set; } = "";
    [JsonPropertyName("charUrl")] public string CharUrl { get; set; } = "";
    [JsonPropertyName("hdr")] public string Header { get; set; } = "";
    [JsonPropertyName("info")] public string desc { get; set; } = "";
    [JsonPropertyName("btnTxt")] public string ButtonText { get; set; } = "";
    [JsonPropertyName("rButtonTxt")] public string RewardButtonText { get; set; } = "";

    /// <summary>The page that tells of the rewards; none: the season pass does.</summary>
    [JsonPropertyName("rAction")] public string RewardButtonActionUrl { get; set; } = "";

    /// <summary>It has the picture of the season that runs.</summary>
    [JsonPropertyName("cEvnt")] public bool CurrentEvent { get; set; }
    [JsonPropertyName("qTxt")] public string QualifyTxt { get; set; } = "";
    [JsonPropertyName("unlockTxt")] public string UnlockTxt { get; set; } = "";
}
