using System.Text.Json.Serialization;

namespace VelMora.Core;

/// <summary>Texts and images of a leaderboard, as sent with the season pass.</summary>
public sealed class EventLeaderBoardCustomData
{
    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("shid")] public bool ShowHero { get; set; }
    [JsonPropertyName("hid")] public string HeroId { get; set; } = "";
    [JsonPropertyName("title")] public string Title { get; set; } = "";

    /// <summary>Icon of the leaderboard: a web address or the name of an image.</summary>
    [JsonPropertyName("iconUrl")] public string IconUrl { get; set; } = "";

    /// <summary>Web address or name of the image that is shown if <see cref="HeroId"/> is no hero.</summary>
    [JsonPropertyName("charUrl")] public string CharUrl { get; set; } = "";
    [JsonPropertyName("hdr")] public string Header { get; set; } = "";
    [JsonPropertyName("info")] public string desc { get; set; } = "";
    [JsonPropertyName("btnTxt")] public string ButtonText { get; set; } = "";
    [JsonPropertyName("rButtonTxt")] public string RewardButtonText { get; set; } = "";

    /// <summary>Address of the web page that the rewards button opens. If this isn't a web address, the button opens the season pass.</summary>
    [JsonPropertyName("rAction")] public string RewardButtonActionUrl { get; set; } = "";

    /// <summary>True if the icon of the season pass is shown instead of <see cref="IconUrl"/>.</summary>
    [JsonPropertyName("cEvnt")] public bool CurrentEvent { get; set; }
    [JsonPropertyName("qTxt")] public string QualifyTxt { get; set; } = "";
    [JsonPropertyName("unlockTxt")] public string UnlockTxt { get; set; } = "";
}
