using System.Text.Json.Serialization;
using Protocol.Rooms;

namespace Client;

/// <summary>An option on a tab of the match settings, with the colour of its border.</summary>
public sealed class GamePlaySettingInfo
{
    [JsonPropertyName("bor_clr")] public string BorderColor { get; set; } = "";

    /// <summary>Not in use.</summary>
    [JsonPropertyName("hdr")] public string RoleHeaderText { get; set; } = "";
    [JsonPropertyName("id")] public GameSettingOption SettingId { get; set; }
}
