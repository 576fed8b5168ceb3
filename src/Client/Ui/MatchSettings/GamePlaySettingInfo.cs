using System.Text.Json.Serialization;
using Protocol.Rooms;

namespace Client;

/// <summary>The place of an option on a tab.</summary>
public sealed class GamePlaySettingInfo
{
    [JsonPropertyName("bor_clr")] public string BorderColor { get; set; } = "";
    [JsonPropertyName("hdr")] public string RoleHeaderText { get; set; } = "";
    [JsonPropertyName("id")] public GameSettingOption SettingId { get; set; }
}
