using System.Text.Json.Serialization;
using Tarsel.Core;

namespace Client;

/// <summary>A campaign that a link can open: the contents of its popup and the action of its button.</summary>
public sealed record CampaignData
{
    [JsonPropertyName("id")] public string Id { get; init; } = "";
    [JsonPropertyName("nm")] public string Name { get; init; } = "";
    [JsonPropertyName("hdr")] public string Header { get; init; } = "";
    [JsonPropertyName("msg")] public string Message { get; init; } = "";
    [JsonPropertyName("btn")] public string ButtonText { get; init; } = "";
    [JsonPropertyName("bg")] public PromoElementData? BackgroundElement { get; init; }
    [JsonPropertyName("fg")] public PromoElementData? ForegroundElement { get; init; }
    [JsonPropertyName("tle")] public PromoElementData? TitleElement { get; init; }
    [JsonPropertyName("tm")] public bool ShowTime { get; init; }

    /// <summary>True if the link of the button is followed at once, without the popup. Only works for a link to the season pass.</summary>
    [JsonPropertyName("auto")] public bool AutoTapBtn { get; init; }

    /// <summary>Time to which the popup counts down if <see cref="ShowTime"/> is true, in Unix seconds; 0 for no countdown.</summary>
    [JsonPropertyName("et")] public long ExpiryTime { get; init; }

    /// <summary>Caption of the countdown; if empty, a general one is used.</summary>
    [JsonPropertyName("ets")] public string ExpiryTimeString { get; init; } = "";
    [JsonPropertyName("btnact")] public Dictionary<string, object?>? ButtonAction { get; init; }
    [JsonPropertyName("deep")] public Dictionary<string, object?>? Target { get; init; }

    [JsonIgnore] public VLDeeplinkData? ButtonDeeplink => ButtonAction is null ? null : VLDeeplinkData.FromDictionary(ButtonAction);

    /// <summary>What a link to this campaign opens.</summary>
    [JsonIgnore] public VLDeeplinkData? DeeplinkData => Target is null ? null : VLDeeplinkData.FromDictionary(Target);
}
