using System.Text.Json.Serialization;

namespace Client;

/// <summary>A short call to my squad, with its sign; some also mark a place.</summary>
public sealed record PingChatItem(
    [property: JsonPropertyName(PingChatItemJSONFields.Id)] string Id,
    [property: JsonPropertyName(PingChatItemJSONFields.Description)] string Description,
    [property: JsonPropertyName(PingChatItemJSONFields.MarksLocation)] bool MarksLocation,
    [property: JsonPropertyName(PingChatItemJSONFields.ImageName)] string ImageName = "",
    [property: JsonPropertyName(PingChatItemJSONFields.Color)] string Color = "");
