using System.Text.Json.Serialization;
using Protocol.Rooms;

namespace Client;

/// <summary>An option on a tab, and how it is presented there.</summary>
public sealed class GamePlaySettingInfo
{
    [JsonPropertyName("bor_clr")] public string BorderColor { get; set; } = "";
    [JsonPropertyName("hdr")] public string RoleHeaderText { get; set; } = "";
    [JsonPropertyName("id")] public GameSettingOption SettingId { get; set; }
}
