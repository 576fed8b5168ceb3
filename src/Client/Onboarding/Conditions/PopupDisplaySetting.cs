using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tarsel.Core;

/// <summary>Texts and button action of an event's popup.</summary>
public sealed class PopupDisplaySetting
{
    [JsonPropertyName("h")] public string header { get; set; } = "";
    [JsonPropertyName("s")] public string subHeader { get; set; } = "";
    [JsonPropertyName("b")] public string button { get; set; } = "";
    [JsonPropertyName("cid")] public string characterId { get; set; } = "";
    [JsonPropertyName("a")] public JsonElement buttonAction { get; set; }
    [JsonPropertyName("soc")] public string socialInviteKey { get; set; } = "";

    /// <summary>How often the popup must open in a session until it leads to the next screen by itself. -1 means never.</summary>
    [JsonPropertyName("scnt")] public int showCount { get; set; }

    public bool CanAutoMoveToNextScreen(int numTimesShown) => showCount != -1 && numTimesShown >= showCount;
}
